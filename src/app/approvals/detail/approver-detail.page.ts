import {
  Component,
  computed,
  inject,
  signal,
  viewChild,
  viewChildren,
  type Signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { map } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionKey } from '../../core/api/approver/request-decisions';
import type { RequestForm, RolePrivilege } from '../../core/api/approver/request-details';
import { requestRecordKey, type ApproverRequest } from '../../core/api/approver/request-record';
import { onBackButton, whileOnScreen } from '../../core/events/on-screen';
import { wasRemovedFromLists, RecordChanges } from '../../core/events/record-changes';
import { DialogService } from '../../core/feedback/dialog.service';
import { showNumberedWarning } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { isNeverDate, toDateString, toFirstMinuteIsoString } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { serverText } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AppMessages } from '../../core/constants/app-messages';
import { isCompletedStatus } from '../../core/constants/request-status';
import { RequestType, RoutableItemType } from '../../core/constants/request-types';
import { QuillonDatepickerComponent } from '../../shared/dates/quillon-datepicker.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { adminDecisions, isFinal } from '../../shared/requests/deciding/action-labels';
import { ApproverExportService } from '../../shared/requests/exports/approver-export.service';
import { ApproverListItemComponent } from '../../shared/requests/rows/approver-list-item.component';
import { DecisionButtonsComponent } from '../../shared/requests/deciding/decision-buttons.component';
import { createDecisionAcceptedDialog } from '../../shared/requests/deciding/decision-end';
import { DecisionService } from '../../shared/requests/deciding/decision.service';
import { createMarkToggle } from '../../shared/requests/lists/marks';
import { markActions } from '../../shared/requests/lists/request-actions';
import { RequestPresence } from '../../shared/requests/presence/request-presence';
import { ViewersLineComponent } from '../../shared/requests/presence/viewers-line.component';
import { requestTitle } from '../../shared/requests/rows/request-kinds';
import type { RouteStep } from '../../shared/requests/exports/request-tables';
import { FactsComponent, type Fact } from '../../shared/requests/sections/facts.component';
import { RequestFormDataComponent } from '../../shared/requests/sections/request-form-data.component';
import { RequestGrantorDataComponent } from '../../shared/requests/sections/request-grantor-data.component';
import { RequestPrivilegeDataComponent } from '../../shared/requests/sections/request-privilege-data.component';
import { RequestResourceComponent } from '../../shared/requests/sections/request-resource.component';
import { RequestRolePrivilegesComponent } from '../../shared/requests/sections/request-role-privileges.component';
import { RequestSodConflictsComponent } from '../../shared/requests/sections/request-sod-conflicts.component';
import { RequestUpnOuListComponent } from '../../shared/requests/sections/request-upn-ou-list.component';
import { RequestWorkflowComponent } from '../../shared/requests/sections/request-workflow.component';
import { approverDetail } from '../request-detail';
import { savedSchedules, scheduleDraft } from '../schedule-drafts';
import { GroupUsersComponent } from './group-users.component';
import { ModifiedGroupComponent } from './modified-group.component';
import { RequestScheduleComponent } from './request-schedule.component';
import { isPrivilegeOrRole, requestTypeDataOf } from './request-type-data';
import { RequestedChangesComponent } from './requested-changes.component';
import { scheduleForDate, scheduleLabel, withDate } from './schedule';

/**
 * Shows all details of one request and lets the approver decide it. Each section loads its own
 * data.
 */
