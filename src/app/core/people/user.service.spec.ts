import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { EventService } from '../events/event.service';
import { UserService } from './user.service';

describe("people's pictures", () => {
  let users: UserService;
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    users = TestBed.inject(UserService);
    http = TestBed.inject(HttpTestingController);
  });

  it('are fetched once a person, however the name is written', async () => {
    const first = users.checkAndUpdateUserCachePicture('CORP', 'JDoe');
    await users.checkAndUpdateUserCachePicture('corp', 'jdoe');
    const asked = http.expectOne(({ url }) => url.endsWith('/photo'));
    expect(asked.request.headers.get('show-loader')).toBe('false');
    asked.flush(new Blob(['x'], { type: 'image/png' }));
    await first;
    expect(users.pictureOf('Corp', 'JDOE')).toBe('data:image/png;base64,eA==');
    http.verify();
  });

  it('that failed are not asked for again', async () => {
    const first = users.checkAndUpdateUserCachePicture('CORP', 'JDoe');
    http.expectOne(() => true).error(new ProgressEvent('error'));
    await expect(first).rejects.toBeDefined();
    await users.checkAndUpdateUserCachePicture('CORP', 'JDoe');
    expect(users.pictureOf('CORP', 'JDoe')).toBeUndefined();
    http.verify();
  });

  it('are not asked for without a domain or an id', async () => {
    const nobody = { domain: null, userId: 'jdoe' } as never;
    await users.checkAndUpdateUserCachePicture('CORP', '');
    expect(await users.picturesOf([nobody, null])).toEqual({});
    http.verify();
  });

  it('of a document are neither asked for nor kept after a sign-out', async () => {
    const people = Array.from({ length: 20 }, (_, at) => ({ domain: 'CORP', userId: `p${at}` }));
    const pictures = users.picturesOf(people);
    const underWay = http.match(() => true);
    TestBed.inject(EventService).loggedOut();
    for (const request of underWay) request.error(new ProgressEvent('abort'));
    await expect(pictures).rejects.toBeDefined();
    http.verify();
    expect(users.userPictures()).toEqual({});
  });

  it('of a document are given up at a refused token, for each refusal renews it', async () => {
    const people = Array.from({ length: 20 }, (_, at) => ({ domain: 'CORP', userId: `p${at}` }));
    const pictures = users.picturesOf(people);
    for (const request of http.match(() => true)) {
      request.flush(null, { status: 401, statusText: 'Unauthorized' });
    }
    expect(await pictures).toEqual({});
    http.verify();
  });

  it('of a document are asked for again after a lost connection, but not when there is none', async () => {
    const people = ['none', 'lost'].map((userId) => ({ domain: 'CORP', userId }));
    const pictures = users.picturesOf(people);
    const [none, lost] = http.match(() => true);
    none.flush(null, { status: 404, statusText: 'Not Found' });
    lost.error(new ProgressEvent('error'));
    await pictures;
    void users.picturesOf(people);
    expect(http.match(() => true).map(({ request }) => request.url)).toEqual([lost.request.url]);
  });

  it('of several people are all fetched anew, and kept only together', () => {
    let answers = 0;
    users.keepPicture('CORP', 'a', 'data:old');
    users
      .downloadMultipleUserImages([
        { domain: 'CORP', userId: 'a' },
        { domain: 'CORP', userId: 'b' },
      ])
      .subscribe({ next: () => answers++, error: () => answers-- });
    const [one, other] = http.match(() => true);
    one.flush(new Blob(['x']));
    other.error(new ProgressEvent('error'));
    expect(answers).toBe(-1);
    expect(users.pictureOf('CORP', 'a')).toBe('data:old');
  });
});
