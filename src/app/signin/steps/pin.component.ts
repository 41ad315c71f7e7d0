import {
  Component,
  computed,
  inject,
  input,
  model,
  output,
  signal,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { arrowBackOutline, backspaceOutline, eye, eyeOff } from 'ionicons/icons';
import { DeviceVault } from '../../core/device/device-vault';
import { UtilityService } from '../../core/feedback/utility.service';
import type { DecodedUserData } from '../../core/session/access-token';
import { StorageService } from '../../core/storage/storage.service';
import { AppMessages } from '../../core/constants/app-messages';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { LoginUserForm } from '../login-user-form';
import type { SignInMethod } from '../sign-in.service';
import { focusField } from '../focus-field';

const PIN_LENGTH = 4;

/**
 * Asks the owner of the device for their PIN after they have signed in. If they have no PIN, they
 * set one here.
 */
@Component({
  selector: 'app-pin',
  imports: [IonButton, IonIcon],
  templateUrl: './pin.component.html',
  styleUrls: ['./step.scss', './pin.component.scss'],
  host: { '(keydown)': 'onKey($event)' },
})
export class PinComponent implements OnInit {
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly vault = inject(DeviceVault);
  private storedPin = '';

  readonly userForm = model.required<LoginUserForm>();
  readonly user = input.required<DecodedUserData>();
  readonly signedInBy = input.required<SignInMethod>();
  readonly onForward = output<LoginUserForm>();
  readonly onBackward = output();

  /** Whether the user has to set a new PIN. Undefined until the stored PIN has loaded. */
  protected readonly registerNewPin = signal<boolean | undefined>(undefined);
  protected readonly registerNewPinFirstScreen = signal(true);
  protected readonly showPin = signal(false);
  private readonly pin = signal('');
  private readonly pinConfirm = signal('');
  private readonly currentPin = computed(() =>
    this.registerNewPin() && !this.registerNewPinFirstScreen() ? this.pinConfirm : this.pin,
  );
  protected readonly enteredPin = computed(() => this.currentPin()());

  protected readonly positions = [0, 1, 2, 3];
  protected readonly pinPopulate = [
    ...['1', '2', '3'],
    ...['4', '5', '6'],
    ...['7', '8', '9'],
    ...['showPin', '0', 'Clear'],
  ];

  constructor() {
    addIcons({ arrowBackOutline, backspaceOutline, eye, eyeOff });
    focusField();
  }

  ngOnInit() {
    void this.readPin();
  }

  private async readPin() {
    try {
      // A forgotten PIN can be replaced only after a sign-in with a typed password. Otherwise,
      // anyone who holds the phone could set a new PIN.
      const isReplaced = this.signedInBy() === 'password' && (await this.vault.isPinForgotten());
      if (!isReplaced) this.storedPin = await this.vault.pin();
      this.registerNewPin.set(isReplaced || this.storedPin.length !== PIN_LENGTH);
    } catch {
      // If the stored PIN can't be read, don't let the user replace it.
      this.registerNewPin.set(false);
    }
    // If the user typed the whole PIN before the stored one had loaded, verify it now.
    if (this.enteredPin().length === PIN_LENGTH) void this.verifyPin();
  }

  protected onKey(event: KeyboardEvent) {
    if (/^\d$/.test(event.key)) this.press(event.key);
    else if (event.key === 'Backspace') this.erase();
  }

  protected press(key: string) {
    const entry = this.currentPin();
    if (key === 'showPin') return this.showPin.update((shown) => !shown);
    if (key === 'Clear') return entry.set('');
    if (entry().length < PIN_LENGTH) entry.update((digits) => digits + key);
    if (entry().length === PIN_LENGTH) void this.verifyPin();
  }

  protected erase() {
    this.currentPin().update((digits) => digits.slice(0, -1));
  }

  private async verifyPin() {
    if (this.registerNewPin() === undefined) return;
    if (!this.registerNewPin()) {
      if (this.pin() === this.storedPin) return this.accept();
      this.pin.set('');
      return this.showError('Incorrect PIN');
    }
    if (this.registerNewPinFirstScreen()) {
      this.showError('');
      return this.registerNewPinFirstScreen.set(false);
    }
    if (this.pin() !== this.pinConfirm()) {
      // The user may have mistyped the first entry, so ask for both again.
      this.pin.set('');
      this.pinConfirm.set('');
      this.registerNewPinFirstScreen.set(true);
      return this.showError("Entries didn't match");
    }
    try {
      await this.vault.setPin(this.pin());
    } catch {
      return this.showError(AppMessages.SOMETHING_WENT_WRONG);
    }
    this.storage.localSet(StorageKeys.PIN_ENABLED, true);
    this.accept();
  }

  private accept() {
    this.showError('');
    this.onForward.emit(this.userForm());
  }

  private showError(errorMessage: string) {
    this.userForm.update((form) => ({ ...form, errorMessage }));
  }

  protected async forgotPIN() {
    try {
      await this.vault.forgetPin();
    } catch {
      return this.showError(AppMessages.SOMETHING_WENT_WRONG);
    }
    await this.utility.displayGenericAlert({
      type: 'warning',
      message:
        'To reset your pin please authenticate with a password and change your pin in Edit Profile ->Security Settings',
    });
    this.onBackward.emit();
  }
}