@Component({
  selector: 'app-approver-detail',
  imports: [
    ApproverListItemComponent,
    DecisionButtonsComponent,
    FactsComponent,
    GroupUsersComponent,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    ModifiedGroupComponent,
    QuillonDatepickerComponent,
    RequestedChangesComponent,
    RequestFormDataComponent,
    RequestGrantorDataComponent,
    RequestPrivilegeDataComponent,
    RequestResourceComponent,
    RequestRolePrivilegesComponent,
    RequestScheduleComponent,
    RequestSodConflictsComponent,
    RequestUpnOuListComponent,
    RequestWorkflowComponent,
    ViewersLineComponent,
  ],
  templateUrl: './approver-detail.page.html',
  styles: `
    .error {
      grid-column: 1 / -1;
    }
  `,
})
export class ApproverDetailPage {
  private readonly approverService = inject(ApproverService);
  private readonly savedSchedules = savedSchedules();
  private readonly decisions = inject(DecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ApproverExportService);
  private readonly router = inject(Router);
  private readonly confirmDecision = createDecisionAcceptedDialog(() => this.backPage());
  private readonly utility = inject(UtilityService);
  private readonly deciding = pageAction();
  private readonly updateMark = createMarkToggle(() => this.isAdminMode());
  private readonly wasRemoved = wasRemovedFromLists(
    () => this.detail()?.request,
    requestRecordKey,
    this.deciding.isBusy,
  );
  private readonly scheduleSection = viewChild(RequestScheduleComponent);
  private readonly resourceSection = viewChild(RequestResourceComponent);
  private readonly changesSection = viewChild(RequestedChangesComponent);
  private readonly sections = viewChildren<{ isLoading: Signal<boolean> }>('section');

  protected readonly RequestType = RequestType;
  protected readonly ItemType = RoutableItemType;
  protected readonly isPrivilegeOrRole = isPrivilegeOrRole;
  protected readonly scheduleLabel = scheduleLabel;

  protected readonly detail = approverDetail.injectRecord();
  private readonly requestedDecision = approverDetail.takeOnce('decisionType');
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  protected readonly isAdminMode = computed(() => !!this.detail()?.isAdminMode);
  protected readonly presence = new RequestPresence(() => this.detail()?.request.id);
  protected readonly fullRequest = pageResource({
    params: this.detail,
    load: ({ request }) => this.loadRequest(request.id),
    failureText: () => AppMessages.SOMETHING_WENT_WRONG,
    hidesErrorDialog: true,
  });

  /**
   * Whether the request has already been decided. If another approver has decided it, only the
   * server's status shows this.
   */
  protected readonly isDecided = computed(
    () =>
      this.wasRemoved() || isCompletedStatus(this.fullRequest.value()?.status, this.isAdminMode()),
  );

  /**
   * Request from the row that the user opened. If the page was opened from a notification, this may
   * be only an ID, so the full request supplies the missing fields.
   */
  protected readonly request = computed(() => {
    const row = this.detail()?.request;
    return row && row.type === undefined ? { ...this.fullRequest.value(), ...row } : row;
  });
  /** Effective date of a request that has no schedule section. */
  private readonly effectiveDateDraft = scheduleDraft(this.request, () =>
    scheduleForDate(this.request()?.effectiveDate, new Date()),
  );
  /**
   * Effective date from the schedule section. Undefined if the request has no such section. If the
   * request takes effect immediately, the object has no `date`.
   */
  protected readonly scheduledDate = signal<{ date?: string } | undefined>(undefined);
  /** Changes to the "read" and "flagged" marks since the user opened the page. */
  private readonly changedFields = signal<Partial<ApproverRequest>>({});
  protected readonly displayedRequest = computed(() => {
    const request = this.request();
    const { date } = this.scheduledDate() ?? {
      date: this.effectiveDateDraft.schedule().enableDisableDateTime ?? request?.effectiveDate,
    };
    return request && { ...request, ...this.changedFields(), effectiveDate: date };
  });
  /** Whether the request's details have loaded. The decision buttons are hidden before that. */
  protected readonly hasDetails = computed(() => this.request()?.type !== undefined);
  protected readonly title = computed(() => requestTitle(this.request()!) || 'Request');
  protected readonly basicFacts = computed((): Fact[] => [
    ['Submit Date:', toDateString(this.request()?.submitDate)],
    ['Expiration Date:', toDateString(this.request()?.accountExpirationDate)],
    ['Description:', this.request()?.description, 'markup'],
  ]);
  protected readonly hasDuration = computed(() => {
    const {
      effectiveDate,
      accountExpirationDate,
      routableItemId = 0,
    } = this.displayedRequest() ?? {};
    return !!(effectiveDate || accountExpirationDate) && routableItemId > 0;
  });

