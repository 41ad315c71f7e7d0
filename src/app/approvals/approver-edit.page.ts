import { Component, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router, type ParamMap } from '@angular/router';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { onBack, whileOnScreen } from '../core/events/on-screen';
import { DialogService } from '../core/feedback/dialog.service';
import { tellFailure } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { sending } from '../core/http/sending';
import { AuthService } from '../core/session/auth.service';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../shared/list/list-slots.directive';
import { SelectionBarComponent } from '../shared/list/selection-bar.component';
import { selection } from '../shared/list/selection';
import { picturesFor } from '../shared/people/pictures-for';
import { adminDecisions, isFinal } from '../shared/requests/deciding/action-labels';
import { ApproverListItemComponent } from '../shared/requests/rows/approver-list-item.component';
import { bulkOutcome, tellBulkOutcome } from '../shared/requests/deciding/bulk-outcome';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import { DecisionService } from '../shared/requests/deciding/decision.service';
import { peopleOf } from '../shared/requests/rows/request-kinds';
import { viewsOf, type ViewBy, type ViewMode } from '../shared/requests/lists/views';
import { InboxList } from './inbox-list';

/** One decision, with one comment, on as many of the inbox's requests as are ticked. */
@Component({
  selector: 'app-approver-edit',
  imports: [
    ApproverListItemComponent,
    DecisionButtonsComponent,
    IonFooter,
    IonItem,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    SelectionBarComponent,
  ],
  templateUrl: './approver-edit.page.html',
})
export class ApproverEditPage {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly decisions = inject(DecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly deciding = sending();
  private readonly frame =
    viewChild.required<ListPageComponent<ApproverRequest>>(ListPageComponent);
  private isOnScreen = false;

  protected readonly inbox = new InboxList(true);
  protected readonly list = this.inbox.list;
  protected readonly selected = selection(this.list.rows, this.list.id);
  protected readonly topMenuState = signal<ViewMode>('List');
  protected readonly selectedView = signal<ViewBy>('Action Required');

  constructor() {
    const route = inject(ActivatedRoute);
    whileOnScreen(() => route.queryParamMap.subscribe((query) => this.arrive(query)));
    onBack(() => this.backPage());
    picturesFor(() =>
      this.topMenuState() === 'Details' ? this.frame().built().flatMap(peopleOf) : [],
    );
  }

  ionViewWillLeave() {
    this.isOnScreen = false;
    this.inbox.stop();
  }

  private arrive(query: ParamMap) {
    this.isOnScreen = true;
    const { viewMode, selectedView } = viewsOf(query);
    this.topMenuState.set(viewMode);
    this.selectedView.set(selectedView);
    this.selected.none();
    if (this.approverService.approverListData && this.approverService.approverSettings()) {
      this.inbox.resume();
      return;
    }
    // The settings say which decisions need a comment.
    this.approverService
      .renewSettings()
      .subscribe({ error: (error) => tellFailure(this.utility, error) });
    this.inbox.load();
  }

  private backPage() {
    void this.router.navigateByUrl('/approver/requests');
  }

  protected async presentActionSheet() {
    const chosen = await this.dialogs.choose(`${this.selected.count()} Selected`, adminDecisions);
    if (chosen) await this.decide(chosen.key);
  }

  protected decide(key: DecisionKey) {
    return this.deciding.run(async () => {
      const requests = this.selected.chosen();
      const answer = await this.decisions.askForMany(key, requests);
      if (!answer || !requests.length) return;
      const ids = requests.map(({ id }) => id);
      const outcome = bulkOutcome(await this.send(ids, key, answer), ids);
      this.approverService.grantorAgListData = undefined;
      const decided = requests.filter(({ id }) => outcome?.decided.includes(id));
      if (isFinal(key)) this.approverService.settle(decided, !!outcome?.isQueued);
      for (const request of decided) {
        this.list.remove(request);
        this.selected.toggle(request, false);
      }
      const isDone = await tellBulkOutcome(this.utility, outcome);
      if (isDone && this.isOnScreen && this.auth.loggedIn()) this.backPage();
    });
  }

  private send(ids: number[], key: DecisionKey, answer: DecisionBody) {
    return firstValueFrom(
      this.approverService.performMultipleActionRequests(
        ids,
        key,
        answer.comment,
        this.inbox.filter().isAdminMode,
        answer.evidences ?? [],
        false,
        undefined,
        !!answer.isSensitive,
        answer.reAssignToUserAndDomain,
        this.auth.getDecodedUserData()!,
      ),
    );
  }
}
