import { Component, computed, inject, Injector, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { showCodeLoadError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { HelpPopoverComponent } from '../../shared/people/card/help-popover.component';
import type { Direction } from '../../shared/people/card/tip-place';
import type { SsoApp } from '../sso-app';
import { AppPictureDirective } from './app-picture.directive';
import { HelpIconKind, helpPopover } from './badges';
import { LongPressDirective } from './long-press.directive';

export const loadBadgeExplanation = () => import('./icons-summary.component');

/**
 * Shows the picture, badges and name of an application. The size depends on the CSS variable
 * `--zoom` of a parent element.
 */
@Component({
  selector: 'app-icon-tile',
  imports: [
    AppPictureDirective,
    HelpPopoverComponent,
    IonIcon,
    IonSkeletonText,
    LongPressDirective,
  ],
  templateUrl: './icon-tile.component.html',
  // The host handles clicks, so that clicks on badges count too.
  host: { '(click)': 'tileClicked($event)', '(pointerdown)': 'beginPress()' },
})
export class IconTileComponent {
  private readonly injector = inject(Injector);

  readonly ssoApp = input<SsoApp>();
  readonly isEditMode = input(false);
  readonly isBordeless = input(false);
  readonly isTitleless = input(false);
  readonly popOverDirection = input<Direction>('top');
  readonly loadingMode = input(false);
  readonly closeApp = output<SsoApp>();
  readonly goToApp = output<SsoApp>();
  readonly goToEditApp = output<SsoApp>();
  readonly checked = output<SsoApp>();

  protected readonly kinds = HelpIconKind;
  protected readonly activeHelpIcons = computed(() => {
    const app = this.ssoApp();
    return app ? helpPopover.filter(({ isShown }) => isShown(app, this.isEditMode())) : [];
  });
  /**
   * Whether the current press has opened the explanation of the badges. Releasing the button or
   * finger then doesn't count as a click.
   */
  private isSummaryOpen = false;

  protected beginPress() {
    this.isSummaryOpen = false;
  }

  protected tileClicked(click: MouseEvent) {
    // Elements around the tile may have their own click handlers, which must not handle this click
    // too.
    click.stopPropagation();
    const app = this.ssoApp();
    if (!app || this.loadingMode() || (this.isSummaryOpen && click.detail > 0)) return;
    if (this.isEditMode()) this.checked.emit(app);
    // The second click of a double-click would open a second window.
    else if (click.detail < 2)
      (app.CredentialsPopulated ? this.goToApp : this.goToEditApp).emit(app);
  }

  protected closeOpenedApp(click: MouseEvent, app: SsoApp) {
    click.stopPropagation();
    click.preventDefault();
    this.closeApp.emit(app);
  }

  protected async showPopover(app: SsoApp, tileElement: Element) {
    const badges = this.activeHelpIcons();
    if (!badges.length) return;
    this.isSummaryOpen = true;
    const code = await loadBadgeExplanation().catch((error: unknown) =>
      showCodeLoadError(this.injector.get(UtilityService), error),
    );
    if (code) await this.injector.get(code.IconsSummary).show(badges, app.Name, tileElement);
  }
}
