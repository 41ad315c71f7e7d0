import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { firstValueFrom, forkJoin, map, switchMap, tap } from 'rxjs';
import { logoutSignal } from '../events/logout-signal';
import { getBase64 } from '../formats/data-url';
import { fillPath } from '../http/fill-path';
import { loaderHeader } from '../http/request-options';
import { AuthService } from '../session/auth.service';
import { personKey } from '../session/access-token';
import { ApiPaths } from '../constants/api-paths';

export interface PersonId {
  domain: string;
  userId: string;
}

/** So many pictures are fetched side by side when there are thousands. */
const AT_ONCE = 6;

/** Everybody's pictures, each fetched once. */
@Service()
export class UserService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly untilLogout = logoutSignal();

  static readonly PRIMARY_OWNER = 1;

  /** Data URLs by `personKey`; empty while one is on its way or when there is none. */
  readonly userPictures = signal<Readonly<Record<string, string>>>({});

  /** For templates: the picture, if it is here. */
  pictureOf(domain: string | undefined, userId: string | undefined) {
    return this.userPictures()[personKey(domain, userId)] || undefined;
  }

  /** For a picture that came with other data. Empty when the person has none, so that nobody asks again. */
  keepPicture(domain: string, userId: string, picture: string) {
    const key = personKey(domain, userId);
    if (picture || !(key in this.userPictures())) this.store({ [key]: picture });
  }

  getUserPicture(domain: string, userId: string, showLoader = true) {
    const path = fillPath(ApiPaths.USER_PICTURE, { domain, userId });
    return this.http
      .get(this.auth.baseUrl + path, { responseType: 'blob', headers: loaderHeader(showLoader) })
      .pipe(switchMap(getBase64));
  }

  /** Fetches the picture unless somebody has asked for it already. */
  async checkAndUpdateUserCachePicture(domain: string, userId: string) {
    const key = personKey(domain, userId);
    if (!domain || !userId || key in this.userPictures()) return;
    this.store({ [key]: '' });
    const asked = this.getUserPicture(domain, userId, false);
    const picture = await firstValueFrom(asked, { defaultValue: undefined });
    // Cut off by a sign-out, which says nothing about the picture.
    if (picture === undefined) this.forget(key);
    else this.store({ [key]: picture });
  }

  downloadMultipleUserImages(users: PersonId[]) {
    const keys = users.map(({ domain, userId }) => personKey(domain, userId));
    this.store(Object.fromEntries(keys.map((key) => [key, this.userPictures()[key] ?? ''])));
    return forkJoin(users.map(({ domain, userId }) => this.getUserPicture(domain, userId))).pipe(
      tap((pictures) => this.store(Object.fromEntries(keys.map((key, at) => [key, pictures[at]])))),
      map(() => undefined),
    );
  }

  /**
   * Many people's pictures by `personKey`, for documents. Whoever has none is left out, and so is one that
   * can't be fetched. Fails at a sign-out.
   */
  async picturesOf(users: readonly (PersonId | null | undefined)[]) {
    const signal = this.untilLogout();
    const named = users.filter((user): user is PersonId => !!(user?.domain && user.userId));
    const people = new Map(named.map((user) => [personKey(user.domain, user.userId), user]));
    const known = this.userPictures();
    const missing = [...people].filter(([key]) => !(key in known)).values();
    const fetched: Record<string, string> = {};
    let isRefused = false;
    const fetchRest = async () => {
      for (const [key, { domain, userId }] of missing) {
        try {
          fetched[key] = await firstValueFrom(this.getUserPicture(domain, userId, false));
        } catch (error) {
          const status = error instanceof HttpErrorResponse ? error.status : 0;
          // A lost connection or a refused token doesn't say that there is none.
          if (status === 401) isRefused = true;
          else if (status) fetched[key] = '';
        }
        signal.throwIfAborted();
        // Each further refusal would renew the token once more.
        if (isRefused) return;
      }
    };
    await Promise.all(Array.from({ length: AT_ONCE }, fetchRest));
    this.store(fetched);
    const all = this.userPictures();
    return Object.fromEntries(
      [...people.keys()].filter((key) => all[key]).map((key) => [key, all[key]]),
    );
  }

  private forget(key: string) {
    this.userPictures.update((known) =>
      Object.fromEntries(Object.entries(known).filter(([each]) => each !== key)),
    );
  }

  private store(pictures: Record<string, string>) {
    this.userPictures.update((known) => ({ ...known, ...pictures }));
  }
}
