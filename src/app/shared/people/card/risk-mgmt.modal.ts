/*
 * Loads the risk factors of one user and shows them in a dialog, below a dial with the score that
 * the opener passed in. The `request` input determines the person, the person determines what is
 * loaded, and the reply supplies either a failure text or the rows of factors. The score on the
 * dial comes from the request, not from the reply. A failed request offers a retry, whereas a
 * reply with a response code other than 0 shows only a message.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { RiskService } from '../../../core/api/users/risk.service';
import { pageResource } from '../../../core/http/page-resource';
import type { PersonId } from '../../../core/people/user.service';
import { UserSummaryAuthType } from '../../../core/constants/user-summary-auth-type';
import { ModulesHeaderComponent } from '../../headers/modules-header.component';
import { LoadFailedComponent } from '../../list/load-failed.component';
import { AddressComponent } from '../address.component';
import { accountOf } from '../person-name';
import { RiskGaugeComponent } from './risk-gauge.component';

/**
 * Which name is read depends on `isNewAg`: `name` if it's true, otherwise `displayName`.
 */
interface RiskyPerson extends PersonId {
  displayName?: string;
  name?: string;
  email?: string;
}

/** Shows a user's risk score and the factors that it consists of. */
@Component({
  selector: 'app-risk-mgmt',
  imports: [
    AddressComponent,
    IonContent,
    IonSkeletonText,
    LoadFailedComponent,
    ModulesHeaderComponent,
    RiskGaugeComponent,
  ],
  template: `
    <app-modules-header headerImg="approver" [isModal]="true" (backEvent)="dialog.dismiss()" />
    <ion-content>
      @if (profile.isLoading()) {
        <div class="card" aria-busy="true">
          <ion-skeleton-text style="width: 9rem" [animated]="true" />
          <ion-skeleton-text style="width: 12rem" [animated]="true" />
          <ion-skeleton-text class="dial" [animated]="true" />
        </div>
      } @else if (profile.failure()) {
        <app-load-failed [text]="failure()" (retry)="profile.reload()" />
      } @else if (failure()) {
        <p class="state danger" role="alert">{{ failure() }}</p>
      } @else {
        <!-- Focusable, so that the user can scroll it with the keyboard. -->
        <div class="card" role="region" aria-label="Risk profile" tabindex="0">
          <h1>{{ name() }}</h1>
          <p class="muted"><app-address [address]="person()?.email" /></p>
          <app-risk-gauge [value]="request().riskScore ?? 0" />
          <h2>Risk Factors</h2>
          <div class="factors">
            @for (factor of factors(); track factor) {
              <div>
                <b>{{ factor.risk_Weight }}</b>
                <span class="track"
                  ><span
                    [style.width.%]="numberOf(factor.risk_Weight)"
                    [style.background]="factor.color"
                  ></span
                ></span>
                <span class="muted">{{ factor.name }}</span>
              </div>
            }
          </div>
        </div>
      }
    </ion-content>
  `,
  styles: `
    .card {
      overflow-wrap: anywhere;
    }
    app-risk-gauge {
      display: block;
      margin: var(--space-4) 0;
    }
    .dial {
      width: 240px;
      height: 200px;
      margin: var(--space-5) auto;
    }
    .factors {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-5);
      margin-top: var(--space-4);
    }
    b {
      font-size: var(--text-xl);
      font-variant-numeric: tabular-nums;
    }
    .track,
    .track > span {
      display: block;
      max-width: 100%;
      height: 6px;
      border-radius: 3px;
    }
    .track {
      margin: var(--space-1) 0;
      background: var(--fill);
    }
  `,
})
export class RiskMgmtModal {
  private readonly risks = inject(RiskService);
  protected readonly dialog = inject(IonModalToken);

  /**
   * Assignments from the access-governance server contain the user in `user`, all other requests in
   * `targetUser`.
   */
  readonly request = input.required<{
    /**
     * The dial shows 0 if this is missing.
     */
    riskScore?: number;
    targetUser?: RiskyPerson;
    user?: RiskyPerson;
  }>();
  /**
   * Selects both the person and the name field, so it must match the shape of `request`. If it
   * doesn't, `person` can be undefined, and then no factors are requested.
   */
  readonly isNewAg = input(false);

  /**
   * The weight can be a number or text. `parseFloat` reads the number at the start, so 35 and
   * "35%" both give a bar that is 35% wide. Text that doesn't start with a number gives NaN.
   */
  protected readonly numberOf = (weight: number | string) => Number.parseFloat(`${weight}`);
  protected readonly person = computed(() =>
    this.isNewAg() ? this.request().user : this.request().targetUser,
  );
  /**
   * Uses `||` instead of `??`, so that an empty name is replaced by the account too.
   */
  protected readonly name = computed(
    () =>
      (this.isNewAg() ? this.person()?.name : this.person()?.displayName) ||
      accountOf(this.person()),
  );
  /**
   * The parameters stay undefined until both the domain and the user ID are known, because the
   * request needs both. Errors appear in the dialog's content, with a button to retry, so the
   * separate error dialog is turned off.
   */
  protected readonly profile = pageResource({
    params: () => (this.person()?.domain && this.person()?.userId ? this.person() : undefined),
    load: (person) => this.risks.getRiskFactors(UserSummaryAuthType.APPROVER, person),
    hidesErrorDialog: true,
  });
  private readonly reply = this.profile.value;
  /**
   * An empty text means success and lets the template show the factors. Only response code 0
   * counts as success. Without a reply, or if the reply has no message, the fixed text appears.
   */
  protected readonly failure = computed(() =>
    this.reply()?.responseCode === 0 ? '' : this.reply()?.message || 'Risk Score is not available',
  );
  protected readonly factors = computed(() => this.reply()?.riskScoreRows ?? []);
}
