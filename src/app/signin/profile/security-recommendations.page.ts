import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { addIcons } from 'ionicons';
import { ellipse } from 'ionicons/icons';
import { tap } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import { onBackButton } from '../../core/events/on-screen';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { isObject } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';

/** Lists the factors that make the user's access risky. */
@Component({
  selector: 'app-security-recommendations',
  imports: [IonContent, IonIcon, IonItem, IonLabel, IonList, LoadFailedComponent],
  template: `
    <ion-content>
      <div class="page-head"><h1>Security Recommendations</h1></div>
      @if (profile.failure()) {
        <app-load-failed [text]="profile.failure()" (retry)="profile.reload()" />
      }
      @if (riskData()?.riskScoreRows; as rows) {
        @if (rows.length) {
          <!-- The list can be focused so that users can scroll it with the keyboard. -->
          <ion-list tabindex="0" aria-label="Risk factors">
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
  styles: `
    strong {
      color: var(--ink);
    }
  `,
})
export class SecurityRecommendationsPage {
  private readonly auth = inject(AuthService);
  private readonly approver = inject(ApproverService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  protected readonly profile = pageResource({
    load: () => {
      const { domain, userId } = this.auth.account;
      return this.approver
        .getRiskFactors(domain, userId)
        .pipe(
          tap(
            (reply) => isObject(reply) && reply.responseCode !== 0 && void this.showNotAuthorized(),
          ),
        );
    },
    hidesErrorDialog: true,
  });
  protected readonly riskData = computed(() => {
    const reply = this.profile.value();
    return reply?.responseCode === 0 ? reply : undefined;
  });

  constructor() {
    addIcons({ ellipse });
    onBackButton(() => this.backPage());
  }

  private async showNotAuthorized() {
    const message = 'You are not authorized to view security recommendations (risk settings).';
    if (await this.utility.ask({ type: 'error', message })) this.backPage();
  }

  protected colorOf(weight: string) {
    const number = this.getRiskWeightNumber(weight);
    return number > 50 ? 'danger' : number > 25 ? 'warning' : 'success';
  }

  /** Converts a text such as "62%" to a number. */
  private getRiskWeightNumber(weight: string) {
    return Number.parseFloat(weight);
  }

  private backPage() {
    void this.router.navigateByUrl('/profile');
  }
}
