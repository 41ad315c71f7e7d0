/*
 * Runs the application's own providers against a simulated HTTP backend, and checks what happens
 * to a session when tokens are refused, users change or stored values are damaged. The tests fill
 * the storage before they create the services, because the session is restored from it. They then
 * answer the requests by hand, and read the result from the signals of `AuthService`, the storage,
 * the outgoing requests and the dialogs in the document. The table at the end checks server
 * addresses without starting the application.
 */
import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { environment } from '../../../settings/environment';
import { appConfig } from '../../app.config';
import { HdService } from '../api/users/hd.service';
import { isSessionOver } from '../http/outcome';
import { changeRequestContext } from '../http/request-options';
import { AuthService } from './auth.service';
import { isTrustedServer } from './trusted-servers';
import { resetStorage } from '../testing/device.fixture';
import { eventually } from '../testing/eventually.fixture';

const server = 'https://company.test/vond';

/**
 * Builds an unsigned token, whose last part is empty. `fields` is spread last, so it can add
 * claims or replace the default ones. The same arguments give the same text, so tests can call
 * this again to compare tokens.
 */
function tokenOf(userId: string, fields: object = {}) {
  const payload = JSON.stringify({ UserId: userId, UserPrimaryDomain: 'HARBOR', ...fields });
  // `btoa` takes one byte per character, so the JSON is encoded as UTF-8 first. A name such as
  // "Zoë" then tests that the reader decodes UTF-8.
  const bytes = String.fromCharCode(...new TextEncoder().encode(payload));
  return `e30.${btoa(bytes).replace(/\+/g, '-').replace(/\//g, '_').replace(/=/g, '')}.`;
}

const dialogs = () => document.querySelectorAll('app-page-feedback-alert-modal');

