/*
 * Shows the record from `legacyAssignmentDetail` and carries out decisions on it. `detail` is the
 * source of the state: `request` adds the deadline, and `displayedRequest` lays the user's changed
 * marks on top. A decision comes from the menu or from the key with which the page was opened.
 * Both ways lead through `presentActionPrompt`, which asks for confirmation, to
 * `handleActionResult`, which sends the decision and evaluates the reply. Accepted final decisions
 * also take the request off the lists.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../../core/api/approver/request-decisions';
import { requestRecordKey, type FulfilmentRequest } from '../../core/api/approver/request-record';
import { onBackButton } from '../../core/events/on-screen';
import { wasRemovedFromLists } from '../../core/events/record-changes';
import { preload } from '../../core/events/preload';
import type { ActionContext } from '../../core/events/action-context';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError, showNumberedWarning } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { parseOutcome } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import {
  actionLabels,
  adminDecisions,
  isFinal,
} from '../../shared/requests/deciding/action-labels';
import { AgListItem } from '../../shared/requests/rows/ag-list-item.component';
import { ConfirmActionService } from '../../shared/requests/deciding/confirm-action.service';
import { DecisionButtonsComponent } from '../../shared/requests/deciding/decision-buttons.component';
import { itemSubject, nameOfSubject } from '../../shared/requests/deciding/decision-subject';
import {
  acceptedAlert,
  createDecisionRefusedDialog,
  createDecisionAcceptedDialog,
} from '../../shared/requests/deciding/decision-end';
import { ItemExportService } from '../../shared/requests/exports/item-export.service';
import { createItemMarkToggle, marksOf, type ItemMarks } from '../../shared/requests/lists/marks';
import { markActions } from '../../shared/requests/lists/request-actions';
import { RequestPresence } from '../../shared/requests/presence/request-presence';
import { ViewersLineComponent } from '../../shared/requests/presence/viewers-line.component';
import { hasNoTask } from '../../shared/requests/rows/request-kinds';
import { FactsComponent } from '../../shared/requests/sections/facts.component';
import { RequestFormDataComponent } from '../../shared/requests/sections/request-form-data.component';
import { RequestResourceComponent } from '../../shared/requests/sections/request-resource.component';
import { RequestRolePrivilegesComponent } from '../../shared/requests/sections/request-role-privileges.component';
import { RequestSodConflictsComponent } from '../../shared/requests/sections/request-sod-conflicts.component';
import { AssignmentSections } from './assignment-sections';
import { campaignDecisionLabel, mainDecisionsOf, createMoreDecisions } from './campaign-decisions';
import { isAssignment, legacyAssignmentDetail } from './legacy-assignment';
import { withDeadline } from './with-deadline';

/**
 * Used for preloading and for opening the dialog, so both refer to the same separately loaded
 * module.
 */
const loadHistory = () =>
  import('../history/ag-detail-history.modal').then((m) => m.AgDetailHistory);

/**
 * Shows one assignment of the main server and lets the user decide on it. Assignments of the
 * access-governance server have their own page.
 */
