/*
 * Runs `SignInService` together with the real `DeviceVault` on a simulated phone. Each call of
 * `start` stands for a restart of the application: the services are created anew, and only stored
 * data carries over. The first group checks when the phone may use the credentials of its owner,
 * and the last test checks the time limit of a login request.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { DeviceVault } from '../core/device/device-vault';
import { PhoneShell } from '../core/device/phone-shell';
import { offlineInterceptor } from '../core/http/offline.interceptor';
import { LoginUserForm } from './login-user-form';
import { SignInService } from './sign-in.service';

/**
 * Serves both as stored credentials and as the values of the login form. `person` has the format
 * of the owner key in `enableBiometricId`.
 */
const anna = {
  username: 'anna.reed@harborline.test',
  password: 'Harbor!2023',
  person: 'harbor/anna.reed',
};

/** Starts the application on a phone. The storage of the phone's plugin is kept between starts. */
function start() {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([offlineInterceptor])),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: PhoneShell, useValue: { isPhone: true, hideKeyboard: () => undefined } },
    ],
  });
  return { vault: TestBed.inject(DeviceVault), signIn: TestBed.inject(SignInService) };
}

describe('a phone that recognizes its owner', () => {
  beforeEach(async () => {
    localStorage.clear();
    // Makes Anna the owner of the phone. Without an owner, `loadDeviceCredentials` returns before
    // it asks the vault.
    localStorage.setItem('enableBiometricId', anna.person);
    const { vault } = start();
    await vault.storeCredentials(anna);
    await vault.setPin('2580');
  });

  it('does not sign the owner in after they forgot the PIN, even after a restart', async () => {
    // Shows that the credentials can be loaded at first, so the undefined below is the effect of
    // `forgetPin`. Each step starts the application again, so the forgotten PIN has to be
    // remembered in storage, not in memory.
    expect(await start().signIn.loadDeviceCredentials()).toEqual(anna);
    await start().vault.forgetPin();
    expect(await start().signIn.loadDeviceCredentials()).toBeUndefined();
  });

  it('does not sign the owner in if they turned this off in an earlier version', async () => {
    // The credentials from the setup are still in the vault. The text "false" alone has to stop
    // the sign-in, because the service treats it as having no owner.
    localStorage.setItem('enableBiometricId', 'false');
    expect(await start().signIn.loadDeviceCredentials()).toBeUndefined();
  });

  it('asks only the owner for the PIN', async () => {
    const { signIn } = start();
    // The domain is in capitals here but in lower case in the stored owner key, so the comparison
    // has to ignore that difference.
    const needsPin = (UserId: string) => signIn.needsPin({ UserPrimaryDomain: 'HARBOR', UserId });
    expect(await needsPin('anna.reed')).toBe(true);
    expect(await needsPin('nora.park')).toBe(false);
  });

  it('deletes the stored credentials when it starts to recognize another user', async () => {
    const { vault, signIn } = start();
    // The callback selects the owners whose credentials are deleted. It doesn't match Anna here,
    // so hers stay. The second call does match her. `enableBiometricId` still names her then, so
    // the final undefined isn't due to a missing owner.
    await vault.deleteCredentials((owner) => owner !== anna.person);
    expect(await signIn.loadDeviceCredentials()).toEqual(anna);
    await vault.deleteCredentials((owner) => owner !== 'harbor/dan.eng');
    expect(await signIn.loadDeviceCredentials()).toBeUndefined();
  });
});

it('counts a sign-in without a response as failed after a minute', async () => {
  const { signIn } = start();
  // Has to come before `login`, because a timeout that is already running on the real clock
  // wouldn't react to the simulated time.
  vi.useFakeTimers();
  const answer = signIn.login({ ...new LoginUserForm(), ...anna }, 'password');
  // Nothing is awaited before this line, so `login` has to send its request synchronously.
  const call = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/login'));
  // The request is still open after 59 seconds, and one more second completes the minute. The
  // asynchronous variant also lets pending promises run between timers.
  await vi.advanceTimersByTimeAsync(59_000);
  expect(call.cancelled).toBe(false);
  await vi.advanceTimersByTimeAsync(1000);
  vi.useRealTimers();
  expect(await answer).toMatchObject({
    refusal: { message: 'Sorry! Login failed. Try again later.' },
  });
});
