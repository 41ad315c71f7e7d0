/*
 * Checks how UserService fills and reads its picture cache, with Angular's HTTP testing backend in
 * place of a server. The tests start a load, answer or fail the captured requests by hand, and
 * then look at the cache or at what is requested next. `expectOne` and `match` take requests off
 * the open list, so a later `http.verify()` fails only if further requests were made.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { EventService } from '../events/event.service';
import { UserService } from './user.service';

describe('pictures of users', () => {
  let users: UserService;
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    users = TestBed.inject(UserService);
    http = TestBed.inject(HttpTestingController);
  });

  it('are loaded once per user, even if the name is spelled with other capital letters', async () => {
    const first = users.checkAndUpdateUserCachePicture('CORP', 'JDoe');
    // Resolves without a request, because the first call stored an empty string under the same key
    // before it began to wait.
    await users.checkAndUpdateUserCachePicture('corp', 'jdoe');
    const asked = http.expectOne(({ url }) => url.endsWith('/photo'));
    expect(asked.request.headers.get('show-loader')).toBe('false');
    asked.flush(new Blob(['x'], { type: 'image/png' }));
    await first;
    // The blob holds the single byte of "x" (0x78), which is "eA==" in Base64.
    expect(users.pictureOf('Corp', 'JDOE')).toBe('data:image/png;base64,eA==');
    http.verify();
  });

  it("aren't requested again after a failure", async () => {
    const first = users.checkAndUpdateUserCachePicture('CORP', 'JDoe');
    http.expectOne(() => true).error(new ProgressEvent('error'));
    await expect(first).rejects.toBeDefined();
    // The failed load left its empty entry in the cache. This call finds the key and returns, and
    // `pictureOf` turns the empty string into undefined.
    await users.checkAndUpdateUserCachePicture('CORP', 'JDoe');
    expect(users.pictureOf('CORP', 'JDoe')).toBeUndefined();
    http.verify();
  });

  it("aren't requested without a domain or user ID", async () => {
    const nobody = { domain: null, userId: 'jdoe' } as never;
    await users.checkAndUpdateUserCachePicture('CORP', '');
    expect(await users.picturesOf([nobody, null])).toEqual({});
    http.verify();
  });

  it('for a document are neither requested nor stored after the user has signed out', async () => {
    const people = Array.from({ length: 20 }, (_, at) => ({ domain: 'CORP', userId: `p${at}` }));
    const pictures = users.picturesOf(people);
    // Six workers share the list, so 6 of the 20 requests are open here. A worker takes its next
    // user only after an answer.
    const underWay = http.match(() => true);
    TestBed.inject(EventService).loggedOut();
    for (const request of underWay) request.error(new ProgressEvent('abort'));
    // The worker catches the request error itself. The rejection comes from the abort check after
    // it, which is reached before anything is stored.
    await expect(pictures).rejects.toBeDefined();
    http.verify();
    expect(users.userPictures()).toEqual({});
  });

  it('for a document are no longer requested after the token was refused, because each refusal renews the token', async () => {
    const people = Array.from({ length: 20 }, (_, at) => ({ domain: 'CORP', userId: `p${at}` }));
    const pictures = users.picturesOf(people);
    // Each of the six workers stops at its 401, so the other 14 users are never requested.
    for (const request of http.match(() => true)) {
      request.flush(null, { status: 401, statusText: 'Unauthorized' });
    }
    expect(await pictures).toEqual({});
    http.verify();
  });

  it("for a document are requested again after a lost connection, but not if they don't exist", async () => {
    const people = ['none', 'lost'].map((userId) => ({ domain: 'CORP', userId }));
    const pictures = users.picturesOf(people);
    const [none, lost] = http.match(() => true);
    none.flush(null, { status: 404, statusText: 'Not Found' });
    lost.error(new ProgressEvent('error'));
    await pictures;
    // Not awaited, because its request stays unanswered. The 404 was cached as an empty string,
    // while the lost connection (status 0) left no entry.
    void users.picturesOf(people);
    expect(http.match(() => true).map(({ request }) => request.url)).toEqual([lost.request.url]);
  });

  it('of several users are all loaded again, and stored only if all requests succeed', () => {
    let answers = 0;
    users.storePicture('CORP', 'a', 'data:old');
    users
      .downloadMultipleUserImages([
        { domain: 'CORP', userId: 'a' },
        { domain: 'CORP', userId: 'b' },
      ])
      .subscribe({ next: () => answers++, error: () => answers-- });
    const [one, other] = http.match(() => true);
    one.flush(new Blob(['x']));
    other.error(new ProgressEvent('error'));
    // A success would have made this 1. `forkJoin` emits nothing after an error, so the new
    // picture of "a" isn't stored either.
    expect(answers).toBe(-1);
    expect(users.pictureOf('CORP', 'a')).toBe('data:old');
  });
});
