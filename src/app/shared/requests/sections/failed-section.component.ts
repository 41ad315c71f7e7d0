import { Component, input } from '@angular/core';

/**
 * Takes the place of a section whose data couldn't be loaded, so that the user doesn't mistake the
 * section for an empty one. Hidden if there is no error.
 */
@Component({
  selector: 'app-failed-section',
  template: `
    @if (failure()) {
      <section class="block">
        <h2>{{ heading() }}</h2>
        <p class="error" role="alert">{{ failure() }}</p>
      </section>
    }
  `,
})
export class FailedSectionComponent {
  readonly heading = input.required<string>();
  /** Error message. */
  readonly failure = input.required<string>();
}
