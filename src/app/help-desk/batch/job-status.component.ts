import { Component, computed, input } from '@angular/core';
import { statusOf, type BatchJob } from './batch-job';

/** How far a job is, in a word. */
@Component({
  selector: 'app-job-status',
  template: `@if (status(); as status) {
    <span class="chip" [class]="status.color">{{ status.label }}</span>
  }`,
  styles: `
    .primary {
      --tone: var(--primary);
      /* On its own tint, the plain colour is too faint. */
      color: color-mix(in srgb, var(--primary) 80%, var(--ink));
    }
  `,
})
export class JobStatusComponent {
  readonly job = input.required<BatchJob>();
  protected readonly status = computed(() => statusOf(this.job()));
}
