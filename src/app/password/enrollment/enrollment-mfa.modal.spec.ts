import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it, vi } from 'vitest';
import { UtilityService } from '../../core/feedback/utility.service';
import { ENROLLMENT_TYPES } from '../../core/constants/enrollment-types';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import { EnrollmentMfaModal } from './enrollment-mfa.modal';

/** Opens the enrollment dialog with the offered providers. Every step is required by default. */
async function open(offered: MfaProviderId[], required = true) {
  localStorage.clear();
  localStorage.setItem('baseUrl', 'https://main.test');
  for (const row of ENROLLMENT_TYPES) {
    row.required = required;
    row.offeredIds = offered.filter((id) => row.providerIds.includes(id));
  }
  const dismiss = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      { provide: IonModalToken, useValue: { dismiss } },
    ],
  });
  const utility = TestBed.inject(UtilityService);
  const alert = vi.spyOn(utility, 'displayGenericAlert').mockResolvedValue(undefined);
  vi.spyOn(utility, 'ask').mockResolvedValue('Yes');
  const http = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(EnrollmentMfaModal);
  fixture.componentRef.setInput('offeredProviders', offered);
  const page = fixture.nativeElement as HTMLElement;
  const render = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  };
  await render();

  return {
    dismiss,
    page,
    heading: () => page.querySelector('form h2')?.textContent?.trim(),
    shownMessage: () =>
      alert.mock.lastCall?.[0].message ?? page.querySelector('.error')?.textContent,
    /**
     * Responds to the pending request of an enrollment step, and returns the body of that request.
     */
    respond: async (step: string, reply: object | null, status = 200) => {
      const request = http.expectOne(({ url }) => url.endsWith(`/KEYHOLD/${step}`));
      request.flush(reply, { status, statusText: 'Answer' });
      await render();
      return request.request.body as Record<string, unknown>;
    },
    type: async (label: string, value: string) => {
      const field = [...page.querySelectorAll('ion-input')].find((each) => each.label === label);
      field!.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
      await render();
      return field!.value;
    },
    press: async (name: string) => {
      const buttons = [...page.querySelectorAll('ion-button')];
      buttons.find(({ textContent }) => textContent?.trim() === name)!.click();
      await render();
    },
  };
}

it('shows each enrollment step once, in the order of `ENROLLMENT_TYPES`', async () => {
  const { respond, dismiss, heading, press } = await open([0, 1, 13, 21, 8, 9], false);
  const headings = [];
  while (!dismiss.mock.calls.length) {
    const now = heading();
    headings.push(now);
    if (now === 'Quillon Questions Enrollment') {
      await respond('questionsconfig', { returnCode: 0, numberQuestions: 1, existingValues: null });
    } else {
      await respond('initiate', { returnCode: 0, isEnrolled: true, existingValues: { Phone: '' } });
    }
    if (now === 'Google Authenticator Enrollment') await respond('submit', { returnCode: 13 });
    await press('Continue');
  }
  expect(headings).toEqual([
    'Quillon Questions Enrollment',
    'Quillon SMS Enrollment',
    'Duo Enrollment',
    'Ping ID Push Enrollment',
    'Google Authenticator Enrollment',
  ]);
  expect(dismiss).toHaveBeenCalledWith(true);
});

it('sends only newly typed answers, by slot number starting at 0', async () => {
  const { respond, press, shownMessage, type } = await open([MfaProviderId.QUILLON_QUESTIONS]);
  await respond('questionsconfig', {
    returnCode: 0,
    questions: { 1: 'Color?', 2: 'City?', 3: 'Pet?' },
    numberQuestions: 3,
    existingValues: { 1: 3, 2: '2' },
  });
  await type('Answer 1', 'café');
  await type('Answer 3', 'rex');
  await press('Continue');
  expect(
    await respond('validatequestions', { returnCode: -1, resultMessage: 'Choose one.' }),
  ).toEqual({
    authenticationSessionToken: '',
    authType: 0,
    answers: { 0: { q: 3, a: btoa('café') }, 2: { q: null, a: btoa('rex') } },
  });
  expect(shownMessage()).toBe('Choose one.');
});

