import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { LazyIcon } from '../core/ui/lazy-icon.component';
import { LayoutService } from '../core/ui/layout.service';
import { AuthService } from '../core/session/auth.service';
import { SharedDataService } from '../core/cache/shared-data.service';

/** Signs the user out when the page opens, and confirms the logout. */
@Component({
  selector: 'app-sign-out',
  imports: [IonButton, IonContent, LazyIcon],
  template: `
    <ion-content>
      <div class="state">
        <ion-icon src="assets/images/svg/logos/passgate-logo.svg" aria-hidden="true" />
        <div>
          <h1>Thank you for visiting</h1>
          <p>You have successfully logged out</p>
          <p>Please log back in to continue using the Quillon Mobile app</p>
        </div>
        <ion-button (click)="goToLogin()">Login</ion-button>
      </div>
    </ion-content>
  `,
  styles: `
    h1 {
      margin-bottom: var(--space-3);
      color: var(--ink);
    }
    .state > ion-icon {
      color: var(--primary);
    }
  `,
})
export class LogoutPage {
  private readonly auth = inject(AuthService);
  private readonly data = inject(SharedDataService);
  private readonly layout = inject(LayoutService);
  private readonly pages = inject(NavController);

  ionViewDidEnter() {
    this.data.clearUserData();
    this.layout.toggleMenu('collapsed');
    void this.auth.doLogoutUser();
    // Mark this page as used in the browser history. If the user signs in again and goes back to
    // it, `LogoutGuard` then doesn't sign them out a second time.
    history.replaceState({ ...(history.state as object), isSpent: true }, '');
  }

  protected goToLogin() {
    void this.pages.navigateRoot('/login', { replaceUrl: true });
  }
}
