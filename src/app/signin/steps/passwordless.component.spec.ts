/*
 * Checks that a passwordless sign-in falls back to the password step when the server's first reply
 * can't be used. Creating the component and running change detection starts the session request,
 * `answer` replies to it, and the test then looks at two mocks: what was emitted through
 * `onForward` and which alert was shown.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { UtilityService } from '../../core/feedback/utility.service';
import { LoginUserForm } from '../login-user-form';
import { PasswordlessComponent } from './passwordless.component';

const lookup = { email: 'dan@harborline.test', domain: 'HARBOR', userId: 'dan' };

describe('signing in without a password', () => {
  const forward = vi.fn<(form: LoginUserForm) => void>();
  const say = vi.fn<(message: string) => Promise<void>>(() => Promise.resolve());

  beforeEach(() => {
    // The mocks are shared by all cases, so clear their calls to keep "exactly once" meaningful.
    // `mockClear` keeps the implementation of `say`.
    forward.mockClear();
    say.mockClear();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
    });
    // The component is given this same instance of the service, so its alerts end up in `say`.
    vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockImplementation(say);
    const fixture = TestBed.createComponent(PasswordlessComponent, {
      bindings: [
        inputBinding('userForm', () => new LoginUserForm()),
        inputBinding('lookupDto', () => lookup),
        outputBinding('onForward', forward),
      ],
    });
    // Runs `ngOnInit`, which opens the session. Without it, `expectOne` would find no request to
    // answer.
    fixture.detectChanges();
  });

  function answer(path: string, result: object | null) {
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith(path))
      .flush({ result });
  }

  // The first three replies lack a token or a pick list, so the message depends on the return code
  // alone, and code 0 has none. The last reply has both and gets as far as `parsePickList`, which
  // finds no method to offer.
  it.each([
    ['the user is not enrolled', { returnCode: 5 }, 'not enrolled'],
    ['the session has expired', { returnCode: 7 }, 'time out occurred'],
    ['the token is missing', { returnCode: 0, authenticationPickList: { 1: true } }, undefined],
    [
      'no supported method remains',
      { authenticationSessionToken: 't', authenticationPickList: { 24: true } },
      'Try logging in with your email and password',
    ],
  ])('asks for the password if %s', (_, reply, message) => {
    answer('/passwordless/init', reply);
    expect(forward).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ mfaAllowed: false }));
    // Without an expected message, the list of calls must be empty: the user is sent on silently.
    expect(say.mock.calls).toEqual(message ? [[expect.stringContaining(message)]] : []);
  });
});