it.each([
  ['initiate', 200],
  ['submit', 200],
  ['submit', 400],
])(
  'closes if the response to "%s" (status %i) reports that the session has expired',
  async (step, status) => {
    const { respond, dismiss, press, shownMessage, type } = await open([MfaProviderId.QUILLON_OTP]);
    if (step === 'submit') {
      await respond('initiate', { returnCode: 0, isEnrolled: false });
      await type('Mobile', '555 0101');
      await press('Send me a SMS');
    }
    await respond(step, { returnCode: 7, resultMessage: 'Too late.' }, status);
    expect(shownMessage()).toBe('Too late.');
    expect(dismiss).toHaveBeenCalledExactlyOnceWith();
  },
);

it.each([
  [MfaProviderId.QUILLON_OTP, 'Mobile', 'Send me a SMS', 11, 'outOfBandOTPValue'],
  [
    MfaProviderId.PING_EMAIL,
    'Email Address',
    'Send Validation Code Now',
    undefined,
    'thirdPartyOtpValue',
  ],
])(
  'requests a code for method %i, and sends the code that the user enters',
  async (id, label, send, Device, codeField) => {
    const { respond, dismiss, press, shownMessage, type } = await open([id]);
    await respond('initiate', { returnCode: 0, isEnrolled: false });
    await press(send);
    expect(shownMessage()).toBe(`Please fill your ${label}`);
    await type(label, 'x@y.test');
    await press('Continue');
    expect(shownMessage()).toContain('This step is required.');

    await press(send);
    const isOwn = id === MfaProviderId.QUILLON_OTP;
    const token = { [isOwn ? 'outOfBandSessionToken' : 'thirdPartyEnrollmentToken']: 'token' };
    const sent = await respond('submit', { returnCode: 0, ...token });
    expect([sent['Value'], sent['Device']]).toEqual(['x@y.test', Device]);
    // An input method may still be composing full-width digits, so the field must not convert them.
    expect(await type('Code', '１２３４')).not.toBe('1234');
    await press('Continue');
    expect(await respond('validate', { returnCode: 0 })).toEqual({
      authType: id,
      authenticationSessionToken: '',
      Value: 'x@y.test',
      [codeField]: '1234',
      ...token,
    });
    expect(dismiss).toHaveBeenCalledWith(true);
  },
);

it.each([
  [0, true, undefined],
  [13, true, undefined],
  [5, false, 'This step is required.'],
  [107010, false, 'Wrong code'],
])(
  'with return code %i, the validation of an authenticator app completes the step: %s',
  async (returnCode, isDone, text) => {
    const { respond, dismiss, press, shownMessage, type } = await open([MfaProviderId.GOOGLE_OTP]);
    await respond('initiate', { returnCode: 0, isEnrolled: false });
    await respond('submit', { returnCode: 0, qrCodeData: '', clearData: 'KEY' });
    await press('Continue');
    expect(shownMessage()).toBe('Security code field must not be blank.');
    await type('Security code', '123456');
    await press('Continue');
    await respond('validate', { returnCode, resultMessage: 'Wrong code' });
    expect(dismiss.mock.calls.length > 0).toBe(isDone);
    if (text) expect(shownMessage()).toContain(text);
  },
);

it('shows the key before the QR code, and a general message if the validation fails', async () => {
  const { respond, page, press, shownMessage, type } = await open([MfaProviderId.GOOGLE_OTP]);
  await respond('initiate', { returnCode: 0 });
  await respond('submit', { returnCode: 0, qrCodeData: 'AAAA', clearData: 'KEY' });
  expect(page.querySelector<HTMLElement>('h3:has(+ .scan img)')?.innerText).toBe(
    'Scan the QR Code or enter the Token in the app KEY:',
  );
  await type('Security code', '123456');
  await press('Continue');
  await respond('validate', { resultMessage: 'Stack overflow' }, 500);
  expect(shownMessage()).toBe('Security code validation failed.');
});

