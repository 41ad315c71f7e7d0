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

/** Number of pictures that are loaded at the same time for an exported document. */
const PARALLEL_DOWNLOADS = 6;

/** Loads the pictures of users, each only once. */
@Service()
export class UserService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly untilLogout = logoutSignal();

  static readonly PRIMARY_OWNER = 1;

  /** Data URLs by `personKey`. Empty while a picture is loading, or if the user has none. */
  readonly userPictures = signal<Readonly<Record<string, string>>>({});

  /**
   * Returns the picture, or undefined if it isn't available yet. Doesn't load the picture, so it
   * can be used in templates.
   */
  pictureOf(domain: string | undefined, userId: string | undefined) {
    return this.userPictures()[personKey(domain, userId)] || undefined;
  }

  /**
   * Stores a picture that was part of another response. If the user has no picture, pass an empty
   * string, so that the picture isn't requested.
   */
  storePicture(domain: string, userId: string, picture: string) {
    const key = personKey(domain, userId);
    if (picture || !(key in this.userPictures())) this.store({ [key]: picture });
  }

  getUserPicture(domain: string, userId: string, showLoader = true) {
    const path = fillPath(ApiPaths.USER_PICTURE, { domain, userId });
    return this.http
      .get(this.auth.baseUrl + path, { responseType: 'blob', headers: loaderHeader(showLoader) })
      .pipe(switchMap(getBase64));
  }

  /** Loads the picture unless it has already been requested. */
  async checkAndUpdateUserCachePicture(domain: string, userId: string) {
    const key = personKey(domain, userId);
    if (!domain || !userId || key in this.userPictures()) return;
    this.store({ [key]: '' });
    const asked = this.getUserPicture(domain, userId, false);
    const picture = await firstValueFrom(asked, { defaultValue: undefined });
    // If the request returns nothing, a logout has canceled it. Forget the key, so that the picture
    // can be requested again.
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
   * Returns the pictures of many users by `personKey`, for documents. Omits users without a
   * picture, and pictures that can't be loaded. Fails if the user signs out in the meantime.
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
          // A rejected token (401) or a lost connection (0) doesn't mean that the user has no
          // picture.
          if (status === 401) isRefused = true;
          else if (status) fetched[key] = '';
        }
        signal.throwIfAborted();
        // Load no more pictures, because each rejected request would refresh the token again.
        if (isRefused) return;
      }
    };
    await Promise.all(Array.from({ length: PARALLEL_DOWNLOADS }, fetchRest));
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