  protected readonly requestTypeData = computed(() => {
    const full = this.fullRequest.value();
    return full && requestTypeDataOf(this.request()!, full);
  });
  /**
   * Whether content above the schedule is still loading. While it is, the schedule is hidden,
   * because new content would move it under the user's pointer.
   */
  protected readonly isLoadingAboveDates = computed(() =>
    [this.fullRequest, this.changesSection(), ...this.sections()].some((part) => part?.isLoading()),
  );
  private readonly settings = pageResource({
    load: () =>
      this.approverService
        .renewSettings()
        .pipe(map(() => this.approverService.approverSettings()!)),
  });
  protected readonly menuButton = computed(() => {
    if (this.settings.isLoading() && !this.approverService.hasSettings()) return 'unknown';
    return this.approverService.approverSettings()?.UserIsWorkflowAdmin ? 'More' : 'Export';
  });

  /** Data loaded by the sections, which is also needed for the export. */
  protected readonly workFlows = signal<RouteStep[] | undefined>(undefined);
  protected readonly roleData = signal<RolePrivilege[] | undefined>(undefined);
  protected readonly formData = signal<RequestForm | undefined>(undefined);

  constructor() {
    onBackButton(() => this.backPage());
    // If a decision is refused or gets no response, reloading shows whether the request has been
    // decided.
    const { outcomeUnknown } = inject(RecordChanges);
    whileOnScreen(() => outcomeUnknown.subscribe(() => this.reloadRequest()));
  }

  ionViewWillEnter() {
    this.changedFields.set({});
    const key = this.requestedDecision();
    if (key && this.hasDetails()) void this.presentActionPrompt(key);
  }

  private loadRequest(id: number) {
    return this.approverService.getRequestById(id, this.isAdminMode());
  }

  /**
   * Reloads the request, because another approver may have decided it. The current data stays on
   * the page until the response arrives.
   */
  private reloadRequest() {
    const { id } = this.request()!;
    this.loadRequest(id).subscribe({
      next: (current) => this.request()?.id === id && this.fullRequest.update(() => current),
      error: () => undefined,
    });
  }

  private backPage() {
    void this.router.navigateByUrl(
      this.detail()?.fromNotification ? '/mainmenu' : '/approver/requests',
    );
  }

  /**
   * Changes the effective date. If the request had none, the new date starts at midnight, because
   * no time was requested.
   */
  protected changeEffectiveDate(date: string | null | undefined) {
    if (!date) return;
    const start = isNeverDate(this.displayedRequest()?.effectiveDate)
      ? toFirstMinuteIsoString(new Date(date))
      : date;
    const schedule = this.scheduleSection();
    if (schedule) schedule.chooseDate(start);
    else this.effectiveDateDraft.change(withDate({}, start));
  }

  protected async presentActionSheet() {
    const request = this.displayedRequest()!;
    const chosen = await this.dialogs.showActionSheet<{ text: string; run: () => unknown }>(
      this.title(),
      [
        ...markActions(request, (mark) =>
          this.updateMark(request, mark, (change) =>
            this.changedFields.update((current) => ({ ...current, ...change })),
          ),
        ),
        ...adminDecisions.map(({ text, key }) => ({
          text,
          run: () => this.presentActionPrompt(key),
        })),
        { text: 'Export data', run: () => this.openExportSheet() },
      ],
    );
    chosen?.run();
  }

  protected openExportSheet() {
    return this.exports.exportRequest(
      this.displayedRequest()!,
      this.resourceSection()?.value(),
      this.workFlows(),
      this.roleData(),
      this.formData(),
    );
  }

  /** Opens the dialog for a decision, and sends the decision after the user has confirmed it. */
  protected presentActionPrompt(key: DecisionKey) {
    const request = this.request()!;
    return this.deciding.run(() =>
      this.decisions.decide(request, key, this.isAdminMode(), {
        dates: async () =>
          (await this.scheduleSection()?.getDecisionDates(key === 'approve')) ??
          this.savedSchedules.datesFor(request, key === 'approve') ??
          {},
        extraDetails: () => this.savedSchedules.textFor(request),
        onSuccess: async (alert, context) => {
          await this.confirmDecision(alert, context);
          if (isFinal(key)) this.savedSchedules.discard([request]);
        },
        onFailure: (error, context) =>
          showNumberedWarning(this.utility, error, 13, serverText(error), context),
      }),
    );
  }
}
