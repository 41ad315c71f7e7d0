/*
 * Renders a fixed page: a heading, the card in which `ThisDeviceComponent` shows the current
 * device, and a footer whose two buttons stay disabled. The page holds no state and requests
 * nothing itself, so its only work is the setup in the constructor.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { addOutline, removeOutline } from 'ionicons/icons';
import { onBackButton } from '../../core/events/on-screen';
import { ThisDeviceComponent } from './this-device.component';

/**
 * Lists the devices on which the user signs in. The list contains only the current device, so users
 * can't add or remove any.
 */
@Component({
  selector: 'app-trusted-devices',
  imports: [IonContent, IonFooter, IonIcon, IonToolbar, ThisDeviceComponent],
  template: `
    <ion-content>
      <div class="page-head"><h1>Trusted Devices</h1></div>
      <app-this-device />
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <div class="tabs">
          <button disabled><ion-icon name="add-outline" aria-hidden="true" />Add</button>
          <button disabled><ion-icon name="remove-outline" aria-hidden="true" />Remove</button>
        </div>
      </ion-toolbar>
    </ion-footer>
  `,
})
export class TrusteddevicesPage {
  constructor() {
    // `addIcons` turns the key `addOutline` into the name `add-outline` that the template uses, so
    // renaming an import here would leave its button without an icon.
    addIcons({ addOutline, removeOutline });
    onBackButton('/profile');
  }
}
