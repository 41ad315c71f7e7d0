/*
 * Checks that a password was entered and is long enough, then hands the whole form on through
 * `onForward`. The links for locked-out users leave through the same output, but with `pmType` set
 * and without any check of the password. Error messages are part of the form, so they travel with
 * it in the two-way `userForm`.
 */
import { Component, computed, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { LazyIcon } from '../../core/ui/lazy-icon.component';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { arrowBackOutline } from '../../core/ui/first-icons';
import type { UserLookup } from '../../core/discovery/rds.service';
import { ShowPasswordComponent } from '../../shared/forms/show-password.component';
import { displayedLogin, type LoginUserForm } from '../login-user-form';
import { focusField } from '../focus-field';
import { LockedOutLinksComponent } from './locked-out-links.component';

@Component({
  selector: 'app-password',
  imports: [IonButton, LazyIcon, IonInput, LockedOutLinksComponent, ShowPasswordComponent],
  templateUrl: './password.component.html',
  styleUrl: './step.scss',
})
export class PasswordComponent {
  readonly userForm = model.required<LoginUserForm>();
  readonly lookupDto = input<UserLookup>();
  readonly isBusy = input(false);
  readonly onForward = output<LoginUserForm>();
  readonly onBackward = output();

  protected readonly name = computed(() => displayedLogin(this.userForm()));

  constructor() {
    addIcons({ arrowBackOutline });
    focusField();
  }

  protected onContinueBtnClick() {
    const { password } = this.userForm();
    // The password isn't trimmed, so spaces count: "abc" is refused, but "abc " passes with 4
    // characters.
    const errorMessage = !password
      ? 'Password field is required.'
      : password.length < 4
        ? 'Password field must have at least 4 characters.'
        : '';
    // Update the form before emitting, because the next line reads it again. This also removes the
    // message of an earlier attempt.
    this.edit({ errorMessage });
    if (!errorMessage) this.onForward.emit(this.userForm());
  }

  protected goToPasswordCaptcha(pmType: 'forgot' | 'unlock') {
    this.onForward.emit({ ...this.userForm(), pmType, errorMessage: '' });
  }

  protected edit(change: Partial<LoginUserForm>) {
    this.userForm.update((form) => ({ ...form, ...change }));
  }
}
