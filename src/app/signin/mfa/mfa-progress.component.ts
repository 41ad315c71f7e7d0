/*
 * Shows the `progress` text that other MFA code stores in the shared MfaService. An empty string
 * leaves the host without content, so `:host:empty` hides it and no blank margin remains on the
 * page.
 */
import { Component, inject } from '@angular/core';
import { MfaService } from './mfa.service';

/** Reports that the previous method is complete, and that another one follows. */
@Component({
  selector: 'app-mfa-progress',
  template: `{{ mfa.progress() }}`,
  styles: `
    :host {
      display: block;
      margin: 0 var(--space-4);
      font-size: var(--text-s);
      font-weight: 500;
    }
    :host:empty {
      display: none;
    }
    @container (min-width: 680px) {
      :host {
        margin: var(--space-2) 0 0;
      }
    }
  `,
  host: { class: 'success', role: 'status' },
})
export class MfaProgressComponent {
  protected readonly mfa = inject(MfaService);
}
