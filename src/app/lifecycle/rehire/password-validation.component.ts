import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  model,
  signal,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonInput } from '@ionic/angular/ion-input';
import {
  catchError,
  finalize,
  map,
  of,
  ReplaySubject,
  Subscription,
  switchMap,
  tap,
  type Observable,
} from 'rxjs';
import type { PasswordRule } from '../../core/api/pm/password-records';
import { PmService } from '../../core/api/pm/pm.service';
import type { UserActionRequest } from '../../core/api/users/account-actions';
import { AuthService } from '../../core/session/auth.service';
import { ShowPasswordComponent } from '../../shared/forms/show-password.component';
import { PasswordRulesComponent } from '../../shared/passwords/password-rules.component';

/** Milliseconds between the last keystroke and the validation. */
const PAUSE = 500;

/**
 * Field in which the signed-in user enters a new password for another user. The password is
 * validated by the rules of the other user's system. Create a new component for each user.
 */
@Component({
  selector: 'app-password-validation',
  imports: [IonInput, PasswordRulesComponent, ShowPasswordComponent],
  template: `
    <app-show-password [hasToggle]="!isInactive()">
      <ion-input
        autocomplete="one-time-code"
        [attr.aria-label]="placeholder()"
        [placeholder]="placeholder()"
        [disabled]="isLocked()"
        [value]="password()"
        (ionInput)="password.set($event.detail.value ?? '')"
      />
    </app-show-password>
    <app-password-rules
      [strength]="passwordStrength()"
      [rules]="masking().rules && !isInactive() ? passwordRules() : []"
      [isChecking]="showSpinner()"
    />
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      gap: var(--space-3);
      min-width: 0;
    }
  `,
})
export class PasswordValidationComponent implements OnInit {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly destroyed = inject(DestroyRef);

  readonly target = input.required<UserActionRequest>();
  readonly placeholder = input('');
  readonly isLocked = input(false);
  /**
   * Whether the user has selected another option instead of this field. The field then doesn't
   * validate its text.
   */
  readonly isInactive = input(false);
  readonly password = model('');

  protected readonly masking = signal({ strength: false, rules: false });
  protected readonly passwordRules = signal<PasswordRule[]>([]);
  protected readonly showSpinner = signal(false);
  protected readonly passwordStrength = computed(() =>
    this.pm.getPasswordStrength(this.masking().strength ? this.password() : ''),
  );

  /**
   * Emits whether the server validates passwords. Emits only after the password rules have loaded
   * or failed to load.
   */
  private readonly pbIsEnabled = new ReplaySubject<boolean>(1);
  private lastValidation?: { password: string; isValid: Observable<boolean> };
  private validationRequest = Subscription.EMPTY;

  constructor() {
    effect((onCleanup) => {
      if (this.isInactive()) return;
      this.password();
      const pause = setTimeout(() => this.validate(), PAUSE);
      onCleanup(() => clearTimeout(pause));
    });
  }

  ngOnInit() {
    this.pm
      .getIsPbEnabled()
      .pipe(
        switchMap(() => this.getPasswordRules()),
        map(() => true),
        catchError(() => of(false)),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe(this.pbIsEnabled);
    this.pm
      .getPwdConfigs()
      .pipe(
        map(([strength, rules]) => ({ strength: !!strength?.value, rules: !!rules?.value })),
        catchError(() => of({ strength: false, rules: false })),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe((masking) => this.masking.set(masking));
  }

  /**
   * Returns whether the current password is valid. If the password hasn't changed since the last
   * validation, returns the same result. If the password changes during the validation, the result
   * is false.
   */
  validate() {
    const password = this.password();
    if (this.lastValidation?.password === password) return this.lastValidation.isValid;
    const isValid = new ReplaySubject<boolean>(1);
    this.lastValidation = { password, isValid };
    this.validationRequest.unsubscribe();
    this.validationRequest = this.pbIsEnabled
      .pipe(
        switchMap((isEnabled) => (isEnabled ? this.getPasswordViolations(password) : of(true))),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe((isAllowed) => {
        isValid.next(isAllowed && !!password);
        isValid.complete();
      });
    this.validationRequest.add(() => isValid.next(false));
    return isValid;
  }

  private getPasswordRules() {
    const connectorId = this.connectorId();
    this.showSpinner.set(true);
    return this.pm.getPolicyName(connectorId, this.target().userGUID).pipe(
      switchMap((name) => this.pm.getPolicyDetails(connectorId, name)),
      tap(({ pbRuleList }) =>
        this.passwordRules.set(pbRuleList.map((rule) => ({ ...rule, ruleSatisfied: false }))),
      ),
      catchError(() => of(undefined)),
      tap(() => this.showSpinner.set(false)),
    );
  }

  /**
   * Returns whether the server considers the password valid. If the request fails, returns true,
   * because the server validates the password again when it is set.
   */
  private getPasswordViolations(password: string) {
    // The server expects the GUID of the signed-in user, not of the user who gets the password.
    const userGuid = this.auth.getDecodedUserData()?.UserGUID ?? '';
    this.showSpinner.set(true);
    return this.pm
      .getPasswordViolations(this.connectorId(), password, userGuid, this.passwordRules())
      .pipe(
        map(({ pbRulesForEndUserDisplay: rules }) => {
          // Keep the previous rules if the response contains none, because they are sent with the
          // next validation.
          if (rules.length) this.passwordRules.set(rules);
          return rules.every(({ ruleSatisfied }) => ruleSatisfied !== false);
        }),
        catchError(() => of(true)),
        finalize(() => this.showSpinner.set(false)),
      );
  }

  private connectorId() {
    return Number(this.target().connectors[0]);
  }
}
