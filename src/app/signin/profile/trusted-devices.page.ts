import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { onBack } from '../../core/events/on-screen';
import { ThisDeviceComponent } from './this-device.component';

/** The devices that the person signs in on. There is only ever this one, so none can be added or removed. */
@Component({
  selector: 'app-trusted-devices',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    ThisDeviceComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-button [disabled]="true">Add</ion-button></ion-buttons>
        <ion-title>Trusted Devices</ion-title>
        <ion-buttons slot="end"><ion-button [disabled]="true">Remove</ion-button></ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content><app-this-device /></ion-content>
  `,
})
export class TrusteddevicesPage {
  constructor() {
    const router = inject(Router);
    onBack(() => void router.navigateByUrl('/profile'));
  }
}
