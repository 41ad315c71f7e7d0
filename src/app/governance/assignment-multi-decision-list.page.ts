/*
 * Lets the user make one decision on several assignments at once. The stored ids from
 * `bulkCandidates` drive the list, and `load` turns them into rows, either from memory or from the
 * server. `bulkDecision` tracks the picks among those rows, and the menu and button labels are
 * derived from them. Each decision then takes the same path: `presentActionPrompt` asks for the
 * details, `send` posts them, and the reply becomes one result per pick. The decision types and
 * settings are read from the first pick, so these steps need a selection that isn't empty.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { firstValueFrom, map, of } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import {
  assignmentRecordKey,
  type Assignment,
  type AssignmentDecision,
} from '../core/api/governance/assignment';
import { DialogService } from '../core/feedback/dialog.service';
import { UtilityService } from '../core/feedback/utility.service';
import { AuthService } from '../core/session/auth.service';
import { AssignmentDecisionType, decisionNames } from '../core/constants/assignment-decisions';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListRowDirective } from '../shared/list/list-slots.directive';
import { SelectionBarComponent } from '../shared/list/selection-bar.component';
import { showListError } from '../shared/list/show-list-error';
import { unpagedList } from '../shared/list/unpaged-list';
import { bulkDecision } from '../shared/requests/deciding/bulk-decision';
import { assignmentSubject, assignmentText } from '../shared/requests/deciding/decision-subject';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import {
  decisionConfigOf,
  isOwnAccess,
  decisionTypesOf,
} from '../shared/requests/deciding/offered-decisions';
import { AssignmentListItemComponent } from '../shared/requests/rows/assignment-list-item.component';
import { createDifferenceFinder } from '../shared/requests/rows/assignment-people';
import { AssignmentDecisionService } from './assignment-decision.service';
import { ASSIGNMENT_LIST, bulkCandidates } from './bulk-candidates';
import { bulkDecisionResults } from './bulk-decision-results';

/**
 * Page for making one decision on several assignments of a campaign. Assignments for auditors and
 * for reviewers can't be selected together.
 */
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
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly decisions = inject(AssignmentDecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  protected readonly bulkCandidates = bulkCandidates();
  protected readonly list = unpagedList({
    query: this.bulkCandidates.ids,
    load: (ids) => this.load(ids),
    id: ({ id }) => id,
    text: (assignment) => assignmentText(assignment),
    recordKey: assignmentRecordKey,
    isHidden: ({ id }) => this.approverService.isHidden('review', id),
  });
  protected readonly bulkDecision = bulkDecision({
    list: this.list,
    // The arrow function delays reading `differenceFinder`, which is initialised after this field.
    // Passing its value directly would pass undefined.
    subjectOf: (assignment) => assignmentSubject(assignment, this.differenceFinder()(assignment)),
    // Auditor and reviewer assignments form separate groups. `typeOf` relies on this when it takes
    // the decision types of the first pick for the whole selection.
    decisionGroup: ({ isAuditorDecision }) => isAuditorDecision,
    removeFromLists: (assignments, isQueued) =>
      this.governance.removeFromLists(assignments, isQueued),
    backTo: ASSIGNMENT_LIST,
    successText: 'Success! Requests decision queued.',
  });
  protected readonly differenceFinder = computed(() => createDifferenceFinder(this.list.rows()));
  private readonly selectedAssignments = this.bulkDecision.inSelectionOrder;

  /** Decisions in the "More" menu that are available for all selected assignments. */
  protected readonly moreDecisions = computed(() => {
    // The code below reads properties of the first pick, which is undefined when nothing is
    // selected.
    if (!this.selectedAssignments().length) return [];
    const { AUDITOR_ALLOW } = AssignmentDecisionType;
    const me = this.auth.getDecodedUserData();
    // The exception needs an auditor assignment and is withheld as soon as one pick is the user's
    // own access. If that holds for one of three picks, the entry is missing for the whole
    // selection.
    const canAllowException =
      this.selectedAssignments()[0].isAuditorDecision &&
      !this.selectedAssignments().some((pick) => isOwnAccess(pick, me));
    return [
      { text: 'Reassign', type: this.typeOf('reassign') },
      ...(canAllowException ? [{ text: 'Allow Exception', type: AUDITOR_ALLOW }] : []),
    ].filter(({ type }) => this.isDecisionAvailableAndMulti(type));
  });

  ionViewWillEnter() {
    // Without stored ids there is nothing to load. An empty array is truthy, so it doesn't
    // redirect.
    if (!this.bulkCandidates.ids()) void this.router.navigateByUrl(ASSIGNMENT_LIST);
  }

  /**
   * Returns the assignments that the user can decide on. When the page opens, the assignment list
   * passes them on. If they are loaded again later, they come from the server, because other users
   * may have decided on some of them.
   */
  private load(ids: readonly number[]) {
    const assignmentsFromList = this.governance.assignmentsToEdit;
    // The assignments in memory are used once. If they stayed there, a later load would show them
    // again instead of asking the server.
    this.governance.assignmentsToEdit = undefined;
    const present = assignmentsFromList?.length
      ? of(assignmentsFromList)
      : this.governance.getAssignments().pipe(
          map((assignments) => {
            const byId = new Map(assignments.map((each) => [each.id, each]));
            // Keeps the order of `ids` and drops those that the server didn't return. For the ids
            // 7, 3, 9 and a response with 3 and 7, the result is 7, 3.
            return ids.flatMap((id) => byId.get(id) ?? []);
          }),
          showListError(this.utility),
        );
    // Filters both sources, so assignments taken from memory are checked as well.
    return present.pipe(
      map((rows) => rows.filter(({ userCanMakeDecision }) => userCanMakeDecision)),
    );
  }

  private typeOf(kind: 'approve' | 'reject' | 'reassign') {
    return decisionTypesOf(this.selectedAssignments()[0])[kind];
  }

  /**
   * A type without a configuration counts as unavailable. So does a decision that is available but
   * not marked for multiple selection.
   */
  private isDecisionAvailableAndMulti(type: AssignmentDecisionType) {
    const config = decisionConfigOf(this.selectedAssignments()[0], type);
    return !!config?.isAvailable && config.isMultiSelect;
  }

  protected labelOf(kind: 'approve' | 'reject') {
    if (!this.selectedAssignments().length) return undefined;
    const type = this.typeOf(kind);
    return this.isDecisionAvailableAndMulti(type) ? decisionNames(type)?.shortName : undefined;
  }

  protected async decide(kind: 'approve' | 'reject') {
    // The buttons can still be pressed for a moment after the user has deselected all assignments.
    if (this.bulkDecision.count()) await this.presentActionPrompt(this.typeOf(kind));
  }

  protected async presentActionSheet() {
    const chosen = await this.dialogs.showActionSheet(
      `${this.bulkDecision.count()} Selected`,
      this.moreDecisions(),
    );
    if (chosen) await this.presentActionPrompt(chosen.type, chosen.text);
  }

  private presentActionPrompt(
    type: AssignmentDecisionType,
    label: string = decisionNames(type)!.shortName,
  ) {
    // Reads the selection once, so that the dialog and the request cover the same picks even if
    // the selection changes in between.
    const rows = this.selectedAssignments();
    return this.bulkDecision.decide({
      rows,
      label,
      ask: () => this.decisions.askForMany(rows, decisionConfigOf(rows[0], type)!),
      send: (decision: AssignmentDecision) => this.send(rows, decision),
    });
  }

  /**
   * Posts a single request for all picks. The two reassignment fields are sent only if the
   * decision has a user id, because spreading undefined adds no properties.
   */
  private async send(picks: readonly Assignment[], decision: AssignmentDecision) {
    const { reassignToDomain, reassignToUserId } = decision;
    const reply = await firstValueFrom(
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
    // The number of picks is needed because a reply can hold fewer results. With four picks and a
    // single error in the reply, that error is reported for all four.
    return bulkDecisionResults(reply, picks.length);
  }
}
