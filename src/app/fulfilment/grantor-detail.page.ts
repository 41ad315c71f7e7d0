import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { firstValueFrom, map, of, tap } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../core/api/approver/request-decisions';
import type { RequestForm } from '../core/api/approver/request-details';
import { nameOfRow, type RequestChanges } from '../core/api/approver/request-record';
import { onBack } from '../core/events/on-screen';
import { hasLeftLists } from '../core/events/row-news';
import { DialogService } from '../core/feedback/dialog.service';
import { warnOfCall } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { isNeverDate, toDateString, toLocalText } from '../core/formats/dates';
import { loaded } from '../core/http/loaded';
import { outcomeOf } from '../core/http/outcome';
import { sending } from '../core/http/sending';
import { RequestKind } from '../core/vocabulary/request-types';
import { ShowPasswordComponent } from '../shared/forms/show-password.component';
import { picturesFor } from '../shared/people/pictures-for';
import {
  adminDecisions,
  isFinal,
  actionLabels as allLabels,
} from '../shared/requests/deciding/action-labels';
import { AgListItem } from '../shared/requests/rows/ag-list-item.component';
import { WorkflowParticipationTableComponent } from '../shared/requests/changes/workflow-participation-table.component';
import { ConfirmActionService } from '../shared/requests/deciding/confirm-action.service';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import { itemSubject, nameOfSubject } from '../shared/requests/deciding/decision-subject';
import { decisionTaken } from '../shared/requests/deciding/decision-taken';
import { ItemExportService } from '../shared/requests/exports/item-export.service';
import { itemMarking, marksOf, markText, type ItemMarks } from '../shared/requests/lists/marks';
import { RequestPresence } from '../shared/requests/presence/request-presence';
import { ViewersLineComponent } from '../shared/requests/presence/viewers-line.component';
import { AssetTrackingComponent } from '../shared/requests/sections/asset-tracking.component';
import { FactsComponent, type Fact } from '../shared/requests/sections/facts.component';
import { GrantorListComponent } from '../shared/requests/sections/grantor-list.component';
import { RequestFormDataComponent } from '../shared/requests/sections/request-form-data.component';
import { RequestSodConflictsComponent } from '../shared/requests/sections/request-sod-conflicts.component';
import { routeSteps } from '../shared/requests/sections/route-steps';
import { WorkflowRouteComponent } from '../shared/requests/sections/workflow-route.component';
import { grantorFields, validateGrantorRequest } from './grantor-decision';
import { itemData, type ItemData } from './item-data';
import { workItemDetail } from './work-item';

const actionLabels = { ...allLabels, done: 'Done' };

