import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { EMPTY, map } from 'rxjs';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import { assignmentRecordKey, type Assignment } from '../core/api/governance/assignment';
import { onBackButton } from '../core/events/on-screen';
import { wasRemovedFromLists } from '../core/events/record-changes';
import { preload } from '../core/events/preload';
import { DialogService } from '../core/feedback/dialog.service';
import { plainText } from '../core/formats/plain-text';
import { pageResource } from '../core/http/page-resource';
import { pageAction } from '../core/http/page-action';
import { AuthService } from '../core/session/auth.service';
import {
  AssignmentDecisionType,
  decisionNames,
  type DecisionConfig,
} from '../core/constants/assignment-decisions';
import { QuillonDatepickerComponent } from '../shared/dates/quillon-datepicker.component';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { LoadFailedComponent } from '../shared/list/load-failed.component';
import { AssignmentListItemComponent } from '../shared/requests/rows/assignment-list-item.component';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import { assignmentTitle } from '../shared/requests/deciding/decision-subject';
import {
  moreDecisionsOf,
  isDecisionAvailable,
  isCampaignOwner,
  decisionTypesOf,
} from '../shared/requests/deciding/offered-decisions';
import { FactsComponent, type Fact } from '../shared/requests/sections/facts.component';
import { RequestSodConflictsComponent } from '../shared/requests/sections/request-sod-conflicts.component';
import { AssignmentDecisionService } from './assignment-decision.service';
import { AssignmentExportService } from './assignment-export.service';
import { AssignmentRouteComponent } from './assignment-route.component';
import { ASSIGNMENT_LIST } from './bulk-candidates';

const LIFECYCLE_CAMPAIGN = 1;
const loadHistory = () =>
  import('./history/attestation-history.page').then((m) => m.AttestationHistoryPage);

