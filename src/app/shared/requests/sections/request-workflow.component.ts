import { Component, computed, effect, inject, input, output } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { pageResource } from '../../../core/http/page-resource';
import type { RouteStep } from '../exports/request-tables';
import { FailedSectionComponent } from './failed-section.component';
import { routeSteps } from './route-steps';
import { WorkflowRouteComponent } from './workflow-route.component';

/** Section with the approval route of a request in the inbox. */
@Component({
  selector: 'app-request-workflow',
  imports: [FailedSectionComponent, WorkflowRouteComponent],
  template: `
    <app-failed-section heading="Workflow:" [failure]="route.failure()" />
    <app-workflow-route
      [workFlows]="workFlows()"
      [opens]="opensWhenApproved() ? 'approved' : 'never'"
    />
  `,
})
export class RequestWorkflowComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  /** Whether the section is initially expanded if all approvers have approved. */
  readonly opensWhenApproved = input(true);
  /**
   * Emits the approval route, so that the page can include it in an export. Undefined until the
   * route has loaded.
   */
  readonly workFlowsChange = output<RouteStep[] | undefined>();

  protected readonly route = pageResource({
    params: () => this.request().id,
    load: (id) =>
      this.approverService
        .getWorkflowRoutesByRequestId(id)
        .pipe(map(({ workflowItems }) => routeSteps(workflowItems))),
    hidesErrorDialog: true,
  });
  readonly isLoading = this.route.isLoading;
  protected readonly workFlows = computed(() => this.route.value() ?? []);

  constructor() {
    effect(() => this.workFlowsChange.emit(this.route.value()));
  }
}
