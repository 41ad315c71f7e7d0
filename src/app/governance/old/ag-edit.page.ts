/*
 * Lets the user tick several assignments and send one decision for all of them. Query parameters
 * set the view each time the page is entered, and the ticks start empty. The first ticked row
 * determines whether the auditor or the reviewer side applies, which limits the rows shown and
 * picks the decisions offered. A decision is confirmed in a dialog, sent with the task IDs and
 * then settled for the rows that went through, while the others stay ticked.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router, type ParamMap } from '@angular/router';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionKey } from '../../core/api/approver/request-decisions';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { onBack, whileOnScreen } from '../../core/events/on-screen';
import { DialogService } from '../../core/feedback/dialog.service';
import { tellFailure } from '../../core/feedback/tell-failure';
import { UtilityService } from '../../core/feedback/utility.service';
import { sending } from '../../core/http/sending';
import { AuthService } from '../../core/session/auth.service';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../../shared/list/list-slots.directive';
import { SelectionBarComponent } from '../../shared/list/selection-bar.component';
import type { PagedList } from '../../shared/list/paged-list';
import { selection } from '../../shared/list/selection';
import { picturesFor } from '../../shared/people/pictures-for';
import { actionLabels } from '../../shared/requests/deciding/action-labels';
import { AgListItem } from '../../shared/requests/rows/ag-list-item.component';
import { bulkOutcome, tellBulkOutcome } from '../../shared/requests/deciding/bulk-outcome';
import type { ConfirmActionResult } from '../../shared/requests/deciding/confirm-action.modal';
import { ConfirmActionService } from '../../shared/requests/deciding/confirm-action.service';
import { DecisionButtonsComponent } from '../../shared/requests/deciding/decision-buttons.component';
import { peopleOf } from '../../shared/requests/rows/request-kinds';
import { viewsOf, type ViewBy, type ViewMode } from '../../shared/requests/lists/views';
import { assignmentList } from './assignment-list';
import { mainDecisions, moreDecisions, reviewedAccess } from './campaign-decisions';
import { isAssignment, type OldAssignment } from './old-assignment';

/**
 * Joined with commas into the fields option of the list. The page itself reads agData for the task
 * ID and the auditor side, so that entry can't be dropped.
 */
const requiredParams = [
  'accountExpirationDate',
  'actionDisplayText',
  'actionType',
  'vondRequestType',
  'agData',
  'description',
  'effectiveDate',
  'expiryDate',
  'id',
  'isEnrollmentProvisioningRequest',
  'isRemove',
  'justification',
  'name',
  'requestId',
  'requestTypeFriendlyName',
  'submitDate',
  'submittingUser',
  'targetGroup',
  'targetUser',
  'type',
  'itemType',
  'isRead',
  'isFlagged',
];

/** One decision, with one comment, on as many of a campaign's assignments as are ticked. */
@Component({
  selector: 'app-ag-edit',
  imports: [
    AgListItem,
    DecisionButtonsComponent,
    IonFooter,
    IonItem,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    SelectionBarComponent,
  ],
  templateUrl: './ag-edit.page.html',
})
export class AgEditPage {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly confirmation = inject(ConfirmActionService);
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  /**
   * This factory and the next one run once, while the fields initialize and injection is possible.
   * The functions they return are called later, when it no longer is.
   */
  private readonly accessOf = reviewedAccess();
  private readonly decisionsOf = moreDecisions();
  private readonly deciding = sending();
  private readonly frame =
    viewChild.required<ListPageComponent<FulfilmentRequest>>(ListPageComponent);
  private isOnScreen = false;

  protected readonly actionLabels = actionLabels;
  /**
   * Must stay above selected and shown, which read work.list as soon as they are initialized.
   */
  protected readonly work = assignmentList({
    deadline: 'standard',
    fields: requiredParams.join(','),
    memory: 'taken',
    hasOverlay: true,
  });
  private readonly assignments = computed(() => this.work.list.rows().filter(isAssignment));
  protected readonly selected = selection(this.assignments, this.work.list.id);

  /** Auditors and reviewers decide in different words, so that those who are chosen are of one side. */
  private readonly isAllAuditor = computed(
    () => this.selected.chosen()[0]?.agData.isAuditorAssignment ?? true,
  );
  protected readonly decisions = computed(() => mainDecisions(this.isAllAuditor()));
  /** The list without what can't be chosen beside what is. */
  protected readonly shown: PagedList<OldAssignment> = {
    ...this.work.list,
    rows: computed(() =>
      this.selected.count() ? this.ofSide(this.isAllAuditor()) : this.assignments(),
    ),
  };

  protected readonly topMenuState = signal<ViewMode>('List');
  protected readonly selectedView = signal<ViewBy>('Action Required');

