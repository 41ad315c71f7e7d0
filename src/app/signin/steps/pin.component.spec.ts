/*
 * Checks how the PIN step behaves when the stored PIN can't be read or arrives late. `openPad`
 * builds the step around a fake vault that has just the methods a test needs, and the tests then
 * watch the displayed text or `onForward`.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, vi } from 'vitest';
import { DeviceVault } from '../../core/device/device-vault';
import { UtilityService } from '../../core/feedback/utility.service';
import { LoginUserForm } from '../login-user-form';
import { PinComponent } from './pin.component';

function openPad(vault: Partial<DeviceVault>, signedInBy: string) {
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: DeviceVault, useValue: vault },
      { provide: UtilityService, useValue: {} },
    ],
  });
  const pad = TestBed.createComponent(PinComponent);
  // The inputs are required, so set them before the first change detection, when `ngOnInit` starts
  // reading the PIN.
  pad.componentRef.setInput('userForm', new LoginUserForm());
  pad.componentRef.setInput('user', { UserId: 'anna.reed' });
  pad.componentRef.setInput('signedInBy', signedInBy);
  return pad;
}

// Only the first case may set a new PIN: it skips `pin()` altogether. In the second, `pin()`
// rejects, and in the third the vault isn't even asked whether the PIN was forgotten, because no
// password was typed. Both end in the `catch` of `readPin`.
it.each([
  ['password', true, 'For added security'],
  ['password', false, 'Forgot PIN'],
  ['passwordless', true, 'Forgot PIN'],
])(
  'if the PIN is unreadable (sign-in by %s, PIN forgotten: %s), shows "%s"',
  async (by, isForgotten, text) => {
    const pad = openPad(
      {
        pin: () => Promise.reject(new Error('unreadable')),
        isPinForgotten: () => Promise.resolve(isForgotten),
      },
      by,
    );
    await vi.waitFor(() => expect((pad.nativeElement as HTMLElement).textContent).toContain(text), {
      timeout: 4000,
    });
  },
);

it('accepts a PIN that was typed before the stored PIN has loaded', async () => {
  const stored = Promise.withResolvers<string>();
  const pad = openPad({ pin: () => stored.promise }, 'passwordless');
  const passed = vi.fn();
  pad.componentInstance.onForward.subscribe(passed);
  pad.detectChanges();
  for (const key of '2580')
    (pad.nativeElement as HTMLElement).dispatchEvent(new KeyboardEvent('keydown', { key }));
  // All four digits are in, but `verifyPin` returns early while `registerNewPin` is undefined.
  expect(passed).not.toHaveBeenCalled();
  stored.resolve('2580');
  // `readPin` continues asynchronously after the promise resolves, finds four digits already
  // entered and verifies them itself.
  await vi.waitFor(() => expect(passed).toHaveBeenCalledOnce());
});
