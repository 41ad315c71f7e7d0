import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonInputPasswordToggle } from '@ionic/angular/ion-input-password-toggle';
import { ModalController } from '@ionic/angular/modal-controller';
import { addIcons } from 'ionicons';
import { checkmarkCircleOutline, cloudOfflineOutline } from 'ionicons/icons';
import { defer, Subscription } from 'rxjs';
import { isNotEnrolled } from '../../core/api/not-enrolled';
import { PmService } from '../../core/api/pm/pm.service';
import { onBack, onLeave } from '../../core/events/on-screen';
import { failureText } from '../../core/http/outcome';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { ENROLLMENT_TYPES } from '../../core/vocabulary/enrollment-types';
import type { MfaProviderId } from '../../core/vocabulary/mfa-providers';
import { ReturnCode } from '../../core/vocabulary/return-codes';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { EnrollmentService, type BeginReply } from './enrollment.service';

type ScreenState =
  'loading' | 'authentication' | 'welcome-not-enrolled' | 'loading-error' | 'end-enrollment';

/** Where people set up the ways in which they can prove who they are. */
@Component({
  selector: 'app-enrollment',
  imports: [IonButton, IonContent, IonIcon, IonInput, IonInputPasswordToggle, PmHeaderComponent],
  templateUrl: './enrollment.page.html',
  styles: `
    .buttons {
      display: flex;
      gap: var(--space-2);
    }
  `,
})
export class EnrollmentPage {
  private readonly auth = inject(AuthService);
  private readonly enrollmentService = inject(EnrollmentService);
  private readonly khService = inject(PmService);
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);

  protected readonly menuEntry = signal(menuEntryOf(this.auth, 'pm', 'enrollment'));
  protected readonly loggedUser = signal(this.auth.getDecodedUserData());
  protected readonly screenState = signal<ScreenState>('loading');
  protected readonly password = signal('');
  protected readonly errorMessage = signal('');
  /** A wrong password that is sent twice brings an account closer to being locked. */
  protected readonly isConfirming = signal(false);

  private isEnrolled = false;
  private offeredProviders: MfaProviderId[] = [];
  private requests = new Subscription();

  constructor() {
    addIcons({ checkmarkCircleOutline, cloudOfflineOutline });
    onBack(() => this.backPage());
    onLeave(() => {
      this.requests.unsubscribe();
      this.password.set('');
    });
  }

  ionViewWillEnter() {
    this.requests = new Subscription();
    this.password.set('');
    this.errorMessage.set('');
    this.loggedUser.set(this.auth.getDecodedUserData());
    this.menuEntry.set(menuEntryOf(this.auth, 'pm', 'enrollment'));
    this.auth.selectedMenuEntry.set(this.menuEntry());
    this.getAuthSessionToken('loading');
  }

  /** Begins a session. People who have just confirmed their password see no other screen meanwhile. */
  protected getAuthSessionToken(screenState: ScreenState) {
    this.screenState.set(screenState);
    this.isConfirming.set(screenState === 'authentication');
    const request = this.enrollmentService.beginEnrollmentSession().subscribe({
      next: (reply) => {
        if (reply?.returnCode !== ReturnCode.SUCCESS) return this.screenState.set('loading-error');
        this.enrollmentService.authSessionToken = reply.authenticationSessionToken ?? '';
        this.getPickList(reply);
        this.getEnrollmentStatus();
      },
      error: () => this.screenState.set('loading-error'),
    });
    this.requests.add(request);
  }

  private getPickList(reply: BeginReply) {
    const required = reply.authenticationPickList_Required ?? [];
    this.offeredProviders = reply.authenticationPickList_Offered ?? [];
    for (const row of ENROLLMENT_TYPES) {
      row.required = required.some((id) => row.providerIds.includes(id));
      row.offeredIds = this.offeredProviders.filter((id) => row.providerIds.includes(id));
    }
  }

  private getEnrollmentStatus() {
    const request = this.khService.getKHAuthSessionWithStorageUser().subscribe({
      next: (reply) => {
        this.isEnrolled = !isNotEnrolled(reply);
        const isConfirmed = this.screenState() === 'authentication';
        if (!this.isEnrolled || isConfirmed) void this.goToMFA();
        else this.screenState.set('authentication');
      },
      error: (error: HttpErrorResponse) => {
        this.isEnrolled = !isNotEnrolled(error.error);
        this.screenState.set(this.isEnrolled ? 'loading-error' : 'welcome-not-enrolled');
      },
    });
    this.requests.add(request);
  }

  protected authenticate() {
    if (this.isConfirming()) return;
    const { UserPrimaryDomain = '', UserId = '' } = this.loggedUser() ?? {};
    const password = this.password();
    if (!isOneByte(password)) return this.errorMessage.set(NOT_ONE_BYTE);
    this.isConfirming.set(true);
    const request = defer(() =>
      this.auth.generateTokenByUserId(UserPrimaryDomain, UserId, password),
    ).subscribe({
      next: () => {
        this.errorMessage.set('');
        this.getAuthSessionToken('authentication');
      },
      error: (error) => {
        this.isConfirming.set(false);
        this.errorMessage.set(
          error instanceof HttpErrorResponse && error.status === 401
            ? 'Your password is incorrect. Please try again.'
            : failureText(error),
        );
      },
    });
    this.requests.add(request);
  }

  /** Walks through all that is offered. */
  protected async goToMFA() {
    this.screenState.set('loading');
    this.password.set('');
    const visit = this.requests;
    const loaded = await import('./enrollment-mfa.modal').catch(() => undefined);
    if (!loaded) return this.screenState.set('loading-error');
    const modal = await this.modals.create({
      component: loaded.EnrollmentMfaModal,
      componentProps: { menuEntry: this.menuEntry(), offeredProviders: this.offeredProviders },
      cssClass: 'modal-fullscreen',
      animated: false,
      htmlAttributes: { 'aria-label': 'Enrollment' },
    });
    if (visit.closed) return;
    await modal.present();
    // Who leaves by the browser's back button leaves the dialog too.
    visit.add(() => void modal.dismiss());
    const { data: isComplete } = await modal.onDidDismiss<boolean>();
    if (visit.closed) return;
    if (isComplete) this.screenState.set('end-enrollment');
    else if (this.isEnrolled) this.backPage();
    else this.screenState.set('welcome-not-enrolled');
  }

  protected backPage() {
    void this.router.navigateByUrl('/mainmenu');
  }
}