/** Page that shows one assignment of an access review and lets the user decide on it. */
@Component({
  selector: 'app-assignment-detail',
  imports: [
    AssignmentListItemComponent,
    AssignmentRouteComponent,
    DecisionButtonsComponent,
    FactsComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadFailedComponent,
    QuillonDatepickerComponent,
    RequestSodConflictsComponent,
  ],
  templateUrl: './assignment-detail.page.html',
  styles: `
    .block > ion-button {
      grid-column: 1 / -1;
    }
    .dates {
      display: grid;
      gap: var(--space-3);
    }
  `,
})
export class AssignmentDetailPage {
  private readonly auth = inject(AuthService);
  private readonly decisions = inject(AssignmentDecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(AssignmentExportService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly router = inject(Router);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  private readonly deciding = pageAction();
  protected readonly isDecided = wasRemovedFromLists(
    () => ({ id: Number(this.id) }),
    assignmentRecordKey,
    this.deciding.isBusy,
    () => this.checkIfDecidable(),
  );

  protected readonly loadedAssignment = pageResource({
    load: () => this.governance.getAssignment(this.id),
  });
  protected readonly assignment = this.loadedAssignment.value;
  private readonly template = computed(() => this.assignment()?.campaign.campaignTemplate);

  protected readonly lastDecision = computed(
    () => decisionNames(this.assignment()?.lastDecisionType)?.longName,
  );
  protected readonly basicFacts = computed((): Fact[] => [
    [
      'Campaign Type:',
      this.template()?.campaignType === LIFECYCLE_CAMPAIGN ? 'Lifecycle' : 'Import',
    ],
    ['Description:', this.template()?.description, 'markup'],
    ['Entitlement Name:', this.assignment()?.entitlement.name],
    ['Is Critical:', this.assignment()?.entitlement.isCritical ? 'On' : 'Off'],
  ]);
  protected readonly campaignDetails = computed((): Fact[] => [
    ['Name:', this.template()?.name],
    ['Description:', plainText(this.template()?.description)],
  ]);

  /** Whether to show the campaign owner a button to reject the access. */
  protected readonly canOwnerReject = computed(() => {
    const assignment = this.assignment();
    return !!assignment && this.canOwnerDecide(assignment);
  });
  /**
   * Labels of the two buttons that approve and reject. If the campaign doesn't offer one of these
   * decisions, its label is undefined.
   */
  protected readonly buttons = computed(() => {
    const assignment = this.assignment()!;
    const { approve, reject } = decisionTypesOf(assignment);
    const nameOf = (type: AssignmentDecisionType) =>
      isDecisionAvailable(assignment, type) ? decisionNames(type)?.shortName : undefined;
    return { approve: nameOf(approve), deny: nameOf(reject) };
  });

  constructor() {
    addIcons({ chevronForwardOutline });
    preload(loadHistory);
    // Go back to the previous page, not always to the assignment list. Campaign owners open this
    // page from their campaign's page.
    onBackButton(() => goToPreviousPage(this.router, ASSIGNMENT_LIST));
  }

  /**
   * Returns whether the user owns the campaign and can therefore reject access that a reviewer has
   * accepted.
   */
  private canOwnerDecide(assignment: Assignment) {
    const isAccepted = assignment.lastDecisionType === AssignmentDecisionType.REVIEWER_ACCEPT;
    return isAccepted && isCampaignOwner(assignment, this.auth.getDecodedUserData());
  }

  private canDecide(assignment: Assignment) {
    return assignment.userCanMakeDecision || this.canOwnerDecide(assignment);
  }

  /**
   * Checks on the server whether the user can still decide on the assignment. If so, the page
   * displays the reloaded assignment.
   */
  private checkIfDecidable() {
    const displayed = this.assignment();
    // Users who can only view the assignment have no decision buttons, so there is nothing to
    // check.
    if (!displayed || !this.canDecide(displayed)) return EMPTY;
    return this.governance.getAssignment(this.id).pipe(
      map((present) => {
        const isDecidable = this.canDecide(present);
        if (isDecidable) this.loadedAssignment.update(() => present);
        return isDecidable;
      }),
    );
  }

  protected goToHistory({ id }: Assignment) {
    void this.dialogs.open('Attestation History', loadHistory, { assignmentId: id });
  }

  protected expandCollapseDetails({ campaign }: Assignment) {
    void this.router.navigate(['/ag/campaign/detail', campaign.id]);
  }

  protected decide(key: 'approve' | 'deny') {
    const { approve, reject } = decisionTypesOf(this.assignment()!);
    return this.presentActionPrompt(key === 'approve' ? approve : reject);
  }

  protected rejectAsOwner() {
    return this.presentActionPrompt(AssignmentDecisionType.OWNER_REJECT);
  }

  protected async presentActionSheet(assignment: Assignment) {
    const moreDecisions = moreDecisionsOf(assignment, this.auth.getDecodedUserData());
    const options: { text: string; run: () => unknown }[] = [
      ...moreDecisions.map(({ text, type, isReturnToOwner }) => ({
        text,
        run: () => this.presentActionPrompt(type, isReturnToOwner),
      })),
      { text: 'Export data', run: () => this.exports.openExportSheet(assignment) },
    ];
    (
      await this.dialogs.showActionSheet(
        assignment.entitlement.name || assignmentTitle(assignment),
        options,
      )
    )?.run();
  }

  /**
   * Asks the user for the details of a decision and sends it. On this page, a comment is always
   * required, regardless of the campaign's settings.
   */
  private async presentActionPrompt(decisionType: AssignmentDecisionType, isReturnToOwner = false) {
    const decisionConfig: DecisionConfig = {
      decisionType,
      isAvailable: true,
      areCommentsRequired: true,
      isEvidenceRequired: false,
      isMultiSelect: false,
    };
    const outcome = await this.deciding.run(() =>
      this.decisions.decide(this.assignment()!, decisionConfig, isReturnToOwner),
    );
    // Replace this page in the browser's history, so that the Back button doesn't return to an
    // assignment that was already decided.
    if (outcome) await this.deciding.navigateIfStillOnPage(ASSIGNMENT_LIST, { replaceUrl: true });
  }
}
