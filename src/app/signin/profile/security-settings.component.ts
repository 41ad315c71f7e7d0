import { Component, inject, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { IonInputPasswordToggle } from '@ionic/angular/ion-input-password-toggle';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { DeviceVault } from '../../core/device/device-vault';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { passwordlessKey } from '../passwordless-key';

/** Lets users choose how they sign in on this device. Changes are saved immediately. */
@Component({
  selector: 'app-security-settings',
  imports: [IonInput, IonInputPasswordToggle, IonItem, IonList, IonToggle],
  templateUrl: './security-settings.component.html',
  styles: `
    :host > ion-list {
      margin-block: 0;
    }
    .head {
      --min-height: 0;
      --inner-padding-bottom: 0;
    }
    .inner {
      --padding-start: var(--space-6);
    }
    ion-input {
      --border-width: 0;
    }
  `,
})
export class SecuritySettingsComponent {
  private readonly storage = inject(StorageService);
  private readonly vault = inject(DeviceVault);
  private readonly auth = inject(AuthService);
  private readonly userKey = this.auth.domainUserId;
  private readonly passwordlessKey = passwordlessKey(this.auth.account);

  protected readonly isMobile = this.vault.isSupported;
  protected readonly showChatbot = signal(this.isOn(StorageKeys.SHOW_CHATBOT));
  protected readonly passwordlessEnabled = signal(this.isOn(this.passwordlessKey));
  /**
   * Whether the phone recognizes the signed-in user. False if it recognizes another user, because a
   * phone can recognize only one.
   */
  protected readonly bioIdEnabled = signal(
    this.isMobile &&
      this.storage.localGet(StorageKeys.BIOMETRIC_ID_ENABLED, false) === this.userKey,
  );
  protected readonly pinEnabled = signal(this.bioIdEnabled() && this.isOn(StorageKeys.PIN_ENABLED));
  protected readonly pin = signal('');
  protected readonly isPinRefused = signal(false);

  constructor() {
    if (this.bioIdEnabled()) void this.readPin();
  }

  private isOn(key: string) {
    return this.storage.localGet<boolean>(key) === true;
  }

  private async readPin() {
    const pin = await this.vault.pin().catch(() => '');
    this.pin.update((typed) => typed || pin);
  }

  protected onChatbotStateChange(isOn: boolean) {
    this.showChatbot.set(isOn);
    this.storage.localSet(StorageKeys.SHOW_CHATBOT, isOn);
  }

  protected onPasswordlessStateChanged(isOn: boolean) {
    this.setPasswordless(isOn);
    if (!isOn || !this.bioIdEnabled()) return;
    this.setBioId(false);
    this.onPinStateChange(false);
  }

  protected onBioIdStateChanged(isOn: boolean) {
    if (isOn) this.setPasswordless(false);
    this.setBioId(isOn);
    this.onPinStateChange(isOn);
    if (!isOn) return;
    void this.vault.deleteCredentials((owner) => owner !== this.userKey);
    // If the user hasn't entered a valid PIN yet, store an empty one. They then have to set a PIN
    // when they next sign in.
    void this.vault.setPin(isPin(this.pin()) ? this.pin() : '');
  }

  protected onPinStateChange(isOn: boolean) {
    this.pinEnabled.set(isOn);
    this.storage.localSet(StorageKeys.PIN_ENABLED, isOn);
  }

  /**
   * Saves the PIN as soon as it is complete. Waiting for `ionChange` isn't safe, because that event
   * isn't emitted if the user leaves the page while the field is focused.
   */
  protected onPinInput(text: string) {
    this.pin.set(text);
    if (!isPin(text)) return;
    this.isPinRefused.set(false);
    void this.vault.setPin(text);
  }

  protected onPinChange() {
    this.isPinRefused.set(!!this.pin() && !isPin(this.pin()));
  }

  private setPasswordless(isOn: boolean) {
    this.passwordlessEnabled.set(isOn);
    this.storage.localSet(this.passwordlessKey, isOn);
  }

  private setBioId(isOn: boolean) {
    this.bioIdEnabled.set(isOn);
    if (isOn) this.storage.localSet(StorageKeys.BIOMETRIC_ID_ENABLED, this.userKey);
    else this.storage.localRemove(StorageKeys.BIOMETRIC_ID_ENABLED);
  }
}

function isPin(text: string) {
  return /^\d{4}$/.test(text);
}
