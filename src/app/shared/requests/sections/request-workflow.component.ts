import { Component, computed, effect, inject, input, output } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { pageResource } from '../../../core/http/page-resource';
import type { RouteStep } from '../exports/request-tables';
import { routeSteps } from './route-steps';
import { WorkflowRouteComponent } from './workflow-route.component';

/** The route of a request of the inbox. */
@Component({
  selector: 'app-request-workflow',
  imports: [WorkflowRouteComponent],
  template: `
    <app-workflow-route
      [workFlows]="workFlows()"
      [opens]="opensWhenApproved() ? 'approved' : 'never'"
    />
  `,
})
export class RequestWorkflowComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  /** Whether a route on which everybody has agreed is unfolded from the start. */
  readonly opensWhenApproved = input(true);
  /** For the page's export. Undefined until it is here. */
  readonly workFlowsChange = output<RouteStep[] | undefined>();

  private readonly route = pageResource({
    params: () => this.request().id,
    load: (id) =>
      this.approverService
        .getWorkflowRoutesByRequestId(id)
        .pipe(map(({ workflowItems }) => routeSteps(workflowItems))),
    hidesErrorDialog: true,
  });
  /** False once the route has loaded or failed. */
  readonly isLoading = this.route.isLoading;
  protected readonly workFlows = computed(() => this.route.value() ?? []);

  constructor() {
    effect(() => this.workFlowsChange.emit(this.route.value()));
  }
}
