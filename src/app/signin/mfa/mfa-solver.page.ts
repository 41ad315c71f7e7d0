import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import type { MfaSessionResult } from '../../core/api/mfa-session';
import { PmService } from '../../core/api/pm/pm.service';
import { onBack } from '../../core/events/on-screen';
import type { MfaProviderId } from '../../core/vocabulary/mfa-providers';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../../shared/passwords/password-steps.component';
import { isAnyLeft } from './methods';
import { MfaChallengeComponent } from './mfa-challenge.component';
import { MfaService } from './mfa.service';
import { kinds } from './mfa-step';
import { pageRoads, type Goal } from './page-roads';

interface Challenge extends Goal {
  method: MfaProviderId;
}

/** One method, on the way to the page that asks for proof of who one is. */
@Component({
  selector: 'app-mfa-solver',
  imports: [
    IonContent,
    IonHeader,
    MfaChallengeComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
  ],
  template: `
    <ion-header class="ion-no-border">
      <app-password-steps [entry]="challenge()?.entry" current="Verify" />
    </ion-header>
    <ion-content>
      @if (challenge(); as challenge) {
        <app-pm-header
          [menuEntry]="challenge.entry"
          [userDomain]="challenge.road.subject?.domain"
          [userId]="challenge.road.subject?.userId"
          [options]="{ ignoreConnectors: false, ignoreRisk: !challenge.road.showsRisk }"
        />
        <app-mfa-challenge
          [road]="challenge.road"
          [method]="challenge.method"
          (passed)="goOn($event)"
          (expired)="chooseAgain()"
          (cancelled)="go('/' + challenge.road.home())"
        />
      }
    </ion-content>
  `,
})
export class MfaSolverPage {
  private readonly location = inject(Location);
  private readonly mfa = inject(MfaService);
  private readonly pm = inject(PmService);
  private readonly roadOf = pageRoads();
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);

  protected readonly challenge = signal<Challenge | undefined>(undefined);
  /** What the person came for is under way. Another press must not start it again. */
  private isEnding = false;

  constructor() {
    onBack(() => this.backPage());
  }

  ionViewWillEnter() {
    const { params } = this.route.snapshot;
    const found = this.roadOf(params);
    const elsewhere = found ? found.road.begin(found.entry) : 'mainmenu';
    if (!found || elsewhere) return this.go(`/${elsewhere}`, true);
    const method = Number(params['id']) as MfaProviderId;
    if (!kinds[method] || !found.road.isOpen) return this.go(`${found.address}/mfa-selector`, true);
    const state = this.location.getState() as { uniqueAuth?: boolean } | null;
    this.pm.uniqueAuth = state?.uniqueAuth === true;
    this.challenge.set({ ...found, method });
  }

  /** Ends the challenge. Each visit starts a new one. */
  ionViewDidLeave() {
    this.challenge.set(undefined);
  }

  protected async goOn(last: MfaSessionResult) {
    if (this.isEnding) return;
    const { road, address } = this.challenge()!;
    road.keep(last.innerResponse);
    if (isAnyLeft(last.innerResponse?.authenticationPickList)) {
      return this.go(`${address}/mfa-selector`, true);
    }
    this.isEnding = true;
    try {
      this.mfa.errorMessage.set(await road.done(last));
    } finally {
      this.isEnding = false;
    }
  }

  /** An expired session must not be offered once more. */
  protected chooseAgain() {
    const { road, address } = this.challenge()!;
    road.forget();
    this.go(`${address}/mfa-selector`, true);
  }

  private backPage() {
    const { road, address } = this.challenge() ?? {};
    if (!road) return;
    this.go(this.pm.uniqueAuth ? `/${road.back()}` : `${address}/mfa-selector`);
  }

  protected go(address: string, replaceUrl = false) {
    void this.router.navigateByUrl(address, { replaceUrl });
  }
}
