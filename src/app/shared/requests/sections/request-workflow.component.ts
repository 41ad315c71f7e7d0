import { Component, computed, effect, inject, input, linkedSignal, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircle } from 'ionicons/icons';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { toLocalText } from '../../../core/formats/dates';
import { loaded } from '../../../core/http/loaded';
import type { RouteStep } from '../request-tables';
import { FactsComponent, type Fact } from './facts.component';
import { FoldingBlockComponent } from './folding-block.component';
import { RoutePersonComponent } from './route-person.component';
import { ApproverAction, routeSteps } from './route-steps';

const { APPROVED, WAITING, NOT_REACHED } = ApproverAction;

/** Whom a request passes, and what they said. Folded, it shows only those for whom it waits. */
@Component({
  selector: 'app-request-workflow',
  imports: [FactsComponent, FoldingBlockComponent, IonIcon, RoutePersonComponent],
  template: `
    @if (workFlows().length) {
      <app-folding-block
        heading="Workflow:"
        [isFoldable]="isWorkflowExpandable()"
        [(isExpanded)]="isWorkflowExpanded"
      >
        @if (shown().length) {
          <ol class="route">
            @for (step of shown(); track $index) {
              <li>
                <app-route-person [order]="step.order" [person]="step.person" />
                @if (step.verdict; as verdict) {
                  <div class="verdict">
                    <ion-icon
                      role="img"
                      [class]="step.isApproved ? 'success' : 'danger'"
                      [name]="step.isApproved ? 'checkmark-circle' : 'close-circle'"
                      [attr.aria-label]="step.isApproved ? 'Approved' : 'Not approved'"
                    />
                    <dl [appFacts]="verdict"></dl>
                  </div>
                }
              </li>
            }
          </ol>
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
    addIcons({ checkmarkCircle, closeCircle });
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
