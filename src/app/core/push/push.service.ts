import { Service } from '@angular/core';
import type { DecodedUserData } from '../session/access-token';

/** Push messages of this device, and the registry that says whose they are. */
@Service()
export class PushService {
  readonly setUpFCM = (loggedIn: boolean) => Promise.resolve(loggedIn);

  readonly checkFirebaseToken = (pushToken: string, user: DecodedUserData) =>
    Promise.resolve([pushToken, user]);

  /** Stops listening. */
  readonly logout = () => undefined;

  /** Takes the device off the registry. */
  readonly clearFirebaseToken = () => Promise.resolve();
}
