import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PhoneShell } from '../device/phone-shell';
import { CloudDocumentStore } from '../cloud-store/cloud-document-store';
import { createQueue } from '../events/create-queue';
import { loaderHeader, noTokenRefreshContext } from '../http/request-options';
import { BADGE_REFRESH_PATH } from '../http/servers';
import { personKey, type DecodedUserData } from '../session/access-token';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

/** Entry in the list of devices. It assigns the push token of a device to a user. */
export interface DeviceRegistration {
  firebaseToken: string;
  userEmail: string;
  userGUID?: string;
  userPrimaryDomain: string;
  userId: string;
  platform: string;
  lastModifiedDate: Date;
  /** On phones only, like the next two fields. */
  deviceUUID?: string;
  manufacturer?: string;
  model?: string;
  /** In browsers only. */
  browser?: string;
}

const REGISTRY = 'users';

/** Manages the list of devices. The servers use it to find the push tokens of a user. */
@Service()
export class DeviceRegistry {
  private readonly http = inject(HttpClient);
  private readonly storage = inject(StorageService);
  private readonly shell = inject(PhoneShell);
  private readonly documents = inject(CloudDocumentStore);
  private readonly queue = createQueue();

  get baseUrl() {
    return this.storage.localGet(StorageKeys.BASE_URL, false) ?? '';
  }

  get firebaseToken() {
    return this.storage.localGet(StorageKeys.FIREBASE_TOKEN, false);
  }

  /**
   * The user that the device is registered to, in the format of `personKey`. Some messages for
   * this user may still arrive after they have signed out.
   */
  get person() {
    return this.storage.localGet(StorageKeys.PUSH_PERSON, false);
  }

  /** Registers the device for this user, and removes the registration of any other user. */
  checkFirebaseToken(firebaseToken: string, user: DecodedUserData) {
    console.log('Checking firebase token');
    const person = personKey(user.UserPrimaryDomain, user.UserId);
    this.storage.localSet(StorageKeys.PUSH_PERSON, person);
    return this.change(async () => {
      if (!firebaseToken) return;
      const registration = await this.describe(firebaseToken, user);
      await Promise.all([
        this.checkExistingToken(firebaseToken, user.UserGUID),
        this.checkExistingDevice(registration, user.UserGUID),
      ]);
    });
  }

  private async describe(firebaseToken: string, user: DecodedUserData) {
    const registration: DeviceRegistration = {
      firebaseToken,
      userEmail: (user.UserEmail ?? '').toLowerCase(),
      userGUID: user.UserGUID,
      userPrimaryDomain: user.UserPrimaryDomain,
      userId: user.UserId,
      platform: 'Desktop',
      lastModifiedDate: new Date(),
    };
    if (!this.shell.isPhone) return { ...registration, browser: navigator.userAgent };
    const { identifier, manufacturer, model, platform } = await this.shell.device();
    return { ...registration, platform, deviceUUID: identifier, manufacturer, model };
  }

  async checkExistingToken(firebaseToken: string, userGUID: string | undefined) {
    const devices = await this.devicesWith('firebaseToken', firebaseToken);
    await this.remove(devices.filter((device) => device.userGUID !== userGUID));
  }

  async checkExistingDevice(registration: DeviceRegistration, userGUID: string | undefined) {
    if (!registration.userEmail) return;
    const identity = this.shell.isPhone ? 'deviceUUID' : 'browser';
    const isKnown = (await this.devicesWith('userGUID', userGUID)).some(
      (device) =>
        device[identity] === registration[identity] &&
        device.firebaseToken === registration.firebaseToken,
    );
    if (!isKnown) await this.documents.add(REGISTRY, { ...registration });
    this.refreshBadge();
  }

  /**
   * Removes the registration of the device. The push token stays stored, because the next user of
   * the device needs it.
   */
  clearFirebaseToken() {
    const clear = async () => {
      const { firebaseToken } = this;
      if (firebaseToken) await this.remove(await this.devicesWith('firebaseToken', firebaseToken));
    };
    const isSignedIn = () => this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true;
    if (!navigator.onLine) {
      addEventListener('online', () => isSignedIn() || void this.change(clear), { once: true });
    }
    return this.change(clear);
  }

  /**
   * Asks the main server (not the access-governance server) to update the number on the app icon.
   */
  refreshBadge() {
    this.http
      .post(
        this.baseUrl + BADGE_REFRESH_PATH,
        {},
        { headers: loaderHeader(false), context: noTokenRefreshContext() },
      )
      .subscribe({ error: () => undefined });
  }

  /**
   * Runs changes of the registry one after the other, because a user may sign out while the device
   * is still being registered. Errors are only logged.
   */
  private change(step: () => Promise<void>) {
    return this.queue(step).catch((error: unknown) => console.warn(error));
  }

  private devicesWith(field: keyof DeviceRegistration, value: unknown) {
    return firstValueFrom(
      this.documents.collection<DeviceRegistration>(REGISTRY, { where: [[field, '==', value]] }),
    );
  }

  private remove(devices: { id: string }[]) {
    return Promise.all(devices.map(({ id }) => this.documents.delete(`${REGISTRY}/${id}`)));
  }
}
