import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { map, of, tap } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionKey } from '../core/api/approver/request-decisions';
import type { RequestForm } from '../core/api/approver/request-details';
import { requestRecordKey, type RequestChanges } from '../core/api/approver/request-record';
import { onBackButton } from '../core/events/on-screen';
import { wasRemovedFromLists } from '../core/events/record-changes';
import { DialogService } from '../core/feedback/dialog.service';
import { showNumberedWarning } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { isNeverDate, toDateString, toLocalText } from '../core/formats/dates';
import { pageResource } from '../core/http/page-resource';
import { RequestKind } from '../core/constants/request-types';
import { ShowPasswordComponent } from '../shared/forms/show-password.component';
import { adminDecisions } from '../shared/requests/deciding/action-labels';
import { AgListItem } from '../shared/requests/rows/ag-list-item.component';
import { WorkflowParticipationTableComponent } from '../shared/requests/changes/workflow-participation-table.component';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import { ItemExportService } from '../shared/requests/exports/item-export.service';
import { createItemMarkToggle, marksOf, type ItemMarks } from '../shared/requests/lists/marks';
import { markActions } from '../shared/requests/lists/request-actions';
import { RequestPresence } from '../shared/requests/presence/request-presence';
import { ViewersLineComponent } from '../shared/requests/presence/viewers-line.component';
import { AssetTrackingComponent } from '../shared/requests/sections/asset-tracking.component';
import { FactsComponent, type Fact } from '../shared/requests/sections/facts.component';
import { GrantorListComponent } from '../shared/requests/sections/grantor-list.component';
import { RequestFormDataComponent } from '../shared/requests/sections/request-form-data.component';
import { RequestResourceComponent } from '../shared/requests/sections/request-resource.component';
import { RequestSodConflictsComponent } from '../shared/requests/sections/request-sod-conflicts.component';
import { routeSteps } from '../shared/requests/sections/route-steps';
import { WorkflowRouteComponent } from '../shared/requests/sections/workflow-route.component';
import { grantorItem } from './item-data';
import { itemDecision } from './item-decision';
import { workItemDetail } from './work-item';

/**
 * Shows one item of the work queue. The grantor enters the required data here and marks the item as
 * done.
 */
