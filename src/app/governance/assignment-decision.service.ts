import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import type { Assignment, AssignmentDecision } from '../core/api/governance/assignment';
import { logoutSignal } from '../core/events/logout-signal';
import { preload } from '../core/events/preload';
import { DialogService } from '../core/feedback/dialog.service';
import { tellFailure } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { outcomeOf } from '../core/http/outcome';
import { AppMessages } from '../core/vocabulary/app-messages';
import type { DecisionConfig } from '../core/vocabulary/assignment-decisions';
import { decisionTitle } from './decision-title';

const loadDialog = () =>
  import('./assignment-decision.modal').then((m) => m.AssignmentDecisionModal);

interface DecisionOptions {
  /** The assignment is given back to the owner of its campaign. */
  isReturnToOwner?: boolean;
  /** The answer goes for several assignments, of which this is the first. */
  isMultiple?: boolean;
}

/** Takes decisions on the assignments of the access-governance server. */
@Service()
export class AssignmentDecisionService {
  private readonly dialogs = inject(DialogService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly utility = inject(UtilityService);
  private readonly untilLogout = logoutSignal();

  constructor() {
    preload(loadDialog);
  }

  /** What goes with a decision; its evidence is uploaded already. Undefined when the person cancels or signs out. */
  async ask(
    assignment: Assignment,
    decisionConfig: DecisionConfig,
    { isReturnToOwner = false, isMultiple = false }: DecisionOptions = {},
  ) {
    const session = this.untilLogout();
    const answer = await this.dialogs.ask<{ decision: AssignmentDecision }>(
      decisionTitle(decisionConfig.decisionType, isReturnToOwner),
      loadDialog,
      { assignment, decisionConfig, isReturnToOwner, isMultiple },
      { cssClass: 'fit keeps-input' },
    );
    return session.aborted ? undefined : answer?.decision;
  }

  /**
   * Asks what goes with a decision on one assignment, sends it and tells how it went. Gives "done" at once, and
   * "refused" when the person has read why; undefined when nothing was sent, or it failed.
   */
  async decide(
    assignment: Assignment,
    decisionConfig: DecisionConfig,
    isReturnToOwner = false,
  ): Promise<'done' | 'refused' | undefined> {
    const decision = await this.ask(assignment, decisionConfig, { isReturnToOwner });
    if (!decision) return undefined;
    try {
      const outcome = outcomeOf(await firstValueFrom(this.governance.postDecision(decision)));
      if (outcome.kind === 'refused') {
        await this.utility.ask({ type: 'warning', message: outcome.text });
        return 'refused';
      }
      this.governance.settle([assignment]);
      void this.utility.displaySuccessAlert(AppMessages.SUCCESS_REQUEST_DECISION);
      return 'done';
    } catch (error) {
      tellFailure(this.utility, error);
      return undefined;
    }
  }
}
