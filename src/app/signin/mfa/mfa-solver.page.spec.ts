/*
 * Tests MfaSolverPage against a fake HTTP backend, once for each of the four MFA flows in `flows`.
 * `open` fills the storage, creates the page and returns helpers. A test then answers the requests
 * in the order in which the page sends them, types codes, and compares `outcome` with what the
 * user should notice. Dialog texts collect in `dialogMessages`, which all pages opened in one test
 * share. A test that opens a second page must reset the TestBed first.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { UtilityService } from '../../core/feedback/utility.service';
import { helpDeskSessionInterceptor } from '../../core/http/help-desk-session.interceptor';
import { MenuItems } from '../../core/constants/menu-items';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import { ReturnCode } from '../../core/constants/return-codes';
import { MfaSolverPage } from './mfa-solver.page';
import { resetStorage } from '../../core/testing/device.fixture';
import { eventually } from '../../core/testing/eventually.fixture';

/**
 * Target of the wildcard route, so that a navigation to any address succeeds and `Router.url`
 * shows where the page went.
 */
@Component({ template: '' })
class OtherPage {}

/**
 * Requests of each MFA flow: `step` sends a step, and `list` loads the remaining methods. `wrap`
 * converts a response to the format of the flow.
 */
const flows = {
  'signed in': {
    address: 'pm/unlock',
    step: /^POST .*khAuthSession\/token/,
    list: /^GET .*khAuthSession\/token/,
    wrap: (reply: unknown) => reply,
  },
  'locked out': {
    address: 'pm/unlock',
    step: /mfa\/action$/,
    list: /mfa\/picklist$/,
    // The reply sits under `result`, so `{ returnCode: 7 }` arrives as `{ success: true, result: {
    // returnCode: 7 } }`.
    wrap: (result: unknown) => ({ success: true, result }),
  },
  'help desk': {
    address: 'hd/unlock',
    step: /helpdesk-auth\/auth$/,
    list: /helpdesk-auth\/picklist$/,
    // The outer `returnCode` belongs to the help-desk request itself and the inner one to the MFA
    // step. A refusal such as 7 therefore arrives inside an envelope that reports 0.
    wrap: (innerResponse: unknown) => ({ returnCode: 0, innerResponse }),
  },
  'help desk, to verify': {
    address: 'hd/verify',
    step: /helpdesk-auth\/auth$/,
    list: /helpdesk-auth\/picklist$/,
    wrap: (innerResponse: unknown) => ({ returnCode: 0, innerResponse }),
  },
};
type FlowName = keyof typeof flows;

const { SUCCESS, UNKNOWN_FAILURE, USER_ALREADY_AUTHENTICATED } = ReturnCode;
/**
 * A successful reply with a null list means that the user has completed the last required method.
 */
const noMethodsLeft = { returnCode: SUCCESS, authenticationPickList: null };
const oneMethodLeft = { returnCode: SUCCESS, authenticationPickList: { 2: true } };