/** One item of the work queue: what is to be handed over, and that it was. */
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
  private readonly confirming = inject(ConfirmActionService);
  private readonly deciding = sending(() => nameOfSubject(itemSubject(this.shown()!)));
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ItemExportService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly mark = itemMarking(() => this.isAdminMode());
  private readonly router = inject(Router);
  private readonly tellTaken = decisionTaken(() => this.backPage());
  private readonly utility = inject(UtilityService);

  protected readonly detail = workItemDetail.inHand();
  private readonly askedFor = workItemDetail.once('decisionType');
  protected readonly isAdminMode = computed(() => !!this.detail()?.isAdminMode);
  protected readonly presence = new RequestPresence(() => this.detail()?.request.requestId);
  protected readonly item = itemData(this.detail, () => this.backPage());
  protected readonly request = computed(() => this.detail()?.request);
  protected readonly isDecided = hasLeftLists(this.request, nameOfRow, this.deciding.isBusy);
  /** What this visit has changed. */
  private readonly marks = signal<ItemMarks>({});
  protected readonly shown = computed(() => {
    const request = this.request();
    return request && { ...request, ...this.marks() };
  });
  protected readonly title = computed(() => this.request()?.name || 'Work Item');
  protected readonly isGrantorItem = computed(
    () => this.request()?.vondRequestType === RequestKind.Grantor,
  );
  /** The request behind it, as the shared sections ask for it. */
  protected readonly about = computed(() => {
    const { requestId = 0, routableItemID } = this.request() ?? {};
    return { id: requestId, routableItemId: routableItemID };
  });

  protected readonly fullRequest = loaded({
    params: this.detail,
    load: ({ request, isAdminMode }) =>
      this.approverService.getRequestById(request.requestId, isAdminMode),
    isQuiet: true,
  });
  protected readonly privilegeResourceData = loaded({
    params: () => (this.about().routableItemId ? this.about() : undefined),
    load: ({ id, routableItemId = 0 }) =>
      this.approverService.getPrivilegeResourceData(id, routableItemId),
    isQuiet: true,
  });
  private readonly route = loaded({
    params: () => this.about().id,
    load: (id) =>
      this.approverService.getWorkflowRoutesByRequestId(id).pipe(
        map(({ workflowItems }) => routeSteps(workflowItems)),
        tap({ error: (error) => warnOfCall(this.utility, error, 1) }),
      ),
    isQuiet: true,
  });
  protected readonly workFlows = computed(() =>
    (this.route.value() ?? []).map((step) => ({
      ...step,
      approverDomain: step.approverDomain?.toLowerCase(),
      approverUserId: step.approverUserId.toLowerCase(),
    })),
  );
  protected readonly formData = signal<RequestForm | undefined>(undefined);

  protected readonly blocks = computed(() => {
    const { approvalDate, description, submitDate } = this.request()!;
    const privilege = this.privilegeResourceData.value();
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
      {
        heading: 'Privilege:',
        facts: [
          ['Top Level Resource:', privilege?.topLevelResource],
          ['Resource Name:', privilege?.resourceName],
        ],
        isShown: !!privilege,
      },
    ];
    return blocks.filter(({ isShown }) => isShown);
  });

  /** Those of the queue, or after a reload the server's. The dialog of a decision goes by them too. */
  private readonly settings = loaded({
    params: this.detail,
    load: ({ approverSettings }) =>
      approverSettings
        ? of(approverSettings).pipe(
            tap((known) => this.approverService.approverSettings.set(known)),
          )
        : this.approverService
            .renewSettings()
            .pipe(map(() => this.approverService.approverSettings()!)),
    isQuiet: true,
  });
  protected readonly isAllowedGrantReject = computed(() => {
    const [request, settings] = [this.request(), this.settings.value()];
    return (
      !!request &&
      !!settings &&
      this.approverService.grantorCanReject(request, this.isAdminMode(), settings)
    );
  });
  protected readonly thirdButton = computed(() =>
    this.isGrantorItem() || this.approverService.approverSettings()?.UserIsWorkflowAdmin
      ? 'More'
      : 'Export',
  );

  constructor() {
    onBack(() => this.backPage());
    picturesFor(() => [this.request()?.submittingUser, this.request()?.targetUser]);
  }

  ionViewWillEnter() {
    this.marks.set({});
    const key = this.askedFor();
    if (key) void this.presentActionPrompt(key);
  }

  private backPage() {
    void this.router.navigateByUrl(this.detail()?.fromNotification ? '/mainmenu' : '/grantor/list');
  }

  /** What is there besides the two decisions. */
  protected async adminMoreAction() {
    const request = this.shown()!;
    const decisions = this.isGrantorItem()
      ? adminDecisions.filter(({ key }) => key === 'remind')
      : adminDecisions;
    const marks = this.isGrantorItem() ? [] : (['read', 'flagged'] as const);
    const chosen = await this.dialogs.choose<{ text: string; run: () => unknown }>(this.title(), [
      ...marks.map((mark) => ({
        text: markText(marksOf(request), mark),
        run: () =>
          // One that names a campaign is still no assignment.
          this.mark(
            { ...request, agData: undefined, privilegeId: request.routableItemID },
            mark,
            (change) => this.marks.update((former) => ({ ...former, ...change })),
          ),
      })),
      ...decisions.map(({ text, key }) => ({ text, run: () => this.presentActionPrompt(key) })),
      { text: 'Export data', run: () => this.openExportSheet() },
    ]);
    chosen?.run();
  }

  protected openExportSheet() {
    return this.exports.exportItem({
      request: { ...this.shown()!, ...changesOf(this.fullRequest.value()) },
      typeImage: 'approve-request.svg',
      privilege: this.privilegeResourceData.value(),
      workflows: this.workFlows(),
      formData: this.formData(),
    });
  }

  protected presentActionPrompt(key: DecisionKey) {
    const item = this.item();
    return this.deciding.run(
      () => item.whileDeciding(() => this.decide(key, item)),
      (error) => warnOfCall(this.utility, error, 13, '', this.deciding.work()),
    );
  }

  private async decide(key: DecisionKey, item: ItemData): Promise<unknown> {
    // The page may be left before all is known.
    const isGrantorItem = this.isGrantorItem();
    const adminMode = this.isAdminMode();
    const mayReject = this.isAllowedGrantReject();
    const request = await this.confirming.ask(actionLabels[key], this.shown()!, {
      grantorRecipientOptions: item.options,
      notes: item.notes,
    });
    if (!request) return item.tellFailure();
    const body: DecisionBody = {
      requestId: request.requestId,
      decision: key,
      comment: request.comments ?? '',
      adminMode,
    };
    if (isGrantorItem) {
      if (request.notes !== undefined) item.notes.set(request.notes);
      const handedOver = await item.whenKnown();
      if (!handedOver) return undefined;
      const hadNotesField = request.notes !== undefined;
      const objection = validateGrantorRequest({ ...handedOver, hadNotesField }, key, mayReject);
      if (objection && !this.deciding.isHere()) {
        const message = `This was not sent. ${objection.message}`;
        const work = this.deciding.work();
        return this.utility.displayGenericAlert({ type: 'warning', message, work });
      }
      if (objection) {
        await this.utility.ask({ type: 'warning', message: objection.message });
        // Their field is in the dialog, by now.
        return objection.field === 'notes'
          ? this.decide(key, item)
          : this.showField(objection.field);
      }
      Object.assign(
        body,
        { PrivilegeId: request.routableItemID },
        grantorFields(handedOver, body.comment),
      );
    }
    const outcome = outcomeOf(
      await firstValueFrom(
        this.approverService.performActionRequestsWithDate(
          isGrantorItem,
          !isGrantorItem,
          false,
          request,
          body,
        ),
      ),
    );
    if (outcome.kind === 'refused') {
      return this.utility.displayGenericAlert({
        type: 'warning',
        message: outcome.text,
        work: this.deciding.work(),
      });
    }
    if (isFinal(key)) this.approverService.settle([request], outcome.kind === 'filed');
    await this.tellTaken(this.deciding.work()!);
    if (isFinal(key)) item.forget();
    return undefined;
  }

  private showField(name: string | undefined) {
    const field = this.host.nativeElement.querySelector<HTMLIonInputElement>(
      `ion-input[data-field="${name}"]`,
    );
    void field?.setFocus();
  }
}

/** What only the full request has, if anything. */
function changesOf(full: RequestChanges = {}) {
  const { newUserData, newUserPicture, ...rest } = full;
  const { guidsToChange, workflowParticipationRemoval, connectorsIds } = rest;
  const changes = {
    newUserData: newUserData && { ...newUserData, picture: newUserPicture },
    ...{ guidsToChange, workflowParticipationRemoval, connectorsIds },
  };
  return Object.fromEntries(Object.entries(changes).filter(([, value]) => value));
}
