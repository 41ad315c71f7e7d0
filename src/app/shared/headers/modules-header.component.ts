import { Component, computed, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { LazyIcon } from '../../core/ui/lazy-icon.component';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { PhoneShell } from '../../core/device/phone-shell';
import { EventService } from '../../core/events/event.service';
import {
  arrowBackOutline,
  closeOutline,
  home,
  menuOutline,
  notifications,
} from '../../core/ui/first-icons';
import { LayoutService, type MenuState } from '../../core/ui/layout.service';
import { cloud } from '../../core/providers';
import { AuthService } from '../../core/session/auth.service';
import { MenuIconComponent } from '../menu-icon.component';
import { DeploymentSwitchComponent } from './deployment-switch.component';
import { ModuleHeaders } from './module-headers';

const nextState: Record<MenuState, MenuState> = {
  full: 'quarter',
  quarter: 'collapsed',
  collapsed: 'full',
};

/**
 * Header bar of the current module, displayed above all pages. Dialogs have their own header bar.
 */
@Component({
  selector: 'app-modules-header',
  imports: [
    DeploymentSwitchComponent,
    IonButton,
    IonButtons,
    IonHeader,
    LazyIcon,
    IonTitle,
    IonToolbar,
    MenuIconComponent,
  ],
  templateUrl: './modules-header.component.html',
  styles: `
    :host {
      display: contents;
    }
    .auth {
      --background: var(--canvas);
      --color: var(--emblem);
    }
    .mirrored {
      scale: -1 1;
    }
  `,
})
export class ModulesHeaderComponent {
  private readonly events = inject(EventService);
  private readonly router = inject(Router);
  protected readonly auth = inject(AuthService);
  protected readonly layout = inject(LayoutService);
  protected readonly isMobile = inject(PhoneShell).isPhone;
  /** Whether the company uses the cloud service that stores the notifications. */
  protected readonly hasCloud = !!cloud;

  /** Key of the module in `ModuleHeaders`. If empty, there is no header bar. */
  readonly headerImg = input<string>('');
  readonly isModal = input(false);
  readonly backIcon = input('arrow-back-outline');
  readonly showHome = input(false);
  /**
   * Emits when the user taps the back button of a dialog. The back button of a page doesn't emit
   * this, but calls `EventService.backPage`.
   */
  readonly backEvent = output();

  protected readonly look = computed(
    () => ModuleHeaders[this.headerImg()] ?? ModuleHeaders['general'],
  );
  protected readonly hasMenuButton = computed(
    () =>
      !!this.auth.loggedUser() &&
      !this.isModal() &&
      this.headerImg() !== 'auth' &&
      (this.headerImg() === 'mainmenu' || this.layout.isWide()),
  );
  protected readonly hasSwitch = computed(
    () => !!this.auth.loggedUser() && !this.isMobile && this.layout.windowWidth() > 792,
  );

  constructor() {
    addIcons({ arrowBackOutline, closeOutline, home, menuOutline, notifications });
  }

  toggleSideMenu() {
    this.layout.toggleMenu(nextState[this.layout.menuState()]);
  }

  backFunc() {
    if (this.isModal()) this.backEvent.emit();
    else this.events.backPage();
  }

  goToMainMenu() {
    void this.router.navigateByUrl('/mainmenu');
  }

  goToNotificationPage() {
    void this.router.navigateByUrl('/notification-tray');
  }
}