describe('the session', () => {
  let auth: AuthService;
  let http: HttpClient;
  let servers: HttpTestingController;

  /** Starts the application with these stored values. */
  function start(stored: Record<string, string>) {
    // The values must be stored before the first `inject`, which creates the service that restores
    // them.
    resetStorage(stored);
    // The later provider replaces the real backend, while the interceptors from `appConfig` stay
    // active. They are what most of these tests examine.
    TestBed.configureTestingModule({
      providers: [...appConfig.providers, provideHttpClientTesting()],
    });
    auth = TestBed.inject(AuthService);
    http = TestBed.inject(HttpClient);
    servers = TestBed.inject(HttpTestingController);
  }

  function startSignedIn() {
    start({
      baseUrl: server,
      agBaseUrl: 'https://ag.test',
      loggedIn: 'true',
      accessToken: tokenOf('anna.reed'),
      refreshToken: 'refresh',
      ssoToken: 'single/sign-on=',
    });
  }

  /** Sends a request, and collects its response or the status of its error. */
  function ask(path: string) {
    // The list is returned at once and filled later, when the test answers the request. A reply
    // gives [reply, 'end'], an error gives [status], and a request that is ended without an answer
    // gives ['end'].
    const outcome: unknown[] = [];
    http.get(server + path).subscribe({
      next: (reply) => outcome.push(reply),
      error: ({ status }: HttpErrorResponse) => outcome.push(status),
      complete: () => outcome.push('end'),
    });
    return outcome;
  }

  const refused = { status: 401, statusText: 'Unauthorized' };
  /** Whether the message about the expired session is the only one about a failed request. */
  const isToldAlready = () => isSessionOver(new HttpErrorResponse(refused));

  beforeEach(() => {
    // `dialogs` searches the whole document, so a dialog left over from an earlier test would be
    // counted in the next one.
    for (const modal of document.querySelectorAll('ion-modal')) modal.remove();
  });

  it('requests that fail together share one new token', () => {
    startSignedIn();
    const outcomes = [ask('/api/one'), ask('/api/two')];
    // Both requests are refused before the refresh is answered. `expectOne` fails if it finds two
    // matching requests, so a second refresh would break the test.
    servers.expectOne(`${server}/api/one`).flush(null, refused);
    servers.expectOne(`${server}/api/two`).flush(null, refused);
    const refresh = servers.expectOne(`${server}/api/token`);
    expect(refresh.request.body).toEqual({ refreshToken: 'refresh' });
    expect(refresh.request.headers.has('Authorization')).toBe(false);

    // The extra claim makes this token differ from the stored one. Otherwise the check below
    // couldn't tell whether the repeated requests carry the new token.
    const token = tokenOf('anna.reed', { fresh: true });
    refresh.flush({ access_token: token });
    for (const path of ['/api/one', '/api/two']) {
      const again = servers.expectOne(server + path);
      expect(again.request.headers.get('Authorization')).toBe(`Bearer ${token}`);
      again.flush(path);
    }
    expect(outcomes).toEqual([
      ['/api/one', 'end'],
      ['/api/two', 'end'],
    ]);
  });

  it('a change to a single-sign-on application is repeated with the new token', () => {
    startSignedIn();
    const url = `${server}/aaapi/sso.svc/removeInstance`;
    // This service gets its token in the body, not in a header. Repeating the request unchanged
    // would send the old token again.
    http.post(url, { access_token: 'single/sign-on=', ssoInstanceID: 7 }).subscribe();
    servers.expectOne(url).flush(null, refused);
    // The new single-sign-on token is the `SSO` claim of the new access token. It replaces
    // `access_token` in the repeated body, and `ssoInstanceID` stays 7.
    const renewed = { access_token: tokenOf('anna.reed', { SSO: 'new' }) };
    servers.expectOne(`${server}/api/token`).flush(renewed);
    expect(servers.expectOne(url).request.body).toEqual({ access_token: 'new', ssoInstanceID: 7 });
  });

  it('if the server refuses a new token, the session ends once, with one dialog', async () => {
    startSignedIn();
    const outcomes = [ask('/api/one'), ask('/api/two')];
    // Stays unanswered, to show what happens to a request that is still running when the session
    // ends.
    const slow = ask('/api/slow');
    servers.expectOne(`${server}/api/one`).flush(null, refused);
    servers.expectOne(`${server}/api/two`).flush(null, refused);
    servers
      .expectOne(`${server}/api/token`)
      .flush({ Message: 'Refesh token is not valid.' }, { status: 400, statusText: 'Bad Request' });

    // The callers get the 401 of their own requests, not the 400 of the refresh.
    expect(outcomes).toEqual([[401], [401]]);
    expect(isToldAlready()).toBe(true);
    // The running request completes without a value or an error, so its caller has no failure to
    // report.
    expect(slow).toEqual(['end']);
    expect([auth.loggedIn(), auth.getJwtToken(), auth.getRefreshToken()]).toEqual([
      false,
      undefined,
      undefined,
    ]);
    await eventually(() =>
      expect(dialogs()[0]?.textContent ?? '').toContain('Please Re-authenticate'),
    );
    expect(dialogs()).toHaveLength(1);
    expect(TestBed.inject(Router).url).toMatch(/^\/login/);
    // `match` also returns cancelled requests, such as the slow one, so they are filtered out. A
    // path with "/aaapi/" doesn't contain "/api/", so calls to the single-sign-on service don't
    // count here.
    const asked = servers.match(({ url }) => url.includes('/api/'));
    expect(asked.filter(({ cancelled }) => !cancelled)).toEqual([]);
  });

  it.each([
    ['HTML', '<html></html>'],
    ['nothing', null],
    ['no token', { access_token: 'not.a.token' }],
  ])('the session continues if a refresh returns %s', (_, body) => {
    // These replies have status 200 but contain no usable token. Unlike the refusal with status
    // 400 above, they don't prove that the refresh token is invalid, so the user stays signed in
    // with the old token.
    startSignedIn();
    const outcome = ask('/api/one');
    servers.expectOne(`${server}/api/one`).flush(null, refused);
    servers.expectOne(`${server}/api/token`).flush(body);
    expect(outcome).toEqual([401]);
    // No dialog about the session was shown, so the caller must still report this error itself.
    expect(isToldAlready()).toBe(false);
    expect([auth.loggedIn(), auth.getJwtToken()]).toEqual([true, tokenOf('anna.reed')]);
  });

  it.each([
    [`${server}/api/requests`, 'Bearer'],
    ['https://ag.test/Assignment', 'Bearer'],
    [environment.chatTokenUrl, 'Bearer'],
    [`${server}/api/token`, undefined],
    [`${server}al/api/requests`, undefined],
    ['https://company.test.evil.test/vond/api', undefined],
    [`https://evil.test/?${server}/api`, undefined],
  ])('the authorization of a request to %s is %s', (url, scheme) => {
    // The last three addresses resemble the server's: a longer path ("/vondal"), a longer host
    // name, and the address inside a query. Comparing only the beginning, or searching for the
    // text, would send the token to them.
    startSignedIn();
    http.get(url).subscribe();
    const { headers } = servers.expectOne(url).request;
    // A missing header gives null, which the optional call turns into the undefined of the table.
    expect(headers.get('Authorization')?.split(' ')[0]).toBe(scheme);
    expect(headers.has('show-loader')).toBe(false);
  });

  it('addresses of the single-sign-on service contain only its own token', () => {
    startSignedIn();
    // `access_token` is replaced, but `a%2Bb` must stay encoded: a bare plus sign in a query is
    // commonly read as a space.
    http.get(`${server}/aaapi/sso.svc/logout?access_token=old&oidc_token=a%2Bb`).subscribe();
    const { url, headers } = servers.expectOne(() => true).request;
    expect(url).toBe(
      `${server}/aaapi/sso.svc/logout?access_token=single/sign-on=&oidc_token=a%2Bb`,
    );
    expect(headers.has('Authorization')).toBe(false);
  });

  it('the browser never caches a response', () => {
    startSignedIn();
    ask('/api/one');
    const call = servers.expectOne(`${server}/api/one`);
    expect(call.request.headers.has('Authorization')).toBe(true);
    call.flush(null, refused);
    const refresh = servers.expectOne(`${server}/api/token`);
    // Not awaited, because the logout request must be looked up while it is still unanswered.
    void auth.doLogoutUser();
    const logout = servers.expectOne(({ url }) => url.includes('/logout'));
    for (const { request } of [call, refresh, logout]) expect(request.cache).toBe('no-store');
  });

  it('the next user finds no data of the former user', async () => {
    startSignedIn();
    // An empty list differs from the undefined that is expected after the logout, so the check
    // notices if the signal isn't reset.
    auth.menuAuthEntries.set([]);
    auth.openDistinctRequests.set(45);
    sessionStorage.setItem('approverDetail', '{"request":{"id":1001}}');
    // Assigning to `localStorage` stores an item per property. These values share the number 1001,
    // so one search below finds whichever is left.
    Object.assign(localStorage, { openedApps: '[1001]', autoSignOnDone: '1001' });
    const ofProof = ['pmSessionId', 'khConnectors', 'khConnectorResults'];
    for (const key of ofProof) sessionStorage.setItem(key, '1001');
    const helpDesk = TestBed.inject(HdService);
    // The service instance outlives the logout, so clearing the storage isn't enough to remove
    // this value.
    helpDesk.accountOwner = 'harbor/hugo.ivy';
    const late = ask('/api/one');
    const answer = servers.expectOne(`${server}/api/one`);
    await auth.doLogoutUser();
    expect(late).toEqual(['end']);
    expect(answer.cancelled).toBe(true);
    expect(localStorage.getItem('baseUrl')).toBe(server);

    auth.setBaseUrl(server);
    auth.doLoginUser(tokenOf('zoe.muller', { UserName: 'Zoë Müller' }), 'other');
    expect(auth.loggedUser()?.UserName).toBe('Zoë Müller');
    // The id is in lower case, although the token contains the domain as "HARBOR".
    expect(auth.domainUserId).toBe('harbor/zoe.muller');
    expect([auth.menuAuthEntries(), auth.openDistinctRequests()]).toEqual([undefined, undefined]);
    const stored = JSON.stringify([localStorage, sessionStorage]);
    expect(stored).not.toContain('single sign-on');
    expect(stored).not.toContain('1001');
    expect(helpDesk.accountOwner).toBe('');
    expect(stored).not.toContain(tokenOf('anna.reed'));
  });

  it("a pending change is completed after the logout with its own user's token, and then the server is informed", () => {
    startSignedIn();
    const url = `${server}/api/change`;
    const told = vi.fn();
    // The context marks the request as a change. Without it, the logout would cancel the request,
    // as in the test above.
    http.post(url, {}, { context: changeRequestContext() }).subscribe(told);
    const change = servers.expectOne(url);
    void auth.doLogoutUser();
    auth.setBaseUrl(server);
    auth.doLoginUser(tokenOf('zoe.muller'), 'other');
    // The refusal arrives when the next user is already signed in. The refresh must still use the
    // former user's refresh token, not 'other'.
    change.flush(null, refused);

    const refresh = servers.expectOne(`${server}/api/token`);
    expect(refresh.request.body).toEqual({ refreshToken: 'refresh' });
    const renewed = tokenOf('anna.reed', { fresh: true });
    refresh.flush({ access_token: renewed });
    const again = servers.expectOne(url);
    expect(again.request.headers.get('Authorization')).toBe(`Bearer ${renewed}`);
    // The renewed token belongs to the pending change alone, and must not replace the new user's
    // session.
    expect(auth.domainUserId).toBe('harbor/zoe.muller');

    const signOut = () => servers.match((call) => call.url.includes('/logout'));
    // The logout request is held back until the change has completed, because the change still
    // needs the former user's session on the server.
    expect(signOut()).toEqual([]);
    again.flush({});
    expect(signOut()[0].request.url).toContain('access_token=single/sign-on=');
    expect(told).not.toHaveBeenCalled();
  });

  it('a logout waits for the services that follow it', async () => {
    startSignedIn();
    const steps: string[] = [];
    auth.signingOut.subscribe((waitFor) => {
      // One failure must neither fail the logout nor shorten the wait for the others, as a plain
      // `Promise.all` would.
      waitFor(Promise.reject(new Error('One fails.')));
      // The timer finishes after the pending microtasks, so the step is missing if the logout
      // doesn't really wait.
      waitFor(new Promise((resolve) => setTimeout(resolve)).then(() => steps.push('registry')));
    });
    await auth.doLogoutUser();
    expect(steps).toEqual(['registry']);
  });

  it('the application starts with unreadable stored values', () => {
    start({
      baseUrl: server,
      loggedIn: '{',
      accessToken: 'a.b.c',
      menuEntry: '<html>',
      oidcData: 'x',
      mainBucket: '[',
    });
    expect([auth.loggedIn(), auth.loggedUser(), auth.domainUserId]).toEqual([false, undefined, '']);
    expect(auth.selectedMenuEntry()).toBeUndefined();
  });

  it.each(['{"id":1,"moduleId":77}', '{"id":1,"moduleId":null}', '7'])(
    'a stored menu entry of %s is ignored',
    (menuEntry) => {
      // These entries are valid JSON, so parsing succeeds. They have to be rejected by their
      // content.
      start({ baseUrl: server, loggedIn: 'true', accessToken: tokenOf('anna.reed'), menuEntry });
      expect(auth.selectedMenuEntry()).toBeUndefined();
    },
  );

  it('a session with an unreadable token ends', async () => {
    start({ baseUrl: server, loggedIn: 'true', accessToken: 'a.b.c', refreshToken: 'refresh' });
    expect(auth.loggedIn()).toBe(false);
    // `loggedIn` is false at once, but the stored tokens are removed later, so this has to wait.
    await vi.waitFor(() => expect(auth.getRefreshToken()).toBeUndefined());
  });

  it('the current session stays until the server has accepted the session of a link', async () => {
    startSignedIn();
    // Awaiting here would block the test, because the promise settles only after the request below
    // is answered.
    const takeOver = auth.doLoginFromRefreshToken('foreign', 'https://other.test/vond');
    const refresh = servers.expectOne('https://other.test/vond/api/token');
    expect(refresh.request.body).toEqual({ refreshToken: 'foreign' });
    refresh.flush(null, refused);
    expect(await takeOver).toBe(false);
    expect([auth.loggedIn(), auth.baseUrl, auth.getRefreshToken()]).toEqual([
      true,
      server,
      'refresh',
    ]);
    await eventually(() =>
      expect(dialogs()[0]?.textContent ?? '').toContain("couldn't sign you in"),
    );
  });
});

it.each([
  ['https://company.test/other', true],
  ['https://company.test:444/vond', false],
  ['http://company.test/vond', false],
  ['https://company.test@evil.test/vond', false],
  ['https://evil.test/?https://company.test', false],
  [`${environment.trustedServers[0]}/vond`, true],
  ['javascript:alert(1)', false],
  ['vond', false],
])('a session from %s is accepted: %s', (url, isTrusted) => {
  localStorage.setItem('baseUrl', server);
  expect(isTrustedServer(url)).toBe(isTrusted);
});
