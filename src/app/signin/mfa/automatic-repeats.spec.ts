/*
 * Checks that each method can send the user back to the list once until `reset` is called. Neither
 * list contains the returning method itself, so the third call fails because of the remembered
 * method, not a used-up repeat.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import { AutomaticRepeats } from './automatic-repeats';

const { QUILLON_OTP: sms, QUILLON_EMAIL: email } = MfaProviderId;

it('stops two methods from repeating each other endlessly, until the user presses a button', () => {
  const repeats = TestBed.inject(AutomaticRepeats);
  expect(repeats.canReturnToList(sms, { [email]: true })).toBe(true);
  expect(repeats.canReturnToList(email, { [sms]: true })).toBe(true);
  expect(repeats.canReturnToList(sms, { [email]: true })).toBe(false);
  repeats.reset();
  expect(repeats.canReturnToList(sms, { [email]: true })).toBe(true);
});
