import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, vi } from 'vitest';
import { DeviceVault } from '../../core/device/device-vault';
import { UtilityService } from '../../core/feedback/utility.service';
import { LoginUserForm } from '../login-user-form';
import { PinComponent } from './pin.component';

it.each([
  ['password', true, 'For added security'],
  ['password', false, 'Forgot PIN'],
  ['passwordless', true, 'Forgot PIN'],
])('with a PIN that is unreadable, after %s, forgotten %s: "%s"', async (by, isForgotten, text) => {
  const vault = {
    pin: () => Promise.reject(new Error('unreadable')),
    isPinForgotten: () => Promise.resolve(isForgotten),
  };
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: DeviceVault, useValue: vault },
      { provide: UtilityService, useValue: {} },
    ],
  });
  const pad = TestBed.createComponent(PinComponent);
  pad.componentRef.setInput('userForm', new LoginUserForm());
  pad.componentRef.setInput('signedInBy', by);
  await vi.waitFor(() => expect((pad.nativeElement as HTMLElement).textContent).toContain(text), {
    timeout: 4000,
  });
});