describe('the page of an MFA method', () => {
  const dialogMessages: string[] = [];

  beforeEach(() => {
    dialogMessages.length = 0;
  });

  /** Opens the page in an MFA flow, while the server sends a code to the user's phone. */
  async function open(name: FlowName, id: number = MfaProviderId.QUILLON_OTP) {
    const flow = flows[name];
    // For example, 'hd/verify' becomes the route parameters `module` = 'hd' and `sub-module` =
    // 'verify', which the page uses to look up its flow.
    const [module, subModule] = flow.address.split('/');
    // The tokens below put this Base64 text between two dots, where a JWT has its payload. The
    // header and the signature stay empty.
    const user = btoa(JSON.stringify({ UserId: 'anna.reed', UserPrimaryDomain: 'HARBOR' }));
    // One set of values serves all flows. Only `loggedIn` and the menu entry in `pmVerification`
    // depend on the flow that is opened.
    const stored = {
      baseUrl: 'https://main.test',
      loggedIn: String(name !== 'locked out'),
      accessToken: `.${user}.`,
      anonPmToken: `.${user}.`,
      anonUserData: '{"email":"anna.reed@harborline.test"}',
      targetUser: '{"domain":"HARBOR","userId":"hugo.ivy","userGuid":"1"}',
      pmSessionId: 'token',
      pmVerification: JSON.stringify({
        user: 'harbor/anna.reed',
        entry: MenuItems.menuItems.find((entry) => entry.subModule === subModule)?.id,
      }),
      hdSessionId: 'token',
    };
    // Runs before the TestBed creates any service, so that a service which reads the storage on
    // creation already finds these values.
    resetStorage(stored);

    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideHttpClient(withInterceptors([helpDeskSessionInterceptor])),
        provideHttpClientTesting(),
        provideRouter([{ path: '**', component: OtherPage }]),
        {
          provide: ActivatedRoute,
          useValue: { snapshot: { params: { module, 'sub-module': subModule, id } } },
        },
      ],
    });
    const utility = TestBed.inject(UtilityService);
    // `void` discards the new array length that `push` returns, so the promise resolves to
    // undefined. Code that awaits an answer from `ask` gets a falsy one.
    const recordMessage = ({ message }: { message: string }) =>
      Promise.resolve(void dialogMessages.push(message));
    vi.spyOn(utility, 'displayGenericAlert').mockImplementation(recordMessage);
    // Questions stay open, because the user doesn't press a button.
    vi.spyOn(utility, 'ask').mockImplementation((options) => {
      // The text is recorded in both cases. A dialog without buttons closes at once, while one
      // with buttons returns a promise that never settles, so nothing after its `await` runs.
      const closed = recordMessage(options);
      return options.buttons ? new Promise(() => undefined) : closed;
    });
    // No navigation has taken place in this router yet, so the constructor finds neither a current
    // nor a last one and sets `isReloaded` to false.
    const fixture = TestBed.createComponent(MfaSolverPage);
    const page = fixture.nativeElement as HTMLElement;
    const http = TestBed.inject(HttpTestingController);
    const render = async () => {
      // Each turn lets pending promises and timers run, and then refreshes the view. Several turns
      // are needed because a refresh can start work, such as a navigation, whose result only a
      // later refresh displays.
      for (let turn = 0; turn < 3; turn++) {
        await new Promise((resolve) => setTimeout(resolve));
        TestBed.tick();
      }
    };
    // `match` also removes the requests it finds from the controller, so each request can be found
    // only once. The method is part of the tested text because signed-in users send their steps
    // and load the list at the same URL, with POST and GET.
    const match = (pattern: RegExp) =>
      http.match(({ method, urlWithParams }) => pattern.test(`${method} ${urlWithParams}`));
    // Waits until exactly one request matches. The callback has to return the requests it found,
    // because a second search would no longer find them.
    const respond = async (pattern: RegExp, reply: unknown, status = 200) => {
      const [request] = await eventually(() => {
        const found = match(pattern);
        expect(found).toHaveLength(1);
        return found;
      });
      // The testing backend demands a `statusText` for any status other than 200. A status such as
      // 500 reaches the page as an HTTP error.
      request.flush(reply as object, { status, statusText: 'Answer' });
      await render();
    };

    // No Ionic outlet exists in this test to call the lifecycle hook, and without it the page has
    // no challenge and shows no method.
    fixture.componentInstance.ionViewWillEnter();
    await render();
    return {
      // Takes the waiting step requests out of the controller, so `respondToStep` can't answer
      // them afterwards.
      steps: () => match(flow.step),
      respondToStep: (reply: unknown, status?: number) =>
        respond(flow.step, flow.wrap(reply), status),
      respondToList: (reply: unknown, status?: number) =>
        respond(flow.list, flow.wrap(reply), status),
      // Sends the reply as it is, without `wrap`, for tests that need a special envelope or a
      // request outside the two patterns of the flow.
      respondWith: (pattern: 'step' | 'list' | RegExp, reply: unknown, status?: number) =>
        respond(pattern instanceof RegExp ? pattern : flow[pattern], reply, status),
      // Enters the code and presses Enter. An empty code asks the server for another one.
      type: async (code: string) => {
        const field = page.querySelector('ion-input')!;
        field.dispatchEvent(new CustomEvent('ionInput', { detail: { value: code } }));
        field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
        await render();
      },
      /** Returns the visible message about a sent code. */
      codeMessage: () =>
        page.querySelector<HTMLElement>('app-mfa-challenge [role=status]')?.innerText,
      /**
       * Returns what the user notices: the URL of a new page, the text of a dialog, or an error
       * message.
       */
      outcome: () => {
        // The URL stays '/' until the page navigates, so it is left out. After a redirect with a
        // dialog, the result looks like '/pm/unlock/mfa-selector | MFA Session expired. …'.
        const { url } = TestBed.inject(Router);
        const text = page.querySelector('.error')?.textContent?.trim();
        return [url === '/' ? '' : url, ...dialogMessages, text].filter(Boolean).join(' | ');
      },
    };
  }

  const flowNames = Object.keys(flows) as FlowName[];
  // The help-desk flows end with a question on the same page, so their outcome is the text of a
  // dialog instead of a URL.
  const successOutcomes: Record<FlowName, string> = {
    'signed in': '/pm/unlock/connectors',
    'locked out': '/pm/unlock/connectors',
    'help desk': 'Saved their bacon. Do you want to manage other user?',
    'help desk, to verify': 'You are awesome! Do you want to verify other user?',
  };
  const unverified = "We weren't able to verify. Check if you received the confimation";
  const expired = 'MFA Session expired. Please select your MFA provider again.';

  for (const name of flowNames) {
    const { address } = flows[name];
    // The first two rows differ only in the server's text: a real reason is shown as it is, but
    // the generic 'error, check returnCode' is replaced. The last two rows end the session, so the
    // user returns to the selector.
    const refusals: [reply: object, outcome: string][] = [
      [{ returnCode: 109002, resultMessage: 'No.' }, 'No.'],
      [{ returnCode: 109002, resultMessage: 'error, check returnCode' }, unverified],
      [{ returnCode: 109002 }, 'Something went wrong. Please try again later.'],
      [{ returnCode: 102004 }, 'Your answer to this question is incorrect. Try again.'],
      [{ returnCode: 7 }, `/${address}/mfa-selector | ${expired}`],
      [{ returnCode: 102000 }, `/${address}/mfa-selector | ${expired}`],
    ];
    it.each(refusals)(`${name}: %j does not open the next page`, async (reply, outcome) => {
      const { respondToStep, type, outcome: currentOutcome } = await open(name);
      // Answers the request that sends the code, which the page makes on its own when it opens.
      // Only the next step carries the typed code.
      await respondToStep({ returnCode: SUCCESS });
      await type('9999');
      await respondToStep(reply);
      expect(currentOutcome()).toContain(outcome);
      expect(currentOutcome()).not.toContain(successOutcomes[name]);
    });

    it(`${name}: only the last method opens the next page`, async () => {
      const last = await open(name);
      await last.respondToStep({ returnCode: SUCCESS });
      await last.type('1234');
      // This code also counts as a completed method here: the page goes on to load the list of
      // remaining methods.
      await last.respondToStep({ returnCode: ReturnCode.DUO_DEVICE_FACTOR_CONFLICT });
      await last.respondToList(noMethodsLeft);
      // Only this flow sends one more request, the unlock action, before it reports success. The
      // flow that verifies a user finishes without it.
      if (name === 'help desk') {
        await last.respondWith(/helpdesk-action\/unlock/, { returnCode: 0 });
      }
      expect(last.outcome()).toBe(successOutcomes[name]);

      // `open` can't configure a TestBed that is already in use. The messages are emptied by hand,
      // because `beforeEach` runs only once for the whole test.
      TestBed.resetTestingModule();
      dialogMessages.length = 0;
      const first = await open(name);
      await first.respondToStep({ returnCode: SUCCESS });
      await first.type('1234');
      await first.respondToStep({ returnCode: SUCCESS });
      await first.respondToList(oneMethodLeft);
      expect(first.outcome()).toBe(`/${address}/mfa-selector`);
    });

    it(`${name}: a method stays complete if the remaining ones fail to load`, async () => {
      const { respondToStep, respondToList, respondWith, type, outcome } = await open(name);
      await respondToStep({ returnCode: SUCCESS });
      await type('1234');
      await respondToStep({ returnCode: SUCCESS });
      await respondToList(null, 500);
      expect(outcome()).toBe('Something went wrong. Please try again later.');
      // Pressing Enter again must request only the list. If the page sent the code a second time,
      // `respondToList` would find no request and the test would fail.
      await type('1234');
      await respondToList(noMethodsLeft);
      if (name === 'help desk') await respondWith(/helpdesk-action\/unlock/, { returnCode: 0 });
      expect(outcome()).toBe(successOutcomes[name]);
    });

    it(`${name}: repeats a request at most once for each button press`, async () => {
      const { respondToStep, steps, type, outcome } = await open(name);
      await respondToStep({ returnCode: SUCCESS });
      await type('0000');
      await respondToStep({ returnCode: ReturnCode.VOND_OTP_PIN_EXPIRED });
      // Answers the automatic repetition that the first expiry triggered. The second expiry must
      // lead to an error message instead of a third request, which the empty `steps()` confirms.
      await respondToStep({ returnCode: ReturnCode.VOND_OTP_PIN_EXPIRED });
      expect(steps()).toHaveLength(0);
      expect(outcome()).toBe('Your One Time Password expired. Try again.');
    });
  }

  it.each([
    ['locked out', 'you'],
    ['help desk', 'the user'],
  ] as const)('%s: reports only codes that were sent', async (name, recipient) => {
    const { codeMessage, respondToStep, respondToList, type } = await open(name);
    const hint = 'For another one, select "Continue" with an empty field.';
    // The status element exists before any code was sent, but it is empty.
    expect(codeMessage()).toBe('');
    await respondToStep({ returnCode: SUCCESS });
    expect(codeMessage()).toBe(`We sent ${recipient} a code. ${hint}`);
    await type('');
    // The old message disappears as soon as another code is requested, and returns only if the
    // server confirms it.
    expect(codeMessage()).toBe('');
    await respondToStep({ returnCode: 109002, resultMessage: 'No.' });
    expect(codeMessage()).toBe('');
    await type('');
    await respondToStep({ returnCode: SUCCESS });
    await type('1234');
    // The message remains while the typed code is being checked. It says "new", because this is
    // the second code that was sent.
    expect(codeMessage()).toBe(`We sent ${recipient} a new code. ${hint}`);
    await respondToStep({ returnCode: SUCCESS });
    await respondToList(null, 500);
    // "Continue" now only loads the remaining methods.
    expect(codeMessage()).toBe('');
  });

  it.each([
    ['an error in the list of methods', undefined, 500],
    ['an expired help-desk session', { returnCode: -7 }, 200],
    ['a failure without a reason', { returnCode: UNKNOWN_FAILURE }, 200],
    ['a list with a remaining method', { returnCode: 0, innerResponse: oneMethodLeft }, 200],
    ['an expired MFA session', { returnCode: 0, innerResponse: { returnCode: 7 } }, 200],
  ])('does not verify the user after %s', async (_, list, status) => {
    const { respondToStep, respondWith, type, outcome } = await open('help desk, to verify');
    await respondToStep({ returnCode: SUCCESS });
    await type('1234');
    await respondToStep({ returnCode: USER_ALREADY_AUTHENTICATED });
    // The list goes out unwrapped, because the cases also vary the outer envelope: -7 there is an
    // expired help-desk session, whereas 7 inside `innerResponse` is an expired MFA session. A
    // missing list is sent as null.
    await respondWith('list', list ?? null, status);
    // The user must notice something in each case, so an empty outcome would also be a failure.
    expect(outcome()).not.toBe('');
    expect(outcome()).not.toContain('awesome');
  });

  it.each(['signed in', 'locked out', 'help desk'] as const)(
    '%s: stays on a method that is still required after a repetition',
    async (name) => {
      const { respondToStep, outcome } = await open(name);
      await respondToStep({ returnCode: ReturnCode.VOND_OTP_PIN_EXPIRED });
      // The repetition fails without a reason, but its list isn't empty. The user must stay on the
      // page and see the message about the expired code from the first reply.
      await respondToStep({ returnCode: UNKNOWN_FAILURE, authenticationPickList: { 1: true } });
      expect(outcome()).toBe('Your One Time Password expired. Try again.');
    },
  );

  it('shows the error to signed-in users, and the sign-in page to others', async () => {
    const signedIn = await open('signed in');
    await signedIn.respondToStep({ resultMessage: 'The phone is off.' }, 500);
    expect(signedIn.outcome()).toBe('The phone is off.');

    TestBed.resetTestingModule();
    const lockedOut = await open('locked out');
    await lockedOut.respondToStep(null, 500);
    expect(lockedOut.outcome()).toContain('/login');
  });

  it('sends no request for methods that start with an action of the user', async () => {
    for (const id of [MfaProviderId.GOOGLE_OTP, MfaProviderId.QUILLON_FACE]) {
      // `open` would normally trigger the first step by itself. These methods wait until the user
      // enters a code or presses the button.
      const { steps } = await open('signed in', id);
      expect(steps()).toHaveLength(0);
      TestBed.resetTestingModule();
    }
  });
});
