/*
 * Offers two text buttons to users who can't sign in and only reports which one they chose,
 * leaving the reaction to the step around it.
 */
import { Component, output } from '@angular/core';

@Component({
  selector: 'app-locked-out-links',
  template: `
    <button type="button" (click)="chosen.emit('forgot')">Forgot Password</button>
    <button type="button" (click)="chosen.emit('unlock')">Unlock Account</button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-3);
      justify-content: space-between;
    }
    button {
      min-height: 32px;
      background: none;
      color: var(--primary);
      text-decoration: underline;
    }
  `,
})
export class LockedOutLinksComponent {
  /**
   * These values are also the `pmType` values that `goToPasswordCaptcha` accepts in the password
   * steps, so change them together.
   */
  readonly chosen = output<'forgot' | 'unlock'>();
}
