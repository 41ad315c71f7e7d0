import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { onBackButton } from '../../core/events/on-screen';
import { ThisDeviceComponent } from './this-device.component';

/** Shows the current session and lets the user end it. */
@Component({
  selector: 'app-recent-activity',
  imports: [IonButton, IonContent, ThisDeviceComponent],
  template: `
    <ion-content>
      <div class="page-head"><h1>Recent Activity</h1></div>
      <app-this-device>
        <ion-button slot="end" fill="clear" (click)="signOut()">Sign Out</ion-button>
      </app-this-device>
    </ion-content>
  `,
})
export class RecentActivityPage {
  private readonly router = inject(Router);

  constructor() {
    onBackButton('/profile');
  }

  protected signOut() {
    void this.router.navigateByUrl('/logout');
  }
}
