/*
 * Applies one decision to a whole selection of assignments. The URL names the campaign, which
 * narrows the shared assignment list; its rows, limited to assignments, feed the bulk-decision
 * helper that holds the selection and its draft. A decision key reaches `decide` directly or
 * through the action sheet, and is then confirmed once, sent in a single request with the task
 * IDs, and turned into results per row. Whether the selection is for auditors picks the decisions
 * on offer and is also sent with the request.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, type ParamMap } from '@angular/router';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import type { DecisionKey } from '../../core/api/approver/request-decisions';
import { whileOnScreen } from '../../core/events/on-screen';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../../shared/list/list-slots.directive';
import type { PagedList, WithText } from '../../shared/list/paged-list';
import { SelectionBarComponent } from '../../shared/list/selection-bar.component';
import { actionLabels } from '../../shared/requests/deciding/action-labels';
import type { ConfirmActionResult } from '../../shared/requests/deciding/confirm-action.modal';
import { ConfirmActionService } from '../../shared/requests/deciding/confirm-action.service';
import { bulkDecision } from '../../shared/requests/deciding/bulk-decision';
import { DecisionButtonsComponent } from '../../shared/requests/deciding/decision-buttons.component';
import { itemSubject } from '../../shared/requests/deciding/decision-subject';
import { bulkResults } from '../../shared/requests/deciding/row-results';
import { AgListItem } from '../../shared/requests/rows/ag-list-item.component';
import { filterWords } from '../assignment-filter';
import { assignmentList } from './assignment-list';
import { mainDecisions, createMoreDecisions, reviewedAccessLoader } from './campaign-decisions';
import { isAssignment, type LegacyAssignment } from './legacy-assignment';

/**
 * Joined with commas and passed to the list as its `fields` option. This page uses `agData` of the
 * rows for the task ID and the auditor flag, so that entry must stay.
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

/** Page for making one decision on several assignments of a campaign. */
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
  private readonly utility = inject(UtilityService);
  private readonly loadReviewedAccess = reviewedAccessLoader();
  private readonly moreDecisionsFor = createMoreDecisions();
  private readonly loadingDecisions = pageAction();

  protected readonly actionLabels = actionLabels;
  /** Name of the campaign from the URL. Undefined if the URL doesn't contain a campaign. */
  protected readonly campaign = signal<string | undefined>(undefined);
  protected readonly assignments = assignmentList({
    fields: requiredParams.join(','),
    // A function, because the campaign is still undefined when this field is created and is set
    // later from the URL. With the campaign "Autumn" it gives `{ filterCampaigns: ['Autumn'] }`,
    // and without one an empty object that adds nothing. Passing it as an extra keeps the campaign
    // out of the filter shared with the list page.
    extraFilter: () =>
      this.campaign() === undefined ? {} : { filterCampaigns: [this.campaign()!] },
  });
  /**
   * The spread takes over the other members of the loaded list, and `rows` must come after it to
   * replace the original. Narrowing the rows with `isAssignment` is what lets the code below read
   * `agData` without checking it.
   */
  protected readonly list: WithText<PagedList<LegacyAssignment>> = {
    ...this.assignments.list,
    rows: computed(() => this.assignments.list.rows().filter(isAssignment)),
  };
  protected readonly bulkDecision = bulkDecision<LegacyAssignment>({
    list: this.list,
    subjectOf: itemSubject,
    // Rows with different values here belong to different groups. `isAllAuditor` relies on this
    // when it looks at just the first selected row.
    decisionGroup: ({ agData }) => agData.isAuditorAssignment,
    removeFromLists: (rows, isQueued) => this.approverService.removeFromLists(rows, isQueued),
    backTo: '/ag/v2/assignments',
    campaign: this.campaign,
  });
  /**
   * Copy of the assignment list's filter, so that it still applies after a reload. Without the
   * filter, "Select All" would also select assignments that the user hasn't seen.
   */
  private readonly filter = this.bulkDecision.draft.field(
    'filter',
    (): Partial<GrantorAgFilterMetadata> => ({}),
  );
  /**
   * Whether the selected assignments are for auditors. The user can't select assignments for
   * auditors together with assignments for reviewers, because they have different decisions.
   */
  private readonly isAllAuditor = computed(
    () => this.bulkDecision.selected()[0]?.agData.isAuditorAssignment ?? true,
  );
  /**
   * With nothing selected, `isAllAuditor` is true, so the auditors' decisions are offered until an
   * assignment for reviewers is selected.
   */
  protected readonly decisions = computed(() => mainDecisions(this.isAllAuditor()));

  /** Names of the displayed campaigns, so that users know which assignments they decide on. */
  protected readonly heading = computed(
    () =>
      this.campaign() ?? (this.assignments.filter().filterCampaigns.join(', ') || 'All campaigns'),
  );
  protected readonly filterWords = computed(() => filterWords(this.assignments.filter()));

  constructor() {
    // Injected here and not inside the callback, because `inject` works during construction but
    // not in a callback that runs later.
    const route = inject(ActivatedRoute);
    // The query map emits its current value on subscribing, so the parameters are applied at once
    // and again whenever the query changes.
    whileOnScreen(() => route.queryParamMap.subscribe((query) => this.applyQueryParams(query)));
  }

  /**
   * Sets the campaign first, because the list reads it through `extraFilter` when it loads. The
   * filter is then settled before `resume`, so that the rows shown match it.
   */
  private applyQueryParams(query: ParamMap) {
    this.campaign.set(query.get('campaign') ?? undefined);
    // Must be read before `selectFilter('ag')`, since afterwards it could no longer tell whether
    // the filter was already in place on arrival.
    const isFilterLoaded = this.approverService.filteredList() === 'ag';
    this.assignments.selectFilter('ag');
    // If the filter was in place, the draft gets a copy of it, so the two don't share one object.
    // Otherwise, as after a reload, the copy goes the other way: from the draft back into the
    // list.
    if (isFilterLoaded) this.filter.set({ ...this.assignments.filter() });
    else this.assignments.changeFilter(this.filter());
    this.assignments.resume();
    this.approverService
      .readSettingsOnce()
      .subscribe({ error: (error) => showError(this.utility, error) });
  }

  /**
   * Offers the further decisions for the selection. The reviewed access is loaded with the task ID
   * of the first row in the list, so the list must hold at least one row when this is called.
   */
  protected async presentCertificationActionSheet() {
    const [first] = this.list.rows();
    // The loaded value is wrapped in an object so that the check below tests whether the run
    // delivered a result, not whether the access itself is truthy.
    const access = await this.loadingDecisions.run(async () => ({
      owned: await this.loadReviewedAccess(first.agData.assignmentTaskId),
    }));
    if (!access) return;
    const decisions = this.moreDecisionsFor(this.isAllAuditor(), access.owned);
    const chosen = await this.dialogs.showActionSheet(
      `${this.bulkDecision.count()} Selected`,
      decisions,
    );
    if (chosen) await this.decide(chosen.key);
  }

  /**
   * Rows and auditor flag are read once, before the dialog opens. The confirmation, the request
   * and the results therefore refer to the same assignments, even if the selection changes in the
   * meantime.
   */
  protected decide(key: DecisionKey) {
    const rows = this.bulkDecision.selected();
    const isAuditor = this.isAllAuditor();
    return this.bulkDecision.decide({
      rows,
      label: actionLabels[key],
      ask: () => this.confirmation.askForMany(actionLabels[key], rows),
      send: async ({ comments, files, isSensitive, userToReassign }: ConfirmActionResult) => {
        // Task IDs and not request IDs, because one request can appear in several campaigns with a
        // different task in each. The same array goes to `bulkResults`, so the reply is matched
        // against exactly what was sent.
        const ids = rows.map(({ agData }) => agData.assignmentTaskId);
        const reply = await firstValueFrom(
          this.approverService.performMultipleActionRequests(
            ids,
            key,
            comments,
            this.assignments.filter().isAdminMode,
            files,
            true,
            isAuditor,
            isSensitive,
            userToReassign,
            this.auth.getDecodedUserData()!,
          ),
        );
        // Drops the stored rows, which date from before the decision. If the request fails, the
        // await above throws first and the stored rows stay.
        this.approverService.grantorAgListData = undefined;
        return bulkResults(reply, ids);
      },
    });
  }
}
