import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { onBackButton } from '../../core/events/on-screen';

@Component({
  selector: 'app-edit-cache',
  imports: [IonContent, IonItem, IonList],
  template: `
    <ion-content>
      <div class="page-head"><h1>Cache</h1></div>
      <ion-list>
        <ion-item>Cache <span slot="end" class="muted">35.85kb</span></ion-item>
      </ion-list>
      <p><strong>Clear Cache</strong></p>
    </ion-content>
  `,
  styles: `
    p {
      margin-top: var(--space-4);
      text-align: center;
    }
  `,
})
export class EditCachePage {
  constructor() {
    onBackButton('/profile');
  }
}
