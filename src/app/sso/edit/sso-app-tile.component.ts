import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { SsoApp } from '../sso-app';
import { AppPictureDirective } from '../tile/app-picture.directive';
import { HelpIconKind, helpPopover } from '../tile/badges';
import { CheckMarkComponent } from '../tile/check-mark.component';

/**
 * Shows a selected application as it will look after "Done", including the badge of a setting that
 * is about to be turned on.
 */
@Component({
  selector: 'app-sso-app-tile',
  imports: [AppPictureDirective, CheckMarkComponent, IonIcon],
  template: `
    <div class="face">
      <img alt="" [appPicture]="ssoApp()" />
      @for (mark of marks(); track mark.enum) {
        <ion-icon
          role="img"
          [style.grid-area]="mark.cell"
          [class.over]="mark.cell === '2 / 2'"
          [attr.name]="mark.icon"
          [src]="mark.src"
          [attr.aria-label]="mark.message"
        />
      }
      <app-check-mark
        [name]="ssoApp().Name"
        [checked]="!!ssoApp().checked"
        (toggled)="checkedEvent.emit($event)"
      />
    </div>
    <span class="name">{{ ssoApp().Name }}</span>
  `,
  host: { class: 'app' },
})
export class SsoAppTileComponent {
  readonly ssoApp = input.required<SsoApp>();
  readonly onlyAutosign = input(false);
  readonly onlyLicense = input(false);
  readonly onlyHide = input(false);
  readonly checkedEvent = output<boolean>();

  protected readonly marks = computed(() => {
    const app = this.ssoApp();
    const isShown: Partial<Record<number, boolean>> = {
      [HelpIconKind.HIDE]: this.onlyHide() && !app.Hidden,
      [HelpIconKind.INFO]: !app.CredentialsPopulated,
      [HelpIconKind.AUTOLAUNCH]: this.onlyAutosign() && !app.AutoSignOnEnabled,
      [HelpIconKind.LICENSE]: this.onlyLicense() && !app.ShowCostEnabled,
    };
    return helpPopover.filter((badge) => isShown[badge.enum]);
  });
}
