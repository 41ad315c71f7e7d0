import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { onBackButton } from '../core/events/on-screen';
import { AnimationComponent } from '../core/feedback/animation.component';
import { UtilityService } from '../core/feedback/utility.service';
import { goToPreviousPage } from '../shared/forms/previous-page';

@Component({
  selector: 'app-no-internet',
  imports: [AnimationComponent, IonButton, IonContent],
  template: `
    <ion-content>
      <div class="state">
        <h1>We won't be able to help you at this moment. You have no internet connection.</h1>
        <app-animation name="no-internet" [loop]="true" />
        <ion-button expand="block" (click)="retry()">Retry</ion-button>
      </div>
    </ion-content>
  `,
  styles: `
    .state {
      padding-top: 10vh;
      color: var(--ink);
    }
    h1 {
      font-size: var(--text-l);
    }
    app-animation {
      height: 250px;
    }
    ion-button {
      width: 100%;
    }
  `,
})
export class NoInternetPage {
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  constructor() {
    onBackButton(() => goToPreviousPage(this.router, '/mainmenu'));
  }

  async retry() {
    if (!this.utility.internetConnected()) {
      return this.utility.displayGenericAlert({
        type: 'no-internet',
        message: 'The attempt to connect to the server failed. Check your connection.',
      });
    }
    const answer = await this.utility.ask({
      type: 'success',
      header: 'Congratulations!',
      message: 'Your connection is back again!',
    });
    if (answer) await this.router.navigateByUrl('/mainmenu');
  }
}
