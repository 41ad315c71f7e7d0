import { HttpErrorResponse } from '@angular/common/http';
import { Component, ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { map } from 'rxjs';
import { onPageLeave } from '../../core/events/on-screen';
import { isOneByte, NOT_ONE_BYTE } from '../../core/formats/one-byte-base64';
import { failureText } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { ShowPasswordComponent } from '../forms/show-password.component';
import { LoginNameComponent } from './login-name.component';

/**
 * Asks users for their password before they can change how they verify their identity. Otherwise,
 * anyone at an unlocked computer could do that. The "Confirm" button in the page's footer submits
 * this form.
 */
@Component({
  selector: 'app-confirm-password',
  imports: [IonInput, LoginNameComponent, ShowPasswordComponent],
  template: `
    <form #form class="card form" (submit)="authenticate(); $event.preventDefault()">
      <h2>Please confirm your password before moving forward.</h2>
      @if (password()) {
        <app-login-name />
      }
      <app-show-password [hasToggle]="!!password()">
        <ion-input
          label="Password"
          labelPlacement="stacked"
          placeholder="Password"
          autocomplete="off"
          [value]="password()"
          (ionInput)="password.set($event.detail.value ?? ''); errorMessage.set('')"
        />
      </app-show-password>
      <p class="error" role="alert">{{ errorMessage() }}</p>
    </form>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class ConfirmPasswordComponent {
  private readonly auth = inject(AuthService);
  private readonly sending = pageAction();
  readonly confirmed = output();
  readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');
  /**
   * Whether the password is being checked. Disable the button then, because a wrong password must
   * not be sent twice. Each failed attempt brings the account closer to being locked.
   */
  readonly isConfirming = this.sending.isBusy;
  protected readonly password = signal('');
  protected readonly errorMessage = signal('');

  constructor() {
    onPageLeave(() => {
      this.sending.cancel();
      this.password.set('');
      this.errorMessage.set('');
    });
  }

  protected async authenticate() {
    if (this.isConfirming()) return;
    const { domain, userId } = this.auth.account;
    const password = this.password();
    this.errorMessage.set(
      !password ? 'Password field is required.' : isOneByte(password) ? '' : NOT_ONE_BYTE,
    );
    if (this.errorMessage()) return;
    const isRight = await this.sending.run(
      () => this.auth.generateTokenByUserId(domain, userId, password).pipe(map(() => true)),
      (error) =>
        this.errorMessage.set(
          error instanceof HttpErrorResponse && error.status === 401
            ? 'Your password is incorrect. Please try again.'
            : failureText(error),
        ),
    );
    if (isRight) this.confirmed.emit();
  }
}
