import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it } from 'vitest';
import { DeviceVault } from '../core/device/device-vault';
import { PhoneShell } from '../core/device/phone-shell';
import { SignInService } from './sign-in.service';

const anna = { username: 'anna.reed@harborline.test', password: 'Harbor!2023' };

/** Starts the application on a phone. The plugin's store outlasts it. */
function start() {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: PhoneShell, useValue: { isPhone: true } },
    ],
  });
  return { vault: TestBed.inject(DeviceVault), signIn: TestBed.inject(SignInService) };
}

describe('a phone that recognises its owner', () => {
  beforeEach(async () => {
    localStorage.clear();
    localStorage.setItem('enableBiometricId', 'true');
    const { vault } = start();
    await vault.keepCredentials(anna);
    await vault.setPin('2580');
    await vault.setPinForgotten(false);
  });

  it('signs nobody in once the PIN is forgotten, also after a restart', async () => {
    expect(await start().signIn.credentialsOfDevice()).toEqual(anna);
    await start().vault.setPinForgotten(true);
    expect(await start().signIn.credentialsOfDevice()).toBeUndefined();
  });

  it('asks who came without a password for the PIN, but never to choose the first one', async () => {
    const { vault, signIn } = start();
    expect(await signIn.needsPin('passwordless')).toBe(true);
    await vault.setPin('');
    expect(await signIn.needsPin('passwordless')).toBe(false);
    expect(await signIn.needsPin('device')).toBe(true);
  });
});
