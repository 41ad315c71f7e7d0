/*
 * Loads the OUs by request ID and shows both, or a single failed section if loading fails. The two
 * paragraphs stay empty as long as there is no value.
 */
import { Component, inject, input } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import { pageResource } from '../../core/http/page-resource';
import { FailedSectionComponent } from '../../shared/requests/sections/failed-section.component';

/** Shows a user's current organizational unit (OU) and the requested one. */
@Component({
  selector: 'app-approver-detail-move-ou',
  imports: [FailedSectionComponent],
  template: `
    <app-failed-section heading="Target OU" [failure]="info.failure()" />
    @if (!info.failure()) {
      <section class="block">
        <h2>Current OU</h2>
        <p>{{ info.value()?.currentOu }}</p>
      </section>
      <section class="block">
        <h2>Target OU</h2>
        <p>{{ info.value()?.targetOu }}</p>
      </section>
    }
  `,
})
export class MoveOuComponent {
  private readonly approverService = inject(ApproverService);

  readonly requestId = input.required<number>();

  protected readonly info = pageResource({
    params: this.requestId,
    load: (id) => this.approverService.getMoveRequestInfo(id),
    hidesErrorDialog: true,
  });
  /**
   * Public because `RequestedChangesComponent` reads it through its `#block` query to tell whether
   * a block is still loading. Must stay below `info`, because fields are initialized in order.
   */
  readonly isLoading = this.info.isLoading;
}
