/*
 * Builds the actions offered on an assignment's row and carries them out. `of` decides which
 * actions appear, and their callbacks lead either to `decide`, which opens the decision flow, or
 * to `toggleMark`. Marks are changed in the list first and then sent to the server, so the list
 * reacts without waiting for the response. The displayed list passed to the constructor is the
 * shared state that the mark methods read and update.
 */
import { inject, type Signal } from '@angular/core';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import type { Assignment } from '../core/api/governance/assignment';
import { DialogService } from '../core/feedback/dialog.service';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { Refusal } from '../core/http/refusal';
import { AuthService } from '../core/session/auth.service';
import { decisionNames, type AssignmentDecisionType } from '../core/constants/assignment-decisions';
import type { PagedList } from '../shared/list/paged-list';
import type { RowAction } from '../shared/list/row-actions.component';
import {
  decisionConfigOf,
  moreDecisionsOf,
  isDecisionAvailable,
  decisionTypesOf,
  type MoreDecision,
} from '../shared/requests/deciding/offered-decisions';
import type { Mark } from '../shared/requests/lists/marks';
import { markActions, requestAction } from '../shared/requests/lists/request-actions';
import { AssignmentDecisionService } from './assignment-decision.service';

interface AssignmentRows {
  /** Displayed list. Its `all` signal also includes the assignments that a filter hides. */
  list: PagedList<Assignment> & { all: Signal<Assignment[]> };
  nameOf: (assignment: Assignment) => string;
}

export class AssignmentRowActions {
  private readonly auth = inject(AuthService);
  private readonly decisions = inject(AssignmentDecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly utility = inject(UtilityService);
  private readonly rows: AssignmentRows;

  constructor(source: AssignmentRows) {
    this.rows = source;
  }

  /**
   * Returns no actions at all, not even the marks, if the user can't decide on the assignment.
   * Otherwise the order is approve, reject, marks and then "More", where decisions that aren't
   * available are left out.
   */
  of(assignment: Assignment): RowAction[] {
    if (!assignment.userCanMakeDecision) return [];
    const { approve, reject } = decisionTypesOf(assignment);
    const decision = (kind: 'for' | 'against', type: AssignmentDecisionType) =>
      isDecisionAvailable(assignment, type)
        ? [requestAction(kind, decisionNames(type)!.shortName, () => this.decide(assignment, type))]
        : [];
    const further = moreDecisionsOf(assignment, this.auth.loggedUser());
    return [
      ...decision('for', approve),
      ...decision('against', reject),
      ...markActions(marksOf(assignment), (mark) => this.toggleMark(assignment, mark)),
      ...(further.length
        ? [requestAction('more', 'More', () => this.moreActions(assignment, further))]
        : []),
    ];
  }

  /** Marks an assignment as read when the user opens it. Returns its "read" and "flagged" marks. */
  markAsRead(assignment: Assignment) {
    // Must be read before `setMark` changes the list. An assignment that was already read needs no
    // request.
    const isRead = marksOf(assignment).read;
    const flags = this.setMark(assignment, 'read', true);
    if (!isRead)
      this.governance.changeAssignmentFlags({ ...flags, idAssignment: assignment.id }).subscribe({
        // Only a refusal is shown to the user. The mark in the list stays set after any failure.
        error: (error) => error instanceof Refusal && showError(this.utility, error),
      });
    return flags;
  }

  /**
   * Sets the "read" or "flagged" mark of an assignment in the list, but not on the server. Returns
   * both marks.
   */
  private setMark(assignment: Assignment, mark: Mark, isSet: boolean) {
    const { list } = this.rows;
    // Looks the assignment up in the full list, including filtered rows, because the one passed in
    // may have older marks. It is used only if the list no longer has the id.
    const present = list.all().find(({ id }) => id === assignment.id) ?? assignment;
    // Replaces one mark and keeps the other. Setting `read` on an assignment that is only flagged
    // gives both marks as true.
    const flags = { ...marksOf(present), [mark]: isSet };
    list.update(assignment, { flags });
    return flags;
  }

  /**
   * Toggles the "read" or "flagged" mark in the list and on the server. If the request fails, the
   * list shows the previous state again.
   */
  private toggleMark(assignment: Assignment, mark: Mark) {
    const isSet = !marksOf(assignment)[mark];
    const flags = this.setMark(assignment, mark, isSet);
    this.governance.changeAssignmentFlags({ ...flags, idAssignment: assignment.id }).subscribe({
      error: (error) => {
        // Resets only the mark that was toggled. `setMark` reads the current marks again, so a
        // change to the other one during the request is kept.
        this.setMark(assignment, mark, !isSet);
        showError(this.utility, error);
      },
    });
  }

  private async moreActions(assignment: Assignment, offered: MoreDecision[]) {
    const chosen = await this.dialogs.showActionSheet(this.rows.nameOf(assignment), offered);
    if (chosen) await this.decide(assignment, chosen.type, chosen.isReturnToOwner);
  }

  private async decide(
    assignment: Assignment,
    type: AssignmentDecisionType,
    isReturnToOwner = false,
  ) {
    // Callers must pass a type that is configured for this assignment, since the result is used
    // without a check.
    const config = decisionConfigOf(assignment, type)!;
    await this.decisions.decide(assignment, config, isReturnToOwner);
  }
}

/**
 * Assignments without flags count as unread and not flagged.
 */
function marksOf({ flags }: Assignment) {
  return flags ?? { read: false, flagged: false };
}
