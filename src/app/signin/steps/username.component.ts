/*
 * Takes the user name and hands it on once it is long enough. Every change goes through `edit`
 * into the two-way `userForm`, including the error message, so the parent can follow what is
 * typed. `onContinueBtnClick` emits `onForward` only if the name passes its checks. The choice to
 * remember the name is stored at once, without waiting for them.
 */
import { Component, inject, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { LazyIcon } from '../../core/ui/lazy-icon.component';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { PhoneShell } from '../../core/device/phone-shell';
import { hasResolved } from '../../core/events/has-resolved';
import { firstPageRendered } from '../../core/events/first-page-rendered';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { BrambleChatComponent } from '../../shared/chat/bramble-chat.component';
import { validateEmail, type LoginUserForm } from '../login-user-form';
import { focusField } from '../focus-field';

@Component({
  selector: 'app-username',
  imports: [BrambleChatComponent, IonButton, LazyIcon, IonInput, IonToggle],
  templateUrl: './username.component.html',
  styleUrl: './step.scss',
  styles: `
    .above-chat {
      margin-top: var(--space-4);
    }
    app-bramble-chat {
      max-width: 420px;
      margin: 0 auto;
    }
  `,
})
export class UsernameComponent {
  private readonly storage = inject(StorageService);
  protected readonly isPhone = inject(PhoneShell).isPhone;
  /** Height of the chat. It fills the space below the form, but is at least 20rem high. */
  protected readonly chatHeight = 'max(20rem, calc(100dvh - 336px))';

  protected readonly isDrawn = hasResolved(firstPageRendered);

  readonly userForm = model.required<LoginUserForm>();
  readonly showChatbot = input(false);
  readonly baseUrl = input('');
  /** Whether the server is checking the user name. */
  readonly isBusy = input(false);
  /** Whether the field contains the name from an earlier visit. If so, "Next" is focused. */
  readonly isNameKnown = input(false);
  readonly onForward = output<LoginUserForm>();
  readonly onWIAClick = output();

  constructor() {
    // Pass the signal, not its value: inputs aren't bound yet in the constructor, so reading it
    // here would give the default, false.
    focusField(this.isNameKnown);
  }

  protected onInput(username: string) {
    // Typing removes the error message, but emptying the field keeps it, since spreading an empty
    // string adds no properties.
    this.edit({ username, ...(username && { errorMessage: '' }) });
  }

  protected onRememberMeToggleChange(memoUsername: boolean) {
    this.edit({ memoUsername });
    const { username } = this.userForm();
    // Stores the name as it is in the form at this moment, untrimmed and unchecked. Switching the
    // toggle off overwrites the name stored earlier.
    this.storage.localSet(StorageKeys.MEMO_USERNAME, memoUsername ? username : '');
  }

  protected onContinueBtnClick() {
    // Spaces at the ends don't count: "abc " has 3 characters and is refused.
    const username = this.userForm().username.trim();
    const errorMessage = !username
      ? 'Username field is required.'
      : username.length < 4
        ? 'Username field must have at least 4 characters.'
        : '';
    this.edit({ errorMessage });
    if (errorMessage) return;
    // Only the emitted copy gets the trimmed name and `isEmail`. The form of this step keeps the
    // text as typed.
    this.onForward.emit({ ...this.userForm(), username, isEmail: validateEmail(username) });
  }

  private edit(change: Partial<LoginUserForm>) {
    // Create a new object, because a signal that gets the same object back doesn't notify its
    // readers.
    this.userForm.update((form) => ({ ...form, ...change }));
  }
}
