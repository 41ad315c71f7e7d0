import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { map, switchMap } from 'rxjs';
import { GssService } from '../core/api/groups/gss.service';
import { userReference } from '../core/api/users/user-record';
import { UtilityService } from '../core/feedback/utility.service';
import { pageResource } from '../core/http/page-resource';
import { parseOutcome, Refusal, type ActionReply } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';
import { savedDraft } from '../core/storage/draft-store';
import { MessageConstants } from '../core/constants/message-constants';
import { ReturnCode } from '../core/constants/return-codes';
import { QuillonDatepickerComponent } from '../shared/dates/quillon-datepicker.component';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { routeGroup } from './route-group';
import { changeOwners } from './owners-change';
import { isPrimary } from './people/primary-owner';

/**
 * Page with the properties of a group. Changes to the description and email take effect
 * immediately, without an approval.
 */
@Component({
  selector: 'app-properties',
  imports: [DialogFrameComponent, IonContent, IonInput, IonTextarea, QuillonDatepickerComponent],
  templateUrl: './properties.page.html',
})
export class PropertiesPage {
  private readonly gss = inject(GssService);
  private readonly route = inject(ActivatedRoute);
  private readonly utility = inject(UtilityService);
  protected readonly routeGroup = routeGroup();

  protected readonly group = this.routeGroup.group;
  protected readonly isEditable = signal(false);
  private readonly draft = savedDraft();
  protected readonly description = this.draft.field(
    'description',
    () => this.group().description ?? '',
  );
  protected readonly email = this.draft.field('email', () => this.group().email ?? '');
  protected readonly saving = pageAction(() => this.routeGroup.title());

  constructor() {
    // Saving requires the primary owner. Load it when the page opens, so that the user sees an
    // error before editing.
    pageResource({ params: () => this.group().id, load: () => this.primaryOwner() });
  }

  ionViewWillEnter() {
    const query = this.route.snapshot.queryParamMap;
    this.isEditable.set(query.get('isEditable') !== 'false' && query.get('nested') !== 'true');
  }

  protected cancel() {
    this.draft.clear();
    this.routeGroup.goBack();
  }

  protected async save() {
    if (this.restoreEmptiedFields()) return;
    const texts = { description: this.description(), email: this.email() };
    const [description, email] = (['description', 'email'] as const).map((name) =>
      this.possibleServerTexts(name).every((text) => text === texts[name])
        ? undefined
        : texts[name],
    );
    const saved = await this.saving.run(() =>
      this.primaryOwner().pipe(
        switchMap((owner) =>
          changeOwners(this.gss, this.routeGroup, { description, email, ...owner }),
        ),
        map(requireSaved),
        this.draft.trackResponse(),
      ),
    );
    if (!saved) return;

    this.routeGroup.change({ ...(description && { description }), ...(email && { email }) });
    this.draft.clear();
    this.gss.updateGroups = true;
    await this.saving.showOutcome(MessageConstants.SUCCESS);
    if (this.saving.isStillOnPage()) this.routeGroup.goBack();
  }

  /**
   * Returns the texts that the server may have stored: the loaded text, and all texts that were
   * sent without getting a response.
   */
  private possibleServerTexts(name: 'description' | 'email') {
    return [this.group()[name] ?? '', ...this.draft.unconfirmedValues<string>(name)];
  }

  /**
   * Restores the text of fields that the user has emptied, and shows a message. The server ignores
   * empty texts, so saving them would wrongly report success.
   */
  private restoreEmptiedFields() {
    const before = (name: 'description' | 'email') =>
      this.possibleServerTexts(name).find(Boolean) ?? '';
    const emptied = [
      { name: 'Description', field: this.description, before: before('description') },
      { name: 'Email', field: this.email, before: before('email') },
    ].filter(({ field, before }) => before && !field().trim());
    if (!emptied.length) return false;
    for (const { field, before } of emptied) field.set(before);
    const names = emptied.map(({ name }) => name).join(' and ');
    const text = `${names} can't be blank, so we restored the previous text. Check your changes, then save again.`;
    void this.utility.displayErrorAlert(text);
    return true;
  }

  private primaryOwner() {
    return this.gss.getGroupOwners(this.group().id, '', -1, 'displayName').pipe(
      map(({ groupOwners }) => {
        const owner = groupOwners?.find(isPrimary);
        return owner?.objectGUID ? { primaryOwner: userReference(owner) } : {};
      }),
    );
  }
}

/**
 * Throws an error if the change was refused. If a value was invalid, the error has the server's
 * message, otherwise a general one.
 */
function requireSaved(reply: ActionReply) {
  const outcome = parseOutcome(reply);
  if (outcome.kind !== 'refused') return reply;
  const hasServerText = outcome.code === ReturnCode.BAD_PARAMETER_VALUE;
  throw new Refusal(hasServerText ? outcome.text : MessageConstants.SOMETHING_WENT_WRONG);
}