it.each([{}, { 1: null }, { 1: '' }, { 1: -1 }])(
  'treats existing values of %j as no stored question',
  async (existingValues) => {
    const { respond, page, press, shownMessage } = await open([MfaProviderId.QUILLON_QUESTIONS]);
    const questions = { 1: 'Color?' };
    await respond('questionsconfig', {
      returnCode: 0,
      questions,
      numberQuestions: 1,
      existingValues,
    });
    expect(page.querySelector('ion-input')?.value).toBe('');
    await press('Continue');
    expect(shownMessage()).toContain('This step is required.');
  },
);

it('completes only one step if the user presses "Continue" twice quickly', async () => {
  const { respond, dismiss, heading, page, press } = await open([1, 2], false);
  await respond('initiate', { returnCode: 0 });
  page.querySelector('form')?.requestSubmit();
  await press('Continue');
  expect(heading()).toBe('Quillon Email Enrollment');
  expect(dismiss).not.toHaveBeenCalled();
});

it('shows an error message if the response is empty', async () => {
  const { respond, shownMessage } = await open([MfaProviderId.IVR_PHONE]);
  await respond('initiate', null);
  expect(shownMessage()).toBe('Something went wrong.');
});

it.each([
  [MfaProviderId.DUO_PUSH, 'submit', 500],
  [MfaProviderId.OKTA_PUSH, 'validate', 500],
  [MfaProviderId.OKTA_PUSH, 'validate', 200],
])(
  'lets users skip method %i after a failed "%s" (status %i) only if the step is optional',
  async (id, step, status) => {
    for (const isRequired of [true, false]) {
      const { respond, dismiss, press } = await open([id], isRequired);
      const link = { thirdPartyEnrollmentLink: 'https://portal.test' };
      await respond('initiate', { returnCode: 0, isEnrolled: false, ...link });
      if (step === 'validate') await respond('submit', { returnCode: 0, clearData: 'KEY' });
      await press('Continue');
      await respond(step, { returnCode: -9 }, status);
      expect(dismiss.mock.calls.length > 0).toBe(!isRequired);
      TestBed.resetTestingModule();
    }
  },
);

it('requests the questions again if the first request failed', async () => {
  const { respond, page, press } = await open([MfaProviderId.QUILLON_QUESTIONS]);
  await respond('questionsconfig', null, 500);
  await press('Continue');
  await respond('questionsconfig', {
    returnCode: 0,
    questions: { 1: 'Color?' },
    numberQuestions: 1,
  });
  expect(page.querySelectorAll('ion-input')).toHaveLength(1);
});

it('congratulates the user only if they have enrolled with Duo', async () => {
  const { respond, dismiss, press, shownMessage } = await open([MfaProviderId.DUO_PUSH], false);
  await respond('initiate', { returnCode: 0, thirdPartyEnrollmentLink: 'https://duo.test' });
  await press('Verify Enrollment');
  await respond('submit', { returnCode: 0, isEnrolled: false });
  expect(shownMessage()).toContain('You should complete the enrollment');
  await press('Verify Enrollment');
  await respond('submit', { returnCode: 0, isEnrolled: true });
  expect(shownMessage()).toContain('Congratulations!');
  expect(dismiss).not.toHaveBeenCalled();
});

it('completes the VIP step only after the security code was validated', async () => {
  const { respond, dismiss, press, shownMessage, type } = await open([MfaProviderId.SYMANTEC_OTP]);
  await respond('initiate', { returnCode: 0 });
  await type('Credential Id', 'SYMC 1');
  await press('Continue');
  await respond('submit', { returnCode: 0 });
  await type('Security code', '000000');
  await press('Continue');
  await respond('validate', { returnCode: 106009, resultMessage: 'Wrong code' });
  expect(shownMessage()).toBe('Wrong code');
  await press('Continue');
  await respond('validate', { returnCode: 0 });
  expect(dismiss).toHaveBeenCalledWith(true);
});

it('skips a VIP enrollment that cannot start, and accepts an unchanged phone', async () => {
  const { respond, dismiss, heading, press, shownMessage } = await open([16, 27]);
  await respond('initiate', null, 500);
  expect(shownMessage()).toBe('VIP enrollment could not be started.');
  expect(heading()).toBe('IVR Phone Enrollment');
  await respond('initiate', { returnCode: 0, existingValues: { phone: '555 0101', pin: '1234' } });
  await press('Continue');
  expect(dismiss).toHaveBeenCalledWith(true);
});
