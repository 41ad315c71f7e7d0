/*
 * Turns the steps of an approval route into rows for a foldable section. The steps and the folding
 * state together determine `shown`: expanded, it contains the whole route, and collapsed, only the
 * steps that are waiting. New steps reset the folding state, which the user can otherwise change
 * through the two-way binding.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { toLocalText } from '../../../core/formats/dates';
import type { RouteStep } from '../exports/request-tables';
import type { Fact } from './facts.component';
import { FoldingBlockComponent } from './folding-block.component';
import { RouteComponent } from './route.component';
import { ApproverAction } from './route-steps';

const { APPROVED, WAITING, NOT_REACHED } = ApproverAction;

/**
 * Section with the approvers of a request and their decisions. If collapsed, the section shows only
 * the approvers whose decision is pending.
 */
@Component({
  selector: 'app-workflow-route',
  imports: [FoldingBlockComponent, RouteComponent],
  template: `
    @if (workFlows().length) {
      <app-folding-block
        heading="Workflow:"
        [isFoldable]="isWorkflowExpandable()"
        [(isExpanded)]="isWorkflowExpanded"
      >
        @if (shown().length) {
          <ol [appRoute]="shown()"></ol>
        }
      </app-folding-block>
    }
  `,
})
export class WorkflowRouteComponent {
  readonly workFlows = input.required<readonly RouteStep[]>();
  /**
   * Whether the section is initially expanded. "approved" expands it only if all approvers have
   * approved.
   */
  readonly opens = input<'approved' | 'always' | 'never'>('approved');

  /**
   * If all steps are waiting, the collapsed section already shows the whole route, so folding
   * would change nothing.
   */
  protected readonly isWorkflowExpandable = computed(() => !this.isEvery(WAITING));
  /**
   * Writable, so that the user can fold the section, but recalculated when a new route arrives.
   * With "approved", the codes 0 and 0 start expanded, and 0 and 2 start collapsed.
   */
  protected readonly isWorkflowExpanded = linkedSignal({
    source: this.workFlows,
    computation: () =>
      this.opens() === 'always' || (this.opens() === 'approved' && this.isEvery(APPROVED)),
  });
  protected readonly shown = computed(() =>
    this.workFlows()
      .filter(({ approverAction }) => this.isWorkflowExpanded() || approverAction === WAITING)
      .map((step) => ({
        order: step.routeOrder,
        person: {
          domain: step.approverDomain ?? '',
          userId: step.approverUserId,
          displayName: step.approverDisplayName,
          email: step.approverEmail,
          title: step.approverTitle,
        },
        isApproved: step.approverAction === APPROVED,
        verdict: verdictOf(step),
      })),
  );

  private isEvery(action: string) {
    return this.workFlows().every(({ approverAction }) => approverAction === action);
  }
}

/**
 * Any other code counts as a decision. The code 1, for example, gets these details while
 * `isApproved` is false, so the row is marked "Not approved".
 */
function verdictOf(step: RouteStep): Fact[] | undefined {
  const { approverAction: action } = step;
  if (!action || action === WAITING || action === NOT_REACHED) return undefined;
  return [
    ['Date Received:', toLocalText(step.startDate)],
    ['Justification:', step.approverComment],
    ['Date Actioned:', toLocalText(step.actionDate)],
  ];
}
