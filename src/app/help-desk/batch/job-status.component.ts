import { Component, computed, input } from '@angular/core';
import { jobStatusLabel, type BatchJob } from './batch-job';

@Component({
  selector: 'app-job-status',
  template: `@if (status(); as status) {
    <span class="chip" [class]="status.color">{{ status.label }}</span>
  }`,
  styles: `
    /* With a large text size, the label needs two lines. */
    .chip {
      height: auto;
      min-height: 24px;
      text-align: center;
      white-space: normal;
    }
    .primary {
      --tone: var(--primary);
      /*
       * The primary color has too little contrast on a background that is a tint of the same color.
       */
      color: color-mix(in srgb, var(--primary) 80%, var(--ink));
    }
  `,
})
export class JobStatusComponent {
  readonly job = input.required<BatchJob>();
  protected readonly status = computed(() => jobStatusLabel(this.job()));
}