@Component({
  selector: 'app-ag-detail',
  imports: [
    AgListItem,
    DecisionButtonsComponent,
    FactsComponent,
    IonButton,
    IonContent,
    IonFooter,
    RequestFormDataComponent,
    RequestResourceComponent,
    RequestRolePrivilegesComponent,
    RequestSodConflictsComponent,
    ViewersLineComponent,
  ],
  templateUrl: './ag-detail.page.html',
  styles: `
    .block > ion-button {
      grid-column: 1 / -1;
    }
  `,
})
export class AgDetailPage {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly confirming = inject(ConfirmActionService);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ItemExportService);
  private readonly showRefusal = createDecisionRefusedDialog();
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  /**
   * The name is read through a function, since no request is available yet when the field is
   * initialized.
   */
  private readonly deciding = pageAction(() =>
    nameOfSubject(itemSubject(this.displayedRequest()!)),
  );
  /**
   * Must stay below `deciding`, whose `isBusy` is passed on immediately. `detail` and
   * `isAdminMode` are declared further down, so they are wrapped in functions.
   */
  protected readonly isDecided = wasRemovedFromLists(
    () => this.detail()?.request,
    requestRecordKey,
    this.deciding.isBusy,
    (request) => this.approverService.isWaiting(request, true, this.isAdminMode()),
  );
  private readonly confirmDecision = createDecisionAcceptedDialog(() => this.backPage());
  private readonly moreDecisionsFor = createMoreDecisions();
  private readonly updateMark = createItemMarkToggle(() => this.isAdminMode());

  protected readonly detail = legacyAssignmentDetail.injectRecord();
  private readonly requestedDecision = legacyAssignmentDetail.takeOnce('decisionType');
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  protected readonly isAdminMode = computed(() => !!this.detail()?.isAdminMode);
  protected readonly presence = new RequestPresence(() => this.detail()?.request.requestId);
  /**
   * Stays undefined until there is a record, and so does `displayedRequest`.
   */
  private readonly request = computed(() => {
    const request = this.detail()?.request;
    return request && withDeadline(request, 'list');
  });
  /** The "read" and "flagged" marks, if the user has changed them on this page. */
  private readonly changedMarks = signal<ItemMarks>({});
  /**
   * The changed marks come last in the spread, so they win over the loaded ones. An empty object
   * changes nothing.
   */
  protected readonly displayedRequest = computed(() => {
    const request = this.request();
    return request && { ...request, ...this.changedMarks() };
  });
  /**
   * Uses `||`, so that an empty name is replaced too.
   */
  protected readonly title = computed(() => this.request()?.name || 'Assignment');
  /**
   * Undefined while the section isn't rendered, in which case the export gets no privilege.
   */
  private readonly resourceSection = viewChild(RequestResourceComponent);
  /**
   * Receives the signals themselves, so it must stay below `request` and `isAdminMode`: fields are
   * initialized in order.
   */
  protected readonly sections = new AssignmentSections(this.request, this.isAdminMode);

  /**
   * Evaluated on first read, so the template may read it only once a request is there.
   */
  protected readonly mainDecisions = computed(() => mainDecisionsOf(this.displayedRequest()!));
  protected readonly actionLabels = actionLabels;
  protected readonly hasNoTask = hasNoTask;

  constructor() {
    onBackButton(() => this.backPage());
    preload(loadHistory);
  }

  /**
   * Ionic can keep a page alive in its stack, so this runs on each entry, whereas the constructor
   * runs once. The marks are cleared first, because changes from an earlier visit would otherwise
   * cover the values of the current record.
   */
  ionViewWillEnter() {
    this.changedMarks.set({});
    // The settings themselves aren't used here. A failure shows an error but doesn't stop the rest
    // of the method.
    this.approverService
      .readSettingsOnce()
      .subscribe({ error: (error) => showError(this.utility, error) });
    const key = this.requestedDecision();
    if (key) void this.presentActionPrompt(key);
  }

  private backPage() {
    // The fallback to an empty object lets the user go back before the record has loaded. The
    // target is then the list of assignments.
    const { fromNotification } = this.detail() ?? {};
    void this.router.navigateByUrl(fromNotification ? '/mainmenu' : '/ag/v2/assignments');
  }

  protected goToHistory(assignmentTaskId: number) {
    return this.dialogs.open('Attestation History', loadHistory, { assignmentTaskId });
  }

  /**
   * Shows a menu with all actions other than the two main decisions. "Certification" is another
   * word for an access review.
   */
  protected async presentcertificationActionSheet() {
    // The mark actions work with this snapshot, while `presentActionPrompt` and the export read
    // the request again when they run.
    const request = this.displayedRequest()!;
    // For an assignment, the choice depends on the auditor role and the role data. Other requests
    // have further decisions just in the "Admin" mode. Otherwise the menu consists of the marks
    // and the export.
    const decisions = isAssignment(request)
      ? this.moreDecisionsFor(request.agData.isAuditorAssignment, this.sections.ccRolePrivData())
      : this.isAdminMode()
        ? adminDecisions
        : [];
    const chosen = await this.dialogs.showActionSheet<{ text: string; run: () => unknown }>(
      this.title(),
      [
        ...markActions(marksOf(request), (mark) =>
          this.updateMark(request, mark, (marks) => this.change(request, marks)),
        ),
        ...decisions.map(({ text, key }) => ({ text, run: () => this.presentActionPrompt(key) })),
        { text: 'Export data', run: () => this.openExportSheet() },
      ],
    );
    // Closing the menu without a choice gives undefined, and nothing runs.
    chosen?.run();
  }

  private change(request: FulfilmentRequest, marks: ItemMarks) {
    // Merges instead of replacing, so that marking a request as read and then flagging it keeps
    // both changes. The row in the list gets the new marks as well, so that it agrees with this
    // page.
    this.changedMarks.update((current) => ({ ...current, ...marks }));
    this.approverService.changeRow(request, marks);
  }

  private openExportSheet() {
    return this.exports.exportItem({
      request: this.displayedRequest()!,
      typeImage: 'review-campaigns.svg',
      privilege: this.resourceSection()?.value(),
      roleData: this.sections.roleData(),
      formData: this.sections.formData(),
    });
  }

  /** Opens the dialog for a decision, and sends the decision after the user has confirmed it. */
  protected presentActionPrompt(key: DecisionKey) {
    // The dialog and the sending run as one action, so an error in either ends in the numbered
    // warning below.
    return this.deciding.run(
      async (context) => {
        const request = this.displayedRequest()!;
        // The answer is the request as confirmed, including the comment. Without an answer,
        // nothing is sent.
        const answer = await this.confirming.ask(campaignDecisionLabel(request, key), request);
        if (answer) await this.handleActionResult(answer, key, context);
      },
      (error, context) => showNumberedWarning(this.utility, error, 13, '', context),
    );
  }

  /** Sends the confirmed decision, and shows whether the server has accepted it. */
  private async handleActionResult(
    request: FulfilmentRequest,
    key: DecisionKey,
    context: ActionContext,
  ) {
    const { requestId, agData, comments = '' } = request;
    const user = this.auth.getDecodedUserData();
    // An assignment is identified by its task ID and other requests by their request ID: with task
    // 651 on request 12, the body contains 651, and without `agData` it contains 12. A missing
    // comment is sent as empty text.
    const body: DecisionBody = {
      requestId: agData?.assignmentTaskId ?? requestId,
      decision: key,
      comment: comments,
      adminMode: this.isAdminMode(),
      isAuditorAssignment: agData?.isAuditorAssignment,
      approverDomain: user?.UserPrimaryDomain,
      approverName: user?.UserId,
    };
    // Rejects if the request fails, which leads to the error handler in `presentActionPrompt`. A
    // reply that does arrive can still be a refusal, so it is parsed next.
    const reply = await firstValueFrom(
      this.approverService.performActionRequestsWithDate(false, false, !!agData, request, body),
    );
    const outcome = parseOutcome(reply);
    // Ends here, so a refused request stays in the lists and the acceptance dialog isn't shown.
    if (outcome.kind === 'refused') return void (await this.showRefusal(outcome.text, context));
    // Done before waiting for the dialog, so that the lists are already up to date when the user
    // returns to them. Decisions that aren't final leave the request where it is.
    if (isFinal(key)) this.approverService.removeFromLists([request], outcome.kind === 'filed');
    await this.confirmDecision(acceptedAlert(actionLabels[key], itemSubject(request)), context);
  }
}
