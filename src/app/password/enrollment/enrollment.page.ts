import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, effect, inject, signal, untracked, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { cloudOfflineOutline } from 'ionicons/icons';
import { catchError, firstValueFrom, map, of, switchMap } from 'rxjs';
import { isNotEnrolled } from '../../core/api/not-enrolled';
import { PmService } from '../../core/api/pm/pm.service';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { DialogService } from '../../core/feedback/dialog.service';
import { pageResource } from '../../core/http/page-resource';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { ENROLLMENT_TYPES } from '../../core/constants/enrollment-types';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { ConfirmPasswordComponent } from '../../shared/passwords/confirm-password.component';
import { EnrollmentWelcomeComponent } from './enrollment-welcome.component';
import { EnrollmentService, type BeginReply } from './enrollment.service';

/** Lets users enroll the authentication methods with which they can verify their identity. */
@Component({
  selector: 'app-enrollment',
  imports: [
    ConfirmPasswordComponent,
    EnrollmentWelcomeComponent,
    IonContent,
    IonFooter,
    IonIcon,
    PageActionsComponent,
    PmHeaderComponent,
  ],
  templateUrl: './enrollment.page.html',
})
export class EnrollmentPage {
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(DialogService);
  private readonly enrollmentService = inject(EnrollmentService);
  /** "KH" is the server's name for its self-service for forgotten passwords and locked accounts. */
  private readonly khService = inject(PmService);
  private readonly router = inject(Router);
  protected readonly confirmation = viewChild(ConfirmPasswordComponent);
  protected readonly welcome = viewChild(EnrollmentWelcomeComponent);

  protected readonly menuEntry = computed(() => menuEntryOf(this.auth, 'pm', 'enrollment'));
  protected readonly loggedUser = signal(this.auth.getDecodedUserData());

  protected readonly session = pageResource({
    load: () => this.getAuthSessionToken(),
    hidesErrorDialog: true,
  });
  /** Screen before the steps. Enrolled users confirm their password there. */
  private readonly startScreen = computed(() => {
    const session = this.session.value();
    return session && (session.isEnrolled ? 'authentication' : 'welcome-not-enrolled');
  });
  /**
   * Progress since the user opened the page. The name of a start screen means that the user has
   * continued from there. The steps open once the server has started a new session.
   */
  private readonly progress = signal<
    'none' | 'authentication' | 'welcome-not-enrolled' | 'enrolling' | 'complete'
  >('none');
  private pageVisit = new AbortController();

  protected readonly screenState = computed(() => {
    if (this.session.failure()) return 'loading-error';
    if (this.progress() === 'complete') return 'end-enrollment';
    if (this.progress() === 'enrolling') return 'loading';
    // Keep the start screen until the steps open.
    return this.startScreen() ?? this.progress();
  });

  constructor() {
    addIcons({ cloudOfflineOutline });
    onBackButton(() => this.backPage());
    onPageLeave(() => {
      this.pageVisit.abort();
      this.progress.set('none');
    });
    effect(() => {
      const session = this.session.value();
      untracked(() => {
        if (!session) return;
        if (session.opensAtOnce || this.progress() === this.startScreen()) void this.goToMFA();
      });
    });
  }

  ionViewWillEnter() {
    this.pageVisit = new AbortController();
    this.loggedUser.set(this.auth.getDecodedUserData());
    this.auth.selectedMenuEntry.set(this.menuEntry());
  }

  /** Starts a new session, and then opens the steps. */
  protected continueFrom(screen: 'authentication' | 'welcome-not-enrolled') {
    this.progress.set(screen);
    this.session.reload();
  }

  private getAuthSessionToken() {
    return this.enrollmentService.beginEnrollmentSession().pipe(
      switchMap((reply) => {
        this.enrollmentService.authSessionToken = reply.authenticationSessionToken ?? '';
        const offeredProviders = this.getPickList(reply);
        return this.getEnrollmentStatus().pipe(map((status) => ({ ...status, offeredProviders })));
      }),
    );
  }

  private getPickList(reply: BeginReply) {
    const required = reply.authenticationPickList_Required ?? [];
    const offered = reply.authenticationPickList_Offered ?? [];
    for (const row of ENROLLMENT_TYPES) {
      row.required = required.some((id) => row.providerIds.includes(id));
      row.offeredIds = offered.filter((id) => row.providerIds.includes(id));
    }
    return offered;
  }

  private getEnrollmentStatus() {
    return this.khService.getKHAuthSessionWithStorageUser().pipe(
      map((reply) => ({ isEnrolled: !isNotEnrolled(reply), opensAtOnce: isNotEnrolled(reply) })),
      catchError((error: unknown) => {
        if (!(error instanceof HttpErrorResponse && isNotEnrolled(error.error))) throw error;
        return of({ isEnrolled: false, opensAtOnce: false });
      }),
    );
  }

  /** Opens the enrollment dialog with all offered authentication methods. */
  protected async goToMFA() {
    const { isEnrolled = false, offeredProviders = [] } = this.session.value() ?? {};
    const { signal: visit } = this.pageVisit;
    if (this.progress() === 'enrolling') return;
    if (this.enrollmentService.authSessionToken === undefined)
      return this.continueFrom('welcome-not-enrolled');
    this.progress.set('enrolling');
    const dialog = await this.dialogs.open(
      'Enrollment',
      () => import('./enrollment-mfa.modal').then((m) => m.EnrollmentMfaModal),
      { menuEntry: this.menuEntry(), offeredProviders },
      { cssClass: 'modal-fullscreen', animated: false },
    );
    // If the user leaves the page with the browser's Back button, close the dialog too.
    const close = () => void dialog?.dismiss();
    if (visit.aborted) return close();
    visit.addEventListener('abort', close);
    const dismissEvent = await dialog?.onDidDismiss<boolean>();
    if (visit.aborted) return;
    if (!dismissEvent) return this.progress.set('none');
    if (isEnrolled && !dismissEvent.data) return this.backPage();
    const isComplete = isEnrolled || (await this.checkIfEnrolled(!!dismissEvent.data));
    if (!visit.aborted) this.progress.set(isComplete ? 'complete' : 'none');
  }

  /**
   * Returns whether a new user is enrolled now. Only the server knows that, because there may be
   * other required steps, and some methods are enrolled outside of Passgate. If the server doesn't
   * respond, users who have saved a step count as enrolled.
   */
  private async checkIfEnrolled(isLastStepDone: boolean) {
    const { hasSavedStep } = this.enrollmentService;
    if (!hasSavedStep && !isLastStepDone) return false;
    const status = this.getEnrollmentStatus().pipe(
      map(({ isEnrolled }) => isEnrolled),
      catchError(() => of(hasSavedStep)),
    );
    return firstValueFrom(status);
  }

  protected backPage() {
    void this.router.navigateByUrl('/mainmenu');
  }
}
