import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { ellipse } from 'ionicons/icons';
import { map, Subscription } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { RiskProfile } from '../../core/api/approver/request-details';
import { onBack, whileOnScreen } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { neededReply } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';

/** What makes the person's access risky. */
@Component({
  selector: 'app-security-recommendations',
  imports: [IonContent, IonIcon, IonItem, IonLabel, IonList, LoadFailedComponent],
  template: `
    <ion-content>
      <h2 class="section">Security Recommendations</h2>
      @if (isFailed()) {
        <app-load-failed (again)="load()" />
      }
      @if (riskData()?.riskScoreRows; as rows) {
        @if (rows.length) {
          <ion-list>
            @for (row of rows; track $index) {
              <ion-item>
                <ion-icon
                  slot="start"
                  name="ellipse"
                  aria-hidden="true"
                  [style.color]="'var(--' + colorOf(row.risk_Weight) + ')'"
                />
                <ion-label>
                  <h3>{{ row.name }}</h3>
                  <p>
                    Risk potential:
                    <strong>{{ row.risk_Potential }} ({{ row.risk_Weight }})</strong>
                  </p>
                </ion-label>
              </ion-item>
            }
          </ion-list>
        }
      }
    </ion-content>
  `,
})
export class SecurityRecommendationsPage {
  private readonly auth = inject(AuthService);
  private readonly approver = inject(ApproverService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  protected readonly riskData = signal<RiskProfile | undefined>(undefined);
  protected readonly isFailed = signal(false);
  private loading = Subscription.EMPTY;

  constructor() {
    addIcons({ ellipse });
    onBack(() => this.backPage());
    whileOnScreen(() => {
      this.load();
      return new Subscription(() => this.loading.unsubscribe());
    });
  }

  protected load() {
    this.riskData.set(undefined);
    this.isFailed.set(false);
    const user = this.auth.getDecodedUserData();
    this.loading = this.approver
      .getRiskFactors(user?.UserPrimaryDomain ?? '', user?.UserId ?? '')
      .pipe(map(neededReply))
      .subscribe({
        next: (profile) => this.show(profile),
        error: () => this.isFailed.set(true),
      });
  }

  private show(profile: RiskProfile) {
    if (profile.responseCode === 0) return this.riskData.set(profile);
    void this.utility.displayGenericAlert({
      type: 'error',
      message: 'You are not authorized to view security recommendations (risk settings).',
      buttons: [{ text: 'OK', handler: () => this.backPage() }],
    });
  }

  protected colorOf(weight: string) {
    const number = this.getRiskWeightNumber(weight);
    return number > 50 ? 'danger' : number > 25 ? 'warning' : 'success';
  }

  /** Of "62%". */
  private getRiskWeightNumber(weight: string) {
    return Number.parseFloat(weight);
  }

  private backPage() {
    void this.router.navigateByUrl('/profile');
  }
}