@Component({
  selector: 'app-grantor-detail',
  imports: [
    AgListItem,
    AssetTrackingComponent,
    DecisionButtonsComponent,
    FactsComponent,
    GrantorListComponent,
    IonContent,
    IonFooter,
    IonInput,
    RequestFormDataComponent,
    RequestResourceComponent,
    RequestSodConflictsComponent,
    ShowPasswordComponent,
    ViewersLineComponent,
    WorkflowParticipationTableComponent,
    WorkflowRouteComponent,
  ],
  templateUrl: './grantor-detail.page.html',
  styles: `
    .credentials {
      display: grid;
      gap: var(--space-2);
    }
  `,
})
export class GrantorDetailPage {
  private readonly approverService = inject(ApproverService);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ItemExportService);
  private readonly updateMark = createItemMarkToggle(() => this.isAdminMode());
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly resourceSection = viewChild(RequestResourceComponent);

  protected readonly detail = workItemDetail.injectRecord();
  private readonly requestedDecision = workItemDetail.takeOnce('decisionType');
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  protected readonly isAdminMode = computed(() => !!this.detail()?.isAdminMode);
  protected readonly presence = new RequestPresence(() => this.detail()?.request.requestId);
  protected readonly item = grantorItem(this.detail, () => this.backPage());
  protected readonly request = computed(() => this.detail()?.request);
  /** Changes to the "read" and "flagged" marks since the user opened the page. */
  private readonly changedMarks = signal<ItemMarks>({});
  protected readonly displayedRequest = computed(() => {
    const request = this.request();
    return request && { ...request, ...this.changedMarks() };
  });
  protected readonly title = computed(() => this.request()?.name || 'Work Item');
  /** Whether this item is for the grantor of the access. Other items are for its recipient. */
  protected readonly isGrantorItem = computed(
    () => this.request()?.vondRequestType === RequestKind.Grantor,
  );
  /**
   * IDs of the request and of its privilege or role, with the field names that the components in
   * the template expect.
   */
  protected readonly requestReference = computed(() => {
    const { requestId = 0, routableItemID } = this.request() ?? {};
    return { id: requestId, routableItemId: routableItemID };
  });

  protected readonly fullRequest = pageResource({
    params: this.detail,
    load: ({ request, isAdminMode }) =>
      this.approverService.getRequestById(request.requestId, isAdminMode),
    hidesErrorDialog: true,
  });
  /** Approvers of the request, and their decisions. */
  private readonly workflowRoute = pageResource({
    params: () => this.requestReference().id,
    load: (id) =>
      this.approverService.getWorkflowRoutesByRequestId(id).pipe(
        map(({ workflowItems }) => routeSteps(workflowItems)),
        tap({ error: (error) => showNumberedWarning(this.utility, error, 1) }),
      ),
    hidesErrorDialog: true,
  });
  /** The same approvers as in `workflowRoute`, with their domains and user IDs in lower case. */
  protected readonly workFlows = computed(() =>
    (this.workflowRoute.value() ?? []).map((step) => ({
      ...step,
      approverDomain: step.approverDomain?.toLowerCase(),
      approverUserId: step.approverUserId.toLowerCase(),
    })),
  );
  protected readonly formData = signal<RequestForm | undefined>(undefined);

  protected readonly factSections = computed(() => {
    const { approvalDate, description, submitDate } = this.request()!;
    const blocks: { heading: string; facts: Fact[]; isShown: boolean }[] = [
      {
        heading: 'Grant Details:',
        facts: [['Approval Date:', isNeverDate(approvalDate) ? '' : toLocalText(approvalDate)]],
        isShown: this.isGrantorItem(),
      },
      {
        heading: 'Info:',
        facts: [
          ['Submit Date:', toDateString(submitDate)],
          ['Description:', description, 'markup'],
        ],
        isShown: true,
      },
    ];
    return blocks.filter(({ isShown }) => isShown);
  });

  /**
   * Approver settings, which the decision dialog also uses. They are loaded from the server if the
   * work queue hasn't stored them for this page.
   */
  private readonly settings = pageResource({
    params: this.detail,
    load: ({ approverSettings }) =>
      approverSettings
        ? of(approverSettings).pipe(
            tap((storedSettings) => this.approverService.approverSettings.set(storedSettings)),
          )
        : this.approverService
            .renewSettings()
            .pipe(map(() => this.approverService.approverSettings()!)),
    hidesErrorDialog: true,
  });
  /** Whether the user may reject the work item instead of carrying it out. */
  protected readonly isAllowedGrantReject = computed(() => {
    const [request, settings] = [this.request(), this.settings.value()];
    return (
      !!request &&
      !!settings &&
      this.approverService.grantorCanReject(request, this.isAdminMode(), settings)
    );
  });
  private readonly decision = itemDecision({
    request: this.displayedRequest,
    item: this.item,
    isAdminMode: this.isAdminMode,
    canReject: this.isAllowedGrantReject,
    backPage: () => this.backPage(),
  });
  protected readonly isDecided = wasRemovedFromLists(
    this.request,
    requestRecordKey,
    this.decision.isBusy,
    (request) => this.approverService.isWaiting(request, false, this.isAdminMode()),
  );
  /** Label of the button that opens the menu of `adminMoreAction`. */
  protected readonly menuButton = computed(() =>
    this.isGrantorItem() || this.approverService.approverSettings()?.UserIsWorkflowAdmin
      ? 'More'
      : 'Export',
  );

  constructor() {
    onBackButton(() => this.backPage());
  }

  ionViewWillEnter() {
    this.changedMarks.set({});
    const key = this.requestedDecision();
    if (key) void this.presentActionPrompt(key);
  }

  private backPage() {
    void this.router.navigateByUrl(this.detail()?.fromNotification ? '/mainmenu' : '/grantor/list');
  }

  /** Shows a menu with all actions other than the two main decisions. */
  protected async adminMoreAction() {
    const request = this.displayedRequest()!;
    const decisions = this.isGrantorItem()
      ? adminDecisions.filter(({ key }) => key === 'remind')
      : adminDecisions;
    // Remove `agData`, which items of an access-review campaign have. Otherwise, `updateMark` would
    // mark the campaign's assignment instead of the item.
    const item = { ...request, agData: undefined, privilegeId: request.routableItemID };
    const marks = markActions(marksOf(request), (mark) =>
      this.updateMark(item, mark, (change) =>
        this.changedMarks.update((now) => ({ ...now, ...change })),
      ),
    );
    const chosen = await this.dialogs.showActionSheet<{ text: string; run: () => unknown }>(
      this.title(),
      [
        ...(this.isGrantorItem() ? [] : marks),
        ...decisions.map(({ text, key }) => ({ text, run: () => this.presentActionPrompt(key) })),
        { text: 'Export data', run: () => this.openExportSheet() },
      ],
    );
    chosen?.run();
  }

  protected openExportSheet() {
    return this.exports.exportItem({
      request: { ...this.displayedRequest()!, ...requestedChanges(this.fullRequest.value()) },
      typeImage: 'approve-request.svg',
      privilege: this.resourceSection()?.value(),
      workflows: this.workFlows(),
      formData: this.formData(),
    });
  }

  /** Opens the dialog for a decision, and sends the decision after the user has confirmed it. */
  protected presentActionPrompt(key: DecisionKey) {
    return this.decision.decide(key);
  }
}

/**
 * Returns the requested changes, which only the full request contains. Empty values are omitted.
 */
function requestedChanges(full: RequestChanges = {}) {
  const { newUserData, newUserPicture, ...rest } = full;
  const { guidsToChange, workflowParticipationRemoval, connectorsIds } = rest;
  const changes = {
    newUserData: newUserData && { ...newUserData, picture: newUserPicture },
    ...{ guidsToChange, workflowParticipationRemoval, connectorsIds },
  };
  return Object.fromEntries(Object.entries(changes).filter(([, value]) => value));
}
