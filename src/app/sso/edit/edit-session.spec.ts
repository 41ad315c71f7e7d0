/*
 * Tests `EditSession` together with the real `AppCredentials` and `SsoEditService`, replacing only
 * the HTTP backend. A test selects applications, enters values, starts saving without awaiting it,
 * and then answers the requests by hand. The assertions cover the requests that were sent and the
 * state that remains, mainly after failures, late responses and changes made in another tab.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it } from 'vitest';
import { eventually } from '../../core/testing/eventually.fixture';
import { appOf, joinedAppNames } from '../apps.fixture';
import { AppCredentials } from './app-credentials';
import { EditSession } from './edit-session';
import { SsoEditService } from './sso-edit.service';

/**
 * `Password` is the placeholder that the list contains instead of the real password. No request
 * may send it.
 */
const wiki = appOf('Wiki', {
  SsoEnterpriseInstanceId: 5,
  Tags: 'a',
  Password: '***',
  TargetUser: 'ann',
});
/**
 * Hidden and added by the user, unlike `wiki`, so switching `Hidden` sends false and "Remove"
 * keeps it selected.
 */
const docs = appOf('Docs', { Hidden: true, isPersonalApp: true, Tags: 'a' });
const broken = { status: 500, statusText: 'Broken' };
let accounts: AppCredentials;
let server: HttpTestingController;
let session: EditSession;

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('ssoToken', 't/1=');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      AppCredentials,
      EditSession,
      SsoEditService,
    ],
  });
  accounts = TestBed.inject(AppCredentials);
  server = TestBed.inject(HttpTestingController);
  session = TestBed.inject(EditSession);
  // Vitest runs a function returned by `beforeEach` after each test.
  return () => localStorage.clear();
});

/**
 * `match` also removes the requests it finds from the queue, so a later call with the same name
 * returns only newer ones.
 */
const asked = (name: string) => server.match(({ url }) => url.includes(`/${name}`));

/**
 * The loop runs over the array as it was at the start. Each toggle replaces `portalData`, but the
 * apps in the loop are still unchecked, so each one gets selected.
 */
function selectAll(...apps: (typeof wiki)[]) {
  session.startEditing(apps);
  for (const app of session.portalData()) session.getEditAppData(app);
}

it.each([
  ['fails', (read: ReturnType<typeof asked>[0]) => read.flush(null, broken)],
  [
    'returns no credentials',
    (read: ReturnType<typeof asked>[0]) => read.flush({ responseCode: -1 }),
  ],
])('does not overwrite a stored password if loading it %s', async (_, answer) => {
  selectAll(wiki);
  const reading = accounts.read(wiki);
  answer(asked('getCredentialsForApp')[0]);
  await expect(reading).rejects.toBeDefined();
  // Nothing was typed, so `isChanged` is false and the failed read doesn't count as a failure to
  // save.
  expect(await session.save('UpdateAccount')).toMatchObject({ changed: 0, failures: [] });

  // With only a user name typed, saving must load the password first. That read fails too, so the
  // save stops before its POST, which `verify` confirms.
  accounts.type(wiki, { username: 'anna' });
  const saving = session.save('UpdateAccount');
  answer(asked('getCredentialsForApp')[0]);
  expect((await saving).failures).toHaveLength(1);
  server.verify();
});

it('sends no credentials if the user has not entered any', async () => {
  const notes = appOf('Notes', { CredentialsPopulated: false });
  selectAll(wiki, notes);
  const reading = accounts.read(wiki);
  asked('getCredentialsForApp')[0].flush({ username: 'ann', password: 'stored' });
  await reading;
  // Typing and then clearing leaves an entry in `typed`, but `isChanged` compares values and finds
  // no difference.
  accounts.type(notes, { username: 'a' });
  accounts.type(notes, { username: '' });
  expect(await session.save('UpdateAccount')).toMatchObject({ changed: 0, failures: [] });
  server.verify();
});

it('saves a new user name with the stored password, not with the placeholder from the list', async () => {
  session.startEditing([wiki], 'Wiki');
  accounts.type(wiki, { username: 'anna' });
  void session.save('UpdateAccount');
  server
    .expectOne(
      'https://main/aaapi/sso.svc/getCredentialsForApp?access_token=t/1=&formSignatureKey=key-Wiki',
    )
    .flush({ username: 'ann', password: 'stored' });
  // The POST follows only after the promise of the read has resolved, so it isn't in the queue
  // right after `flush`.
  const { request } = await eventually(() => server.expectOne(({ method }) => method === 'POST'));
  expect(JSON.stringify(request.body)).toBe(
    '{"access_token":"t/1=","ssoInstanceID":"Wiki","ssoEntInstanceID":5,"targetUser":"anna","targetPassword":"stored"}',
  );
});

it('ignores late responses that would overwrite entered values or restore a cleared password', async () => {
  const reads = [accounts.read(wiki), accounts.read(docs)];
  const [first, second] = asked('getCredentialsForApp');
  // Typed before the response arrives. The result combines the loaded user name with the typed
  // password.
  accounts.type(wiki, { password: 'typed' });
  first.flush({ username: 'anna', password: 'stored' });
  await reads[0];
  expect(accounts.of(wiki)).toEqual({ username: 'anna', password: 'typed' });

  // Increases the visit number, so the second response no longer matches its visit and is dropped.
  session.clearCredentials();
  second.flush({ username: 'anna', password: 'stored' });
  await reads[1];
  expect(accounts.of(docs).password).toBe('');
});

