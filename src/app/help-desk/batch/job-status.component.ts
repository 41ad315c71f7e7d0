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
      color: var(--tone);
    }
  `,
})
export class JobStatusComponent {
  readonly job = input.required<BatchJob>();
  protected readonly status = computed(() => statusOf(this.job()));
}
