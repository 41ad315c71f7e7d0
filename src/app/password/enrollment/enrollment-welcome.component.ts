import { Component, ElementRef, input, output, viewChild } from '@angular/core';
import type { MenuEntry } from '../../core/constants/menu-items';

/**
 * Explains to users who aren't enrolled why they should enroll. The "Continue" button in the page's
 * footer submits this form.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- its established name
  selector: 'enrollment-welcome-page',
  template: `
    <form #form class="card form" (submit)="continueEvent.emit(); $event.preventDefault()">
      <h2>You must first Enroll to use <strong class="success">Password Management</strong></h2>
      <p>
        You must also confirm your email address, so we can send you a notification anytime your
        account is accessed via Password Management.
      </p>
    </form>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class EnrollmentWelcomeComponent {
  readonly menuEntry = input<MenuEntry>();
  readonly continueEvent = output();
  readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');
}