it('keeps only the failed applications selected, so that a retry skips the others', async () => {
  selectAll(wiki, docs);
  session.choose('HideApplication');
  const saving = session.save('HideApplication');
  const requests = asked('updateInstanceHiddenAttribute');
  expect(requests.map(({ request }) => request.body as object)).toMatchObject([
    { Hidden: true },
    { Hidden: false },
  ]);
  // A negative `responseCode` counts as a failure even though the HTTP status is a success.
  requests[0].flush({ responseCode: -5 });
  requests[1].flush(null);
  expect(await saving).toMatchObject({ changed: 1, failures: [expect.anything()] });
  expect([joinedAppNames(session.selectedApps()), session.headerSelected()]).toEqual([
    'Wiki',
    'HideApplication',
  ]);
  // `wiki` stays visible because its request failed, and `docs` went from hidden to visible.
  expect(session.portalData().map(({ Hidden }) => !!Hidden)).toEqual([false, false]);
});

it('keeps tags that were added in another tab, and the old tags if saving fails', async () => {
  selectAll(wiki, docs);
  const saving = session.saveTagChanges({ commonTags: ['b'], removedTags: ['a'] });
  asked('portal')[0].flush([{ ...wiki, Tags: 'a,new' }, docs]);
  // The portal data has to arrive first. Then both saves start in the same step, so `match` finds
  // either none or both.
  const [first, second] = await eventually(() => {
    const saves = asked('updateInstanceTags');
    expect(saves).toHaveLength(2);
    return saves;
  });
  // The loaded tags are `a,new`. Removing `a` and adding `b` gives `b,new`, whereas the tags known
  // to the page would have lost `new`.
  expect(first.request.body).toEqual({
    access_token: 't/1=',
    ssoInstanceID: 'Wiki',
    tags: 'b,new',
  });
  first.flush(null, broken);
  second.flush({});
  await saving;
  expect(session.portalData().map(({ Tags }) => Tags)).toEqual(['a', 'b']);
});

it('unselects applications that cannot be removed, and lists shared credentials only if there are no others', () => {
  selectAll(wiki, appOf('Mail', { SharedCredentials: true }), docs);
  session.choose('UpdateAccount');
  expect(joinedAppNames(session.updateApps())).toBe('Wiki Docs');
  session.choose('RemoveApplication');
  expect([joinedAppNames(session.selectedApps()), session.headerSelected()]).toEqual([
    'Docs',
    'RemoveApplication',
  ]);
});

it('closes the form of a single application when another tab opens', () => {
  session.startEditing([docs], 'Docs');
  // The form is already in this mode. Choosing it again falls back to the default mode, which is
  // `UpdateAccount` for a single application.
  session.choose('UpdateAccount');
  expect([session.isSingleApp(), session.headerSelected()]).toEqual([true, 'UpdateAccount']);
  session.choose('RemoveApplication');
  expect([session.isSingleApp(), joinedAppNames(session.selectedApps())]).toEqual([false, 'Docs']);
});

it('repeats the same change if there was no response, even if the list has changed since', async () => {
  selectAll(docs);
  for (let attempt = 1; attempt <= 2; attempt++) {
    const saving = session.save('HideApplication');
    const [{ request }] = server
      .match(({ method }) => method === 'POST')
      .map((call) => {
        call.flush(null, { status: 504, statusText: 'Lost' });
        return call;
      });
    expect(request.body).toMatchObject({ Hidden: false });
    await saving;
    // The server now reports `Hidden: false`, but the selection still holds true from the start.
    // The second attempt therefore sends false again instead of switching back.
    session.renew([{ ...docs, Hidden: false }]);
  }
});

it.each([
  [
    'a new user name with the password saved in another tab',
    { username: ' anna ' },
    'anna',
    'newer',
  ],
  ['the stored password if only the password field was cleared', { password: '' }, 'ann', 'newer'],
  ['a new password with the stored user name', { password: 'typed' }, 'ann', 'typed'],
])('saves %s', async (_, typed, targetUser, targetPassword) => {
  // Without a `TargetUser` in the list, the expected `ann` can come only from the loaded
  // credentials.
  session.startEditing([{ ...wiki, TargetUser: null }], 'Wiki');
  const reading = accounts.read(wiki);
  asked('getCredentialsForApp')[0].flush({ username: 'ann', password: 'stored' });
  await reading;
  accounts.type(wiki, typed);
  void session.save('UpdateAccount');
  // Answers the second read, which saving starts because one of the two fields has no new value.
  // The different password stands for a change made in another tab.
  asked('getCredentialsForApp')[0].flush({ username: 'ann', password: 'newer' });
  const { request } = await eventually(() => server.expectOne(({ method }) => method === 'POST'));
  expect(request.body).toMatchObject({ targetUser, targetPassword });
});
