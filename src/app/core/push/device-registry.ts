import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PhoneShell } from '../device/phone-shell';
import { CloudDocumentStore } from '../cloud-store/cloud-document-store';
import { createQueue } from '../events/create-queue';
import { loaderHeader, noRefresh } from '../http/request-options';
import { BADGE_REFRESH_PATH } from '../http/servers';
import { personKey, type DecodedUserData } from '../session/access-token';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

/** Says whose device it is that has a push token. */
export interface DeviceRegistration {
  firebaseToken: string;
  userEmail: string;
  userGUID?: string;
  userPrimaryDomain: string;
  userId: string;
  platform: string;
  lastModifiedDate: Date;
  /** These three on phones only. */
  deviceUUID?: string;
  manufacturer?: string;
  model?: string;
  /** In browsers only. */
  browser?: string;
}

const REGISTRY = 'users';

/** Keeps the list of devices by which the servers find a person's push tokens. */
@Service()
export class DeviceRegistry {
  private readonly http = inject(HttpClient);
  private readonly storage = inject(StorageService);
  private readonly shell = inject(PhoneShell);
  private readonly documents = inject(CloudDocumentStore);
  private readonly inTurn = createQueue();

  get baseUrl() {
    return this.storage.localGet(StorageKeys.BASE_URL, false) ?? '';
  }

  get firebaseToken() {
    return this.storage.localGet(StorageKeys.FIREBASE_TOKEN, false);
  }

  /** Whose messages the device receives. After a sign-out some may still come. */
  get person() {
    return this.storage.localGet(StorageKeys.PUSH_PERSON, false);
  }

  /** Makes the device this person's, and nobody else's. */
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

  /** The token itself stays: it is the device's, and serves whoever signs in next. */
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

  /** Lets the main server count anew what shows on the application's icon. */
  refreshBadge() {
    this.http
      .post(
        this.baseUrl + BADGE_REFRESH_PATH,
        {},
        { headers: loaderHeader(false), context: noRefresh() },
      )
      .subscribe({ error: () => undefined });
  }

  /** Somebody may sign out while they are still being registered. Nobody is told when the registry refuses. */
  private change(step: () => Promise<void>) {
    return this.inTurn(step).catch((error: unknown) => console.warn(error));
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
