/*
 * Runs the page of a single MFA method. On entry, it derives the flow and the method from the
 * route and stores them in `challenge`, which makes the template show the challenge component.
 * When that component reports success, the page saves the session, and then either returns to the
 * selector for the remaining methods or finishes the flow. An expired session is deleted before
 * the selector opens. `PmService.uniqueAuth`, restored from the browser history on entry, decides
 * where the back button leads.
 */
import { Location } from '@angular/common';
import { Component, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import type { MfaSessionResult } from '../../core/api/mfa-session';
import { PmService } from '../../core/api/pm/pm.service';
import { onBackButton } from '../../core/events/on-screen';
import { pageAction } from '../../core/http/page-action';
import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../../shared/passwords/password-steps.component';
import { hasRemainingMethods } from './methods';
import { MfaChallengeComponent } from './mfa-challenge.component';
import { MfaProgressComponent } from './mfa-progress.component';
import { MfaService } from './mfa.service';
import { mfaKinds } from './mfa-step';
import { createFlowLookup, type FlowTarget } from './flow-lookup';

/**
 * Keeps the method together with its flow and address, so that the template and the handlers see
 * all of them change at once.
 */
interface SolverChallenge extends FlowTarget {
  method: MfaProviderId;
}

/**
 * Guides the user through one MFA method before they open a page that requires identity
 * verification.
 */
@Component({
  selector: 'app-mfa-solver',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    MfaChallengeComponent,
    MfaProgressComponent,
    PageActionsComponent,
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
          [userDomain]="challenge.flow.subject?.domain"
          [userId]="challenge.flow.subject?.userId"
          [options]="{ ignoreRisk: !challenge.flow.showsRisk }"
        />
        <app-mfa-progress />
        <app-mfa-challenge
          class="card"
          [flow]="challenge.flow"
          [method]="challenge.method"
          (passed)="continueAfterMethod($event)"
          (expired)="returnToSelector()"
        />
      }
    </ion-content>
    <ion-footer>
      @if (challengeComponent(); as shown) {
        <app-page-actions [message]="mfa.errorMessage()">
          <ion-button fill="outline" (click)="backToMainMenu()">Cancel</ion-button>
          @for (label of shown.buttons(); track $index) {
            <ion-button
              [fill]="$last ? 'solid' : 'outline'"
              [disabled]="shown.sending.isBusy() || completing.isBusy()"
              (click)="shown.onContinue()"
              >{{ label }}</ion-button
            >
          }
        </app-page-actions>
      }
    </ion-footer>
  `,
})
export class MfaSolverPage {
  private readonly location = inject(Location);
  protected readonly mfa = inject(MfaService);
  private readonly pm = inject(PmService);
  private readonly findFlow = createFlowLookup();
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);

  /**
   * Undefined before a valid entry and after the user leaves, so handlers that can run at those
   * times have to check it.
   */
  protected readonly challenge = signal<SolverChallenge | undefined>(undefined);
  /**
   * Exists only while `challenge` is set. The footer takes its button labels and its busy state
   * from this component.
   */
  protected readonly challengeComponent = viewChild(MfaChallengeComponent);
  /**
   * Runs the task for which the user has verified their identity, such as opening the next page.
   * The buttons are disabled while it runs, so that the task can't start twice.
   */
  protected readonly completing = pageAction();

  constructor() {
    onBackButton(() => this.backPage());
    // The page is normally created during a navigation. The last successful one is used if that
    // navigation has already ended.
    const navigation = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    // `previousNavigation` is null if this is the first navigation since the app started, as after
    // a browser reload. Coming from the selector, it is an object. With no navigation at all, the
    // comparison is with undefined and gives false.
    this.mfa.isReloaded = navigation?.previousNavigation === null;
  }

  ionViewWillEnter() {
    const { params } = this.route.snapshot;
    const target = this.findFlow(params);
    // The lookup returns a string if the user has to go to another address instead.
    if (typeof target === 'string') return this.navigate(`/${target}`, true);
    // A missing or non-numeric `id` becomes NaN, which has no entry in `mfaKinds`, so the check
    // below sends the user to the selector.
    const method = Number(params['id']) as MfaProviderId;
    if (!mfaKinds[method] || !target.flow.isOpen)
      return this.navigate(`${target.address}/mfa-selector`, true);
    // The selector stores this flag in the history entry, so it survives a reload. Without a
    // stored state, it counts as false.
    const state = this.location.getState() as { uniqueAuth?: boolean } | null;
    this.pm.uniqueAuth = state?.uniqueAuth === true;
    // Comes last, because setting the challenge displays the method, and the component may then
    // send its first request.
    this.challenge.set({ ...target, method });
  }

  /** Removes the challenge, because each visit to this page starts a new one. */
  ionViewDidLeave() {
    this.challenge.set(undefined);
  }

  protected async continueAfterMethod(lastResult: MfaSessionResult) {
    const challenge = this.challenge();
    // The challenge is undefined if the user left the page before the response arrived.
    if (!challenge || this.completing.isBusy()) return;
    const { flow, address, method } = challenge;
    // Happens before both paths below, because the navigation to the selector doesn't pass on the
    // result.
    flow.saveSession(lastResult.innerResponse, method);
    if (hasRemainingMethods(lastResult.innerResponse?.authenticationPickList)) {
      // `isHandedBack` tells the selector to keep the progress message and the count of automatic
      // repeats, which it otherwise resets. The history entry is replaced, so that going back
      // doesn't reopen the completed method.
      return this.navigate(`${address}/mfa-selector`, true, { isHandedBack: true });
    }
    // `run` yields an error text or nothing. Falling back to '' also removes the message of an
    // earlier attempt.
    this.mfa.errorMessage.set((await this.completing.run(() => flow.done(lastResult))) ?? '');
  }

  /** Deletes the expired session, so that the list of methods starts a new one. */
  protected returnToSelector() {
    // The challenge is set here, because the component that emits `expired` is displayed only
    // while it exists.
    const { flow, address } = this.challenge()!;
    flow.clearSession();
    this.navigate(`${address}/mfa-selector`, true);
  }

  /**
   * Cancels the verification, and opens the main menu. If the user isn't signed in, opens the
   * sign-in page.
   */
  protected backToMainMenu() {
    this.navigate(`/${this.challenge()?.flow.homeUrl() ?? 'mainmenu'}`);
  }

  private backPage() {
    const { flow, address } = this.challenge() ?? {};
    if (!flow) return;
    // With a single method, the selector would open this page again at once, so the user goes to
    // the page before it. Otherwise, they can choose another method.
    this.navigate(this.pm.uniqueAuth ? `/${flow.backUrl()}` : `${address}/mfa-selector`);
  }

  private navigate(address: string, replaceUrl = false, state?: { isHandedBack: true }) {
    // The router reads the address from the root in any case, so 'pm/unlock/mfa-selector' works
    // without a leading slash.
    void this.router.navigateByUrl(address, { replaceUrl, state });
  }
}
