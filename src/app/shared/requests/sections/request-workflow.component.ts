import { Component, computed, effect, inject, input, linkedSignal, output } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { toLocalText } from '../../../core/formats/dates';
import { loaded } from '../../../core/http/loaded';
import type { RouteStep } from '../request-tables';
import type { Fact } from './facts.component';
import { FoldingBlockComponent } from './folding-block.component';
import { RouteComponent } from './route.component';
import { ApproverAction, routeSteps } from './route-steps';

const { APPROVED, WAITING, NOT_REACHED } = ApproverAction;

/** Whom a request passes, and what they said. Folded, it shows only those for whom it waits. */
@Component({
  selector: 'app-request-workflow',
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
export class RequestWorkflowComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  /** Whether a route on which everybody has agreed is unfolded from the start. */
  readonly opensWhenApproved = input(true);
  /** For the page's export. */
  readonly workFlowsChange = output<RouteStep[]>();

  private readonly route = loaded({
    params: () => this.request().id,
    load: (id) =>
      this.approverService
        .getWorkflowRoutesByRequestId(id)
        .pipe(map(({ workflowItems }) => routeSteps(workflowItems))),
    isQuiet: true,
  });
  protected readonly workFlows = computed(() => this.route.value() ?? []);
  protected readonly isWorkflowExpandable = computed(() => !this.isEvery(WAITING));
  protected readonly isWorkflowExpanded = linkedSignal(
    () => this.isEvery(APPROVED) && this.opensWhenApproved(),
  );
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

  constructor() {
    effect(() => this.workFlowsChange.emit(this.workFlows()));
  }

  private isEvery(action: string) {
    return this.workFlows().every(({ approverAction }) => approverAction === action);
  }
}

function verdictOf(step: RouteStep): Fact[] | undefined {
  if (step.approverAction === WAITING || step.approverAction === NOT_REACHED) return undefined;
  return [
    ['Date Received:', toLocalText(step.startDate)],
    ['Justification:', step.approverComment],
    ['Date Actioned:', toLocalText(step.actionDate)],
  ];
}
