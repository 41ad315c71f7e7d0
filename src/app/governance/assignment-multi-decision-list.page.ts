import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { firstValueFrom, of } from 'rxjs';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import {
  nameOfAssignment,
  type Assignment,
  type AssignmentDecision,
} from '../core/api/governance/assignment';
import { onBack, whileOnScreen } from '../core/events/on-screen';
import { DialogService } from '../core/feedback/dialog.service';
import { UtilityService } from '../core/feedback/utility.service';
import { sending } from '../core/http/sending';
import { AuthService } from '../core/session/auth.service';
import { AssignmentDecisionType, decisionNames } from '../core/vocabulary/assignment-decisions';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListRowDirective } from '../shared/list/list-slots.directive';
import { SelectionBarComponent } from '../shared/list/selection-bar.component';
import { wholeList } from '../shared/list/whole-list';
import { AssignmentListItemComponent } from '../shared/requests/rows/assignment-list-item.component';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import { viewsOf, type ViewBy, type ViewMode } from '../shared/requests/lists/views';
import { AssignmentDecisionService } from './assignment-decision.service';
import { isTaken, multiOutcome } from './multi-outcome';
import { configOf, isOwn, typesOf } from './offered-decisions';

/** One decision on many assignments of a campaign. Those of auditors and of reviewers never go out together. */
@Component({
  selector: 'app-assignment-multi-decision-list',
  imports: [
    AssignmentListItemComponent,
    DecisionButtonsComponent,
    IonFooter,
    IonItem,
    ListPageComponent,
    ListRowDirective,
    SelectionBarComponent,
  ],
  templateUrl: './assignment-multi-decision-list.page.html',
})
export class AssignmentMultiDecisionListPage {
  private readonly auth = inject(AuthService);
  private readonly decisions = inject(AssignmentDecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private readonly deciding = sending();

  protected readonly topMenuState = signal<ViewMode>('List');
  protected readonly selectedView = signal<ViewBy>('Action Required');
  protected readonly picked = signal<readonly Assignment[]>([]);
  /** In the order in which they were made, without what was decided since in another tab. */
  protected readonly picks = computed(() => {
    const listed = new Set(this.all.rows());
    return this.picked().filter((pick) => listed.has(pick));
  });

  private readonly assignmentsToEdit = signal<Assignment[] | undefined>(undefined);
  private readonly all = wholeList({
    query: this.assignmentsToEdit,
    load: (assignments) => of(assignments),
    id: ({ id }) => id,
    knownAs: nameOfAssignment,
  });
  /** Once one is picked, only those that the same decision fits. */
  private readonly shown = computed(() => {
    const [first] = this.picks();
    return this.all
      .rows()
      .filter(
        ({ userCanMakeDecision, isAuditorDecision }) =>
          userCanMakeDecision && (!first || first.isAuditorDecision === isAuditorDecision),
      );
  });
  protected readonly list = {
    ...this.all,
    rows: this.shown,
    total: computed(() => this.shown().length),
  };

  /** What else can be decided on all that are chosen. */
  protected readonly further = computed(() => {
    if (!this.picks().length) return [];
    const { AUDITOR_ALLOW } = AssignmentDecisionType;
    const me = this.auth.getDecodedUserData();
    const isExcusable =
      this.picks()[0].isAuditorDecision && !this.picks().some((pick) => isOwn(pick, me));
    return [
      { text: 'Reassign', type: this.typeOf('reassign') },
      ...(isExcusable ? [{ text: 'Allow Exception', type: AUDITOR_ALLOW }] : []),
    ].filter(({ type }) => this.isDecisionAvailableAndMulti(type));
  });

  constructor() {
    const route = inject(ActivatedRoute);
    onBack(() => this.backPage());
    whileOnScreen(() =>
      route.queryParamMap.subscribe((query) => {
        const { viewMode, selectedView } = viewsOf(query);
        this.topMenuState.set(viewMode);
        this.selectedView.set(selectedView);
      }),
    );
  }

  ionViewWillEnter() {
    this.picked.set([]);
    this.assignmentsToEdit.set(this.governance.assignmentsToEdit);
    if (!this.governance.assignmentsToEdit) this.backPage();
  }

  ionViewWillLeave() {
    this.assignmentsToEdit.set(undefined);
  }

  private backPage() {
    void this.router.navigateByUrl('/ag/v3/assignments');
  }

  protected changeSelection(assignment: Assignment) {
    this.picked.update((picks) =>
      picks.includes(assignment)
        ? picks.filter((pick) => pick !== assignment)
        : [...picks, assignment],
    );
  }

  protected selectAll() {
    const picks = this.picks();
    this.picked.set([...picks, ...this.shown().filter((each) => !picks.includes(each))]);
  }

  private typeOf(kind: 'approve' | 'reject' | 'reassign') {
    return typesOf(this.picks()[0])[kind];
  }

  private isDecisionAvailableAndMulti(type: AssignmentDecisionType) {
    const config = configOf(this.picks()[0], type);
    return !!config?.isAvailable && config.isMultiSelect;
  }

  protected labelOf(kind: 'approve' | 'reject') {
    if (!this.picks().length) return undefined;
    const type = this.typeOf(kind);
    return this.isDecisionAvailableAndMulti(type) ? decisionNames(type)?.shortName : undefined;
  }

  protected decide(kind: 'approve' | 'reject') {
    return this.presentActionPrompt(this.typeOf(kind));
  }

  protected async presentActionSheet() {
    const chosen = await this.dialogs.choose(`${this.picks().length} Selected`, this.further());
    if (chosen) await this.presentActionPrompt(chosen.type);
  }

  private presentActionPrompt(type: AssignmentDecisionType) {
    const picks = this.picks();
    return this.deciding.run(async () => {
      const config = configOf(picks[0], type)!;
      const decision = await this.decisions.askForMany(picks, config);
      if (decision) await this.handleActionResult(picks, await this.send(picks, decision));
    });
  }

  private send(picks: readonly Assignment[], decision: AssignmentDecision) {
    const { reassignToDomain, reassignToUserId } = decision;
    return firstValueFrom(
      this.governance.postMultiDecision({
        EvidencesIds: decision.evidencesIds,
        IdAssignments: picks.map(({ id }) => id),
        IsSensitive: decision.isSensitive,
        DecisionMakerType: decision.decisionMakerType,
        Justification: decision.justification,
        ...(reassignToUserId && {
          ReassignToDomain: reassignToDomain,
          ReassignToUserId: reassignToUserId,
        }),
        DecisionType: decision.decisionType,
      }),
    );
  }

  private async handleActionResult(picks: readonly Assignment[], results: unknown[]) {
    const outcome = multiOutcome(results, picks.length);
    if (outcome.kind === 'refused') return this.utility.displayErrorAlert(outcome.text);
    this.governance.clearData();
    this.governance.settle(picks.filter((_, index) => isTaken(results[index])));
    // The browser's own button back works while a decision is on its way.
    if (this.assignmentsToEdit()) this.backPage();
    return outcome.kind === 'partly'
      ? this.utility.displayErrorAlert(outcome.text)
      : this.utility.displaySuccessAlert('Success! Requests decision queued.');
  }
}
