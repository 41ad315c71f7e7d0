import { HttpErrorResponse } from '@angular/common/http';
import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { cloudOfflineOutline } from 'ionicons/icons';
import { catchError, firstValueFrom, map, of, switchMap, timeout } from 'rxjs';
import { isNotEnrolled } from '../../core/api/not-enrolled';
import { PmService } from '../../core/api/pm/pm.service';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { DialogService } from '../../core/feedback/dialog.service';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';
import { pageResource } from '../../core/http/page-resource';
import { failureText, parseOutcome } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { ENROLLMENT_TYPES } from '../../core/constants/enrollment-types';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { ShowPasswordComponent } from '../../shared/forms/show-password.component';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { EnrollmentWelcomeComponent } from './enrollment-welcome.component';
import { EnrollmentService, type BeginReply } from './enrollment.service';

/** Lets users enroll the authentication methods with which they can verify their identity. */
@Component({
  selector: 'app-enrollment',
  imports: [
    EnrollmentWelcomeComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    PageActionsComponent,
    PmHeaderComponent,
    ShowPasswordComponent,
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
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');
  protected readonly welcome = viewChild(EnrollmentWelcomeComponent);

  protected readonly menuEntry = computed(() => menuEntryOf(this.auth, 'pm', 'enrollment'));
  protected readonly loggedUser = signal(this.auth.getDecodedUserData());
  protected readonly password = signal('');
  protected readonly errorMessage = signal('');

  private readonly session = pageResource({
    load: () => this.getAuthSessionToken(),
    hidesErrorDialog: true,
  });
  private readonly sending = pageAction();
  /**
   * Progress since the user opened the page. "confirmed" means that the user has confirmed their
   * password.
   */
  private readonly progress = signal<'none' | 'confirmed' | 'enrolling' | 'complete'>('none');
  private pageVisit = new AbortController();

  /**
   * Whether the password is being checked. The button is then disabled, because a wrong password
   * must not be sent twice. Each failed attempt brings the account closer to being locked.
   */
  protected readonly isConfirming = computed(
    () => this.sending.isBusy() || this.progress() === 'confirmed',
  );
  protected readonly screenState = computed(() => {
    if (this.session.failure()) return 'loading-error';
    if (this.progress() === 'complete') return 'end-enrollment';
    // After the user has confirmed their password, keep showing the password form until the
    // enrollment dialog opens.
    if (this.progress() === 'confirmed') return 'authentication';
    const session = this.session.value();
    if (!session || this.progress() === 'enrolling') return 'loading';
    return session.isEnrolled ? 'authentication' : 'welcome-not-enrolled';
  });

  constructor() {
    addIcons({ cloudOfflineOutline });
    onBackButton(() => this.backPage());
    onPageLeave(() => {
      this.pageVisit.abort();
      this.sending.cancel();
      this.reset();
    });
    effect(() => {
      const session = this.session.value();
      untracked(() => {
        if (!session) return;
        if (session.opensAtOnce || this.progress() === 'confirmed') void this.goToMFA();
      });
    });
  }

  ionViewWillEnter() {
    this.pageVisit = new AbortController();
    this.loggedUser.set(this.auth.getDecodedUserData());
    this.auth.selectedMenuEntry.set(this.menuEntry());
  }

  private reset() {
    this.password.set('');
    this.errorMessage.set('');
    this.progress.set('none');
  }

  protected retry() {
    this.reset();
    this.session.reload();
  }

  private getAuthSessionToken() {
    return this.enrollmentService.beginEnrollmentSession().pipe(
      switchMap((reply) => {
        if (parseOutcome(reply).kind !== 'done') throw new Error('No session was begun.');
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
        this.progress.set('none');
        return of({ isEnrolled: false, opensAtOnce: false });
      }),
    );
  }

  protected async authenticate() {
    if (this.isConfirming()) return;
    const { UserPrimaryDomain = '', UserId = '' } = this.loggedUser() ?? {};
    const password = this.password();
    this.errorMessage.set(
      !password ? 'Password field is required.' : isOneByte(password) ? '' : NOT_ONE_BYTE,
    );
    if (this.errorMessage()) return;
    const isRight = await this.sending.run(
      () =>
        this.auth.generateTokenByUserId(UserPrimaryDomain, UserId, password).pipe(map(() => true)),
      (error) =>
        this.errorMessage.set(
          error instanceof HttpErrorResponse && error.status === 401
            ? 'Your password is incorrect. Please try again.'
            : failureText(error),
        ),
    );
    if (!isRight) return;
    this.progress.set('confirmed');
    this.session.reload();
  }

  /** Opens the enrollment dialog with all offered authentication methods. */
  protected async goToMFA() {
    const { isEnrolled = false, offeredProviders = [] } = this.session.value() ?? {};
    const { signal: visit } = this.pageVisit;
    if (this.progress() === 'enrolling') return;
    if (this.enrollmentService.authSessionToken === undefined) return this.session.reload();
    this.progress.set('enrolling');
    this.password.set('');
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
    const isComplete = dismissEvent.data && (isEnrolled || (await this.checkIfEnrolled()));
    if (!visit.aborted) this.progress.set(isComplete ? 'complete' : 'none');
  }

  /**
   * Returns whether a new user is enrolled now. This has to be checked, because the user may have
   * skipped every step. If the check fails, assumes that the user has completed a step, and returns
   * true.
   */
  private checkIfEnrolled() {
    const status = this.getEnrollmentStatus().pipe(
      map(({ isEnrolled }) => isEnrolled),
      timeout(60_000),
      catchError(() => of(true)),
    );
    return firstValueFrom(status);
  }

  protected backPage() {
    void this.router.navigateByUrl('/mainmenu');
  }
}
