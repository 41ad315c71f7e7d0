/*
 * Loads the campaign with the ID from the URL, runs it through `withoutNullValues` and passes it
 * to the summary component together with its campaign template. A loaded campaign takes precedence
 * on the page, and the failure text with its retry option appears only if there is none. Until
 * either exists, the content stays empty.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { catchError, map } from 'rxjs';
import { onBackButton } from '../core/events/on-screen';
import { pageResource } from '../core/http/page-resource';
import { refuseWithServerText } from '../core/http/outcome';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { LoadFailedComponent } from '../shared/list/load-failed.component';
import { CAMPAIGN_DASHBOARD } from './campaign';
import { CampaignSummaryComponent } from './campaign-summary.component';
import { CampaignService } from './campaign.service';
import { withoutNullValues } from './readable-campaign';

@Component({
  selector: 'app-campaign-detail',
  imports: [CampaignSummaryComponent, IonContent, IonHeader, IonToolbar, LoadFailedComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        <div class="title-bar">
          <hgroup><h1>Campaign Detail</h1></hgroup>
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @if (campaign.value(); as campaign) {
        <app-campaign-summary
          tabindex="0"
          role="region"
          aria-label="Campaign"
          [campaign]="campaign"
          [campaignTemplate]="campaign.campaignTemplate"
        />
      } @else if (campaign.failure()) {
        <app-load-failed [text]="campaign.failure()" (retry)="campaign.reload()" />
      }
    </ion-content>
  `,
})
export class CampaignDetailPage {
  private readonly campaignService = inject(CampaignService);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;

  protected readonly campaign = pageResource({
    // `catchError` comes before `map`, so it handles only failures of the request. An error thrown
    // by `withoutNullValues` reaches `pageResource` without passing through
    // `refuseWithServerText`.
    load: () =>
      this.campaignService
        .getCampaign(this.id)
        .pipe(catchError(refuseWithServerText), map(withoutNullValues)),
  });

  constructor() {
    // `inject` works only while the page is being created, so the router is fetched here and the
    // back handler keeps a reference to it.
    const router = inject(Router);
    onBackButton(() => goToPreviousPage(router, CAMPAIGN_DASHBOARD));
  }
}
