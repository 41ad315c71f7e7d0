/*
 * Shows a fixed message in place of a module, and registers a back handler that returns to the
 * previous entry in the browser's history.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { onBack } from '../core/events/on-screen';

/** Stands where a module's pages will be. */
@Component({
  selector: 'app-not-available',
  imports: [IonContent],
  template: `
    <ion-content>
      <h1 class="unseen">Not available</h1>
      <div class="state"><p>This module isn't available.</p></div>
    </ion-content>
  `,
})
export class NotAvailablePage {
  constructor() {
    onBack(() => history.back());
  }
}