  constructor() {
    const route = inject(ActivatedRoute);
    whileOnScreen(() => route.queryParamMap.subscribe((query) => this.arrive(query)));
    onBack(() => this.backPage());
    // The callback returns no people in the "List" view, so the frame is read only for "Details".
    // A required view child can't be read before the view exists.
    picturesFor(() =>
      this.topMenuState() === 'Details' ? this.frame().built().flatMap(peopleOf) : [],
    );
  }

  ionViewWillLeave() {
    // Ionic can keep a page alive after the user leaves it, so a decision still in progress needs
    // this flag to know that its page is no longer displayed.
    this.isOnScreen = false;
    this.work.stop();
  }

  private arrive(query: ParamMap) {
    this.isOnScreen = true;
    const { viewMode, selectedView } = viewsOf(query);
    this.topMenuState.set(viewMode);
    this.selectedView.set(selectedView);
    // Ticks from an earlier visit must not carry over into a decision made on this one.
    this.selected.none();
    this.work.claimFilter('ag');
    this.work.resume();
    this.approverService
      .readSettingsOnce()
      .subscribe({ error: (error) => tellFailure(this.utility, error) });
  }

  private ofSide(isAuditor: boolean) {
    return this.assignments().filter(({ agData }) => agData.isAuditorAssignment === isAuditor);
  }

  /** All of the side that is chosen from, or else of the first row's. */
  protected selectAll() {
    // If nothing is ticked, the first listed row sets the side. With an auditor, a reviewer and
    // another auditor row, the two auditor rows get ticked. A ticked reviewer row would select the
    // reviewer rows instead.
    const [first] = this.selected.count() ? this.selected.chosen() : this.assignments();
    this.selected.set(this.ofSide(first.agData.isAuditorAssignment));
  }

  /** The campaign was chosen for this page alone. Whichever way it is left, the list has all of them again. */
  forgetCampaign() {
    this.work.changeFilter({ filterCampaigns: [] });
    return true;
  }

  private backPage() {
    void this.router.navigateByUrl('/ag/v2/assignments');
  }

  protected async presentCertificationActionSheet() {
    const [first] = this.assignments();
    // The object around the result keeps two cases apart: an undefined owned still opens the menu,
    // while a run that returns nothing ends the method below.
    const access = await this.deciding.run(async () => ({
      owned: await this.accessOf(first.agData.assignmentTaskId),
    }));
    if (!access) return;
    const decisions = this.decisionsOf(this.isAllAuditor(), access.owned);
    const chosen = await this.dialogs.choose(`${this.selected.count()} Selected`, decisions);
    // The run for the lookup has ended by now, so decide starts a run of its own instead of
    // nesting one in the other.
    if (chosen) await this.decide(chosen.key);
  }

  protected decide(key: DecisionKey) {
    return this.deciding.run(async () => {
      // Taken once, before the dialog opens, so that the rows confirmed, the IDs sent and the rows
      // settled are the same even if the ticks change meanwhile.
      const rows = this.selected.chosen();
      const answer = await this.confirmation.askForMany(actionLabels[key], rows);
      if (!answer || !rows.length) return;
      const ids = rows.map(({ agData }) => agData.assignmentTaskId);
      const outcome = bulkOutcome(await this.send(ids, key, answer), ids);
      // If tasks 70 and 71 were sent and only 70 is in outcome.decided, only the row of 70 is
      // settled and unticked. Without an outcome, no row counts as decided.
      const decided = rows.filter(({ agData }) =>
        outcome?.decided.includes(agData.assignmentTaskId),
      );
      this.approverService.settle(decided, !!outcome?.isQueued);
      // Must come after sending, because send reads the side from the ticked rows, and with none
      // ticked it would fall back to auditor. Rows that weren't decided stay ticked for another
      // try.
      for (const row of decided) this.selected.toggle(row, false);
      const isDone = await tellBulkOutcome(this.utility, outcome);
      // The user may have left the page or signed out while the request or the message was
      // pending. Navigating then would pull them away from where they are.
      if (isDone && this.isOnScreen && this.auth.loggedIn()) this.backPage();
    });
  }

  private send(ids: number[], key: DecisionKey, answer: ConfirmActionResult) {
    // The arguments are matched by position, and several neighbors are booleans, so the compiler
    // wouldn't notice if two of those were swapped.
    return firstValueFrom(
      this.approverService.performMultipleActionRequests(
        ids,
        key,
        answer.comments,
        this.work.filter().isAdminMode,
        answer.files,
        true,
        this.isAllAuditor(),
        answer.isSensitive,
        answer.userToReassign,
        this.auth.getDecodedUserData()!,
      ),
    );
  }
}
