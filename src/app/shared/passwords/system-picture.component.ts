import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import type { SystemAccount } from '../../core/api/pm/password-records';
import { AuthService } from '../../core/session/auth.service';

const own: Partial<Record<string, string>> = {
  'Oracle OID': 'conn_M_oracle11i.jpg',
  'Google Apps': 'conn_M_google-apps.jpg',
};

/**
 * Shows a system's picture. If the picture can't be loaded, for example because the user isn't
 * signed in, shows the first letter of the system's name.
 */
@Component({
  selector: 'app-system-picture',
  template: `
    @if (shown()) {
      <img [src]="shown()" alt="" (error)="shown.set('')" />
    } @else {
      {{ initial() }}
    }
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      width: 25px;
      height: 25px;
      overflow: hidden;
      border-radius: 6px;
      background: var(--fill);
      font-size: 0.75rem;
      font-weight: 600;
    }
    img {
      width: 100%;
      height: 100%;
      /* The pictures are designed for a light background. */
      background: #fff;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class SystemPictureComponent {
  private readonly auth = inject(AuthService);
  readonly system = input.required<Pick<SystemAccount, 'connectorName' | 'iconImagePath'>>();

  private readonly address = computed(() => {
    const { connectorName, iconImagePath } = this.system();
    const file = own[connectorName];
    if (file) return `assets/images/svg/password-management/${file}`;
    if (!iconImagePath || iconImagePath.includes('http')) return iconImagePath;
    return this.auth.baseUrl && this.auth.baseUrl + iconImagePath;
  });
  protected readonly initial = computed(() => this.system().connectorName?.charAt(0));
  protected readonly shown = linkedSignal(() => this.address());
}
