import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';

@Component({
  selector: 'app-news-modal',
  imports: [IonContent, ModulesHeaderComponent],
  template: `
    <app-modules-header
      headerImg="general"
      backIcon="close-outline"
      [isModal]="true"
      (backEvent)="dialog.dismiss()"
    />
    <ion-content>
      <div class="page-head">
        <div>
          <h1>What's New</h1>
          <p class="soft">
            We have made enhancements throughout the App. Stay on top of the latest improvements to
            Quillon Passgate.
          </p>
        </div>
      </div>
    </ion-content>
  `,
})
export class NewsModalComponent {
  protected readonly dialog = inject(IonModalToken);
}
