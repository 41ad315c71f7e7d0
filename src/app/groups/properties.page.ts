import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { map } from 'rxjs';
import { GssService } from '../core/api/groups/gss.service';
import { onBack } from '../core/events/on-screen';
import { UtilityService } from '../core/feedback/utility.service';
import { loaded } from '../core/http/loaded';
import { acceptedReply, neededReply, outcomeOf } from '../core/http/outcome';
import { sending } from '../core/http/sending';
import { UserService } from '../core/people/user.service';
import { MessageConstants } from '../core/vocabulary/message-constants';
import { ReturnCode } from '../core/vocabulary/return-codes';
import { QuillonDatepickerComponent } from '../shared/dates/quillon-datepicker.component';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { goToPreviousPage, stepBackLater } from '../shared/forms/previous-page';
import { GROUP_LIST } from '../shared/groups/handed-group';
import { groupInHand } from './group-in-hand';
import { ownersChange } from './owners-change';

/** What a group is. Its description and e-mail can be changed, always at once. */
@Component({
  selector: 'app-properties',
  imports: [DialogFrameComponent, IonContent, IonInput, IonTextarea, QuillonDatepickerComponent],
  templateUrl: './properties.page.html',
})
export class PropertiesPage {
  private readonly gss = inject(GssService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly inHand = groupInHand();

  protected readonly group = this.inHand.group;
  protected readonly description = signal('');
  protected readonly email = signal('');
  protected readonly isEditable = signal(false);
  protected readonly saving = sending();

  private readonly owners = loaded({
    params: () => this.group().id,
    load: (id) => this.gss.getGroupOwners(id, '', -1, 'displayName').pipe(map(acceptedReply)),
  });
  private readonly primaryOwner = computed(() => {
    const owners = this.owners.value()?.groupOwners ?? [];
    const { connectorId, objectGUID } =
      owners.find(({ ordinal }) => ordinal === UserService.PRIMARY_OWNER) ?? {};
    return connectorId !== undefined && objectGUID ? { connectorId, objectGUID } : undefined;
  });

  constructor() {
    onBack(() => this.goBack());
  }

  ionViewWillEnter() {
    const query = this.route.snapshot.queryParamMap;
    this.isEditable.set(query.get('isEditable') !== 'false' && query.get('nested') !== 'true');
    this.description.set(this.group().description ?? '');
    this.email.set(this.group().email ?? '');
  }

  protected goBack() {
    goToPreviousPage(this.router, GROUP_LIST);
  }

  protected async save() {
    const group = this.group();
    const description = this.description();
    const email = this.email() === group.email ? '' : this.email();
    const change = ownersChange(group, { description, email, primaryOwner: this.primaryOwner() });
    const stepBack = stepBackLater(this.router, GROUP_LIST);
    const reply = await this.saving.run(() =>
      this.gss.saveManagedGroupOwners(...change).pipe(map(neededReply)),
    );
    if (!reply) return;

    const outcome = outcomeOf(reply);
    if (outcome.kind === 'refused') {
      const isExplained = outcome.code === ReturnCode.BAD_PARAMETER_VALUE;
      const text = isExplained ? outcome.text : MessageConstants.SOMETHING_WENT_WRONG;
      return this.utility.displayErrorAlert(text);
    }
    // To the server an empty text means "unchanged".
    this.inHand.change({ ...(description && { description }), ...(email && { email }) });
    this.gss.updateGroups = true;
    return this.utility.displaySuccessAlert(MessageConstants.SUCCESS, true, stepBack);
  }
}
