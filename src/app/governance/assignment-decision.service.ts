import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import type { Assignment, AssignmentDecision } from '../core/api/governance/assignment';
import { logoutSignal } from '../core/events/logout-signal';
import { preload } from '../core/events/preload';
import { createActionContext } from '../core/events/action-context';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { parseOutcome } from '../core/http/outcome';
import { decisionNames, type DecisionConfig } from '../core/constants/assignment-decisions';
import { actionLabels } from '../shared/requests/deciding/action-labels';
import {
  acceptedAlert,
  createDecisionRefusedDialog,
} from '../shared/requests/deciding/decision-end';
import { DecisionForms } from '../shared/requests/deciding/decision-forms';
import {
  assignmentSubject,
  nameOfSubject,
  subjectOfMany,
  type DecisionSubject,
} from '../shared/requests/deciding/decision-subject';
import { createDifferenceFinder } from '../shared/requests/rows/assignment-people';
import { decisionTitle } from './decision-title';

const loadDialog = () =>
  import('./assignment-decision.modal').then((m) => m.AssignmentDecisionModal);

/**
 * Shows the dialog for decisions on assignments of the access-governance server. If the decision is
 * about a single assignment, the service also sends it.
 */
@Service()
export class AssignmentDecisionService {
  private readonly forms = inject(DecisionForms);
  private readonly governance = inject(AccessGovernanceService);
  private readonly showRefusal = createDecisionRefusedDialog();
  private readonly utility = inject(UtilityService);
  private readonly router = inject(Router);
  private readonly untilLogout = logoutSignal();

  constructor() {
    preload(loadDialog);
  }

  /**
   * Asks the user for the comment, evidence and other details of a decision on several assignments.
   * Returns the decision with its evidence already uploaded, or undefined if the user cancels or
   * signs out.
   */
  askForMany(assignments: readonly Assignment[], decisionConfig: DecisionConfig) {
    const subject = subjectOfMany(this.subjectsOf(assignments));
    return this.ask(subject, { assignment: assignments[0], decisionConfig, isMultiple: true });
  }

  /**
   * Returns a description of each assignment. No other assignment in the user's list has the same
   * description.
   */
  subjectsOf(assignments: readonly Assignment[]) {
    const differenceFinder = createDifferenceFinder(this.governance.assignments ?? assignments);
    return assignments.map((each) => assignmentSubject(each, differenceFinder(each)));
  }

  private async ask(
    subject: DecisionSubject,
    inputs: {
      assignment: Assignment;
      decisionConfig: DecisionConfig;
      /** Whether the decision returns the assignment to the campaign owner. */
      isReturnToOwner?: boolean;
      isMultiple?: boolean;
    },
  ) {
    const { decisionConfig, isReturnToOwner = false } = inputs;
    const logout = this.untilLogout();
    const heading = decisionTitle(decisionConfig.decisionType, isReturnToOwner);
    const answer = await this.forms.ask<{ decision: AssignmentDecision }>(
      heading,
      subject,
      loadDialog,
      inputs,
    );
    return logout.aborted ? undefined : answer?.decision;
  }

  /**
   * Asks the user for the details of a decision on one assignment, sends the decision and shows the
   * result. Returns "refused" if the server rejected the decision. Returns undefined if no decision
   * was sent or the request failed.
   */
  async decide(
    assignment: Assignment,
    decisionConfig: DecisionConfig,
    isReturnToOwner = false,
  ): Promise<'done' | 'refused' | undefined> {
    const [subject] = this.subjectsOf([assignment]);
    const context = createActionContext(this.router, nameOfSubject(subject));
    const decision = await this.ask(subject, { assignment, decisionConfig, isReturnToOwner });
    if (!decision) return undefined;
    try {
      const outcome = parseOutcome(await firstValueFrom(this.governance.postDecision(decision)));
      if (outcome.kind === 'refused') {
        await this.showRefusal(outcome.text, context);
        return 'refused';
      }
      this.forms.forget(subject);
      this.governance.removeFromLists([assignment], outcome.kind === 'filed');
      const label = isReturnToOwner
        ? actionLabels.reassigntoowner
        : decisionNames(decisionConfig.decisionType)!.shortName;
      void this.utility.displayGenericAlert(acceptedAlert(label, subject));
      return 'done';
    } catch (error) {
      showError(this.utility, error, '', context);
      return undefined;
    }
  }
}
