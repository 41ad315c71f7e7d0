import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { onBack } from '../core/events/on-screen';

/** Stands where a module's pages will be. */
@Component({
  selector: 'app-not-available',
  imports: [IonContent],
  template: `<ion-content
    ><div class="state">
      <h1 class="unseen">Not available</h1>
      <p>This module isn't available.</p>
    </div></ion-content
  >`,
})
export class NotAvailablePage {
  constructor() {
    onBack(() => history.back());
  }
}
