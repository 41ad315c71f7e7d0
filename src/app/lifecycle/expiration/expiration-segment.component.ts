import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** Tabs for changing the expiration of one user or of many users. */
@Component({
  selector: 'app-expiration-segment',
  imports: [IonHeader, IonSegment, IonSegmentButton, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-segment #segment [value]="chosen()" (ionChange)="goToOther(segment)">
          <ion-segment-button value="single">Single</ion-segment-button>
          <ion-segment-button value="batch">Batch</ion-segment-button>
        </ion-segment>
      </ion-toolbar>
    </ion-header>
  `,
})
export class ExpirationSegmentComponent {
  private readonly router = inject(Router);

  readonly chosen = input.required<'single' | 'batch'>();

  protected async goToOther(segment: IonSegment) {
    await this.router.navigateByUrl(
      this.chosen() === 'single'
        ? '/lcm/batch-change-account-expiration'
        : '/lcm/account-expiration/userselection',
    );
    // Select this page's own tab again. Ionic keeps the page alive while the other page is open, so
    // the wrong tab would be selected when the user returns.
    segment.value = this.chosen();
  }
}
