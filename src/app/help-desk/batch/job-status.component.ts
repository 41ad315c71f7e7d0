import { Component, computed, input } from '@angular/core';
import { jobStatusLabel, type BatchJob } from './batch-job';

/** How far a job is, in a word. */
@Component({
  selector: 'app-job-status',
  template: `@if (status(); as status) {
    <span class="chip" [class]="status.color">{{ status.label }}</span>
  }`,
  styles: `
    /* With large letters it takes two lines. */
    .chip {
      height: auto;
      min-height: 24px;
      text-align: center;
      white-space: normal;
    }
    .primary {
      --tone: var(--primary);
      /* On its own tint, the plain colour is too faint. */
      color: color-mix(in srgb, var(--primary) 80%, var(--ink));
    }
  `,
})
export class JobStatusComponent {
  readonly job = input.required<BatchJob>();
  protected readonly status = computed(() => jobStatusLabel(this.job()));
}
