import { Component, inject, input, linkedSignal } from '@angular/core';
import { AuthService } from '../../../core/session/auth.service';

/**
 * Shows an icon that the main server provides. Screen readers ignore the icon, because a text next
 * to it has the same meaning. If the icon can't be loaded, its space stays empty.
 */
@Component({
  selector: 'app-server-icon',
  template: `
    @if (address(); as shown) {
      <img [src]="shown" alt="" (error)="address.set('')" />
    }
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 18px;
      height: 18px;
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
  `,
})
export class ServerIconComponent {
  private readonly auth = inject(AuthService);

  readonly file = input<string>();
  readonly folder = input('/Img/');

  protected readonly address = linkedSignal(() =>
    this.file() ? this.auth.baseUrl + this.folder() + this.file() : '',
  );
}
