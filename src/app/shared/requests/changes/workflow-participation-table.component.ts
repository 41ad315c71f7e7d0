/*
 * Loads the workflows that a request names for its target user and lists them in a table. The
 * request supplies the user, and a separate input supplies the workflow entries, whose IDs are
 * sent with the user's domain and ID. The table depends on the loaded rows, whereas the failure
 * message depends on the entries that were passed in, so a request without entries never shows a
 * failure.
 */
import { Component, computed, inject, input } from '@angular/core';
import { WpService } from '../../../core/api/users/wp.service';
import { pageResource } from '../../../core/http/page-resource';
import type { PersonId } from '../../../core/people/user.service';
import { FailedSectionComponent } from '../sections/failed-section.component';

/**
 * Section of a request or work item that lists the workflows from which a user will be removed.
 * Hidden if there are none.
 */
@Component({
  selector: 'app-workflow-participation-v2',
  imports: [FailedSectionComponent],
  template: `
    @if (requestWorkflows()?.length) {
      <app-failed-section heading="Workflows:" [failure]="workflows.failure()" />
    }
    @if (workflows.value()?.length) {
      <section class="block">
        <h2>Workflows:</h2>
        <div class="panel table" role="region" aria-label="Workflow users" tabindex="0">
          <table>
            <thead>
              <tr>
                <th scope="col">Workflow</th>
                <th scope="col">Description</th>
                <th scope="col">Type</th>
                <th scope="col">Resource</th>
                <th scope="col" class="number">Route order</th>
                <th scope="col" class="number">Number of approvers</th>
              </tr>
            </thead>
            <tbody>
              @for (workflow of workflows.value(); track $index) {
                <tr>
                  <th scope="row">{{ workflow.name }}</th>
                  <td>{{ workflow.description }}</td>
                  <td>{{ workflow.itemTypeText }}</td>
                  <td>{{ workflow.resourceName }}</td>
                  <td class="number">{{ workflow.routeOrder }}</td>
                  <td class="number">{{ workflow.numberOfApprovers }}</td>
                </tr>
              }
            </tbody>
          </table>
        </div>
      </section>
    }
  `,
  styleUrl: './block-table.scss',
})
export class WorkflowParticipationTableComponent {
  private readonly wp = inject(WpService);

  readonly request = input.required<{ targetUser?: PersonId }>();
  readonly requestWorkflows = input<{ workflowDetailID: number }[]>();

  /**
   * Narrows the request to its user. A new request object that holds the same `targetUser` object
   * doesn't change this value, so it doesn't cause new parameters.
   */
  private readonly target = computed(() => this.request().targetUser);
  protected readonly workflows = pageResource({
    params: () => {
      const [target, entries] = [this.target(), this.requestWorkflows()];
      // Undefined until both the user and the entries are present. Entries with the IDs 4 and 9
      // give the user's own fields plus `ids: [4, 9]`. An empty list still counts as present and
      // gives empty `ids`.
      return target && entries
        ? { ...target, ids: entries.map((each) => each.workflowDetailID) }
        : undefined;
    },
    load: ({ domain, userId, ids }) => this.wp.getListByWorkflowId(domain, userId, ids, false),
    hidesErrorDialog: true,
  });
  readonly isLoading = this.workflows.isLoading;
}
