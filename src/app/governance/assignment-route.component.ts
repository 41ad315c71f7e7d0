import { Component, computed, input, linkedSignal } from '@angular/core';
import type { AssignmentRouteStep } from '../core/api/governance/assignment';
import { toLocalText } from '../core/formats/dates';
import { FoldingBlockComponent } from '../shared/requests/sections/folding-block.component';
import { RouteComponent, type ShownStep } from '../shared/requests/sections/route.component';

const APPROVED = 0;
/**
 * Values of `actionType` for steps without a decision: not reached yet, and awaiting the decision.
 */
const UNDECIDED_ACTIONS = [-1, 2];

/**
 * Lists the approvers of the original access request. The access that it granted is now under
 * review.
 */
@Component({
  selector: 'app-assignment-route',
  imports: [FoldingBlockComponent, RouteComponent],
  template: `
    @if (hasApprovers()) {
      <app-folding-block
        heading="Workflow:"
        [isFoldable]="workflows().length > 1"
        [(isExpanded)]="workflowExpanded"
      >
        <ol [appRoute]="displayedSteps()"></ol>
      </app-folding-block>
    }
  `,
})
export class AssignmentRouteComponent {
  readonly workflows = input.required<readonly AssignmentRouteStep[]>();

  protected readonly hasApprovers = computed(() => {
    const [first, second] = this.workflows();
    return !!first && (!!second || first.userName !== 'N/A');
  });
  protected readonly workflowExpanded = linkedSignal({
    source: this.workflows,
    computation: () => false,
  });
  /**
   * Approvers to display. In this section, expanding hides entries: of the approvers of step 1,
   * only the first one remains visible. When the section is collapsed, all approvers are visible.
   */
  protected readonly displayedSteps = computed(() =>
    this.workflows()
      .filter(({ routeOrder }, at) => at === 0 || routeOrder !== 1 || !this.workflowExpanded())
      .map(toDisplayedStep),
  );
}

function toDisplayedStep(step: AssignmentRouteStep): ShownStep {
  const { userDomain, userId, userName, userEmail, userTitle, actionType } = step;
  return {
    order: step.routeOrder,
    person: {
      domain: userDomain ?? '',
      userId: userId ?? '',
      displayName: userName || userId || userDomain || '',
      email: userEmail ?? '',
      title: userTitle ?? '',
    },
    isApproved: actionType === APPROVED,
    verdict: UNDECIDED_ACTIONS.includes(actionType)
      ? undefined
      : [
          ['Justification:', step.comment],
          ['Date Actioned:', toLocalText(step.actionDate)],
        ],
  };
}
