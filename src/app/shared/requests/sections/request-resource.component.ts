import { Component, computed, inject, input } from '@angular/core';
import { ApproverService } from '../../../core/api/approver/approver.service';
import { pageResource } from '../../../core/http/page-resource';
import { FactsComponent, hasValue, type Fact } from './facts.component';
import { FailedSectionComponent } from './failed-section.component';

/** Section with the resource to which a requested privilege belongs. */
@Component({
  selector: 'app-request-resource',
  imports: [FactsComponent, FailedSectionComponent],
  template: `
    <app-failed-section heading="Privilege:" [failure]="resource.failure()" />
    @if (facts().length) {
      <section class="block">
        <h2>Privilege:</h2>
        <dl [appFacts]="facts()"></dl>
      </section>
    }
  `,
})
export class RequestResourceComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number; routableItemId?: number }>();

  protected readonly resource = pageResource({
    params: this.request,
    load: ({ id, routableItemId = 0 }) =>
      this.approverService.getPrivilegeResourceData(id, routableItemId),
    hidesErrorDialog: true,
  });
  readonly isLoading = this.resource.isLoading;
  /** The names of the resource, which the page also exports. Undefined until they have loaded. */
  readonly value = this.resource.value;
  protected readonly facts = computed(() => {
    const { topLevelResource, resourceName } = this.value() ?? {};
    const facts: Fact[] = [
      ['Top Level Resource:', topLevelResource],
      ['Resource Name:', resourceName],
    ];
    return facts.filter(hasValue);
  });
}
