import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, map, of, throwError, type Observable } from 'rxjs';
import { ConnectorService } from '../../../core/api/users/connector.service';
import { LcmService } from '../../../core/api/users/lcm.service';
import { RiskService } from '../../../core/api/users/risk.service';
import { CacheBucket, CacheService } from '../../../core/cache/cache.service';
import { pictureUrl } from '../../../core/formats/data-url';
import { UserService, type PersonId } from '../../../core/people/user.service';
import type { UserSummaryAuthType } from '../../../core/constants/user-summary-auth-type';

export interface UserRecord {
  displayName?: string;
  email?: string;
  phoneMobileNumber?: string;
  state?: string;
  department?: string;
  title?: string;
}

/**
 * Loads the data for user cards. Each request is sent only once, however many cards show the same
 * user. If the user doesn't exist, the data is undefined.
 */
@Service()
export class UserSummaryService {
  private readonly cache = inject(CacheService);
  private readonly lcm = inject(LcmService);
  private readonly risk = inject(RiskService);
  private readonly connectors = inject(ConnectorService);
  private readonly users = inject(UserService);

  getUserData({ domain, userId }: PersonId) {
    return this.load<UserRecord>({ domain, userId }, '_userData', () =>
      this.lcm.getBasicUserData(domain, userId).pipe(
        map(({ image, displayName, email, mobilePhone, location, department, title }) => {
          this.users.storePicture(domain, userId, pictureUrl(image, 'png') ?? '');
          return {
            ...{ displayName, email, phoneMobileNumber: mobilePhone },
            ...{ state: location, department, title },
          };
        }),
        catchError(noSuchUser),
      ),
    );
  }

  /**
   * Returns undefined if the score is unknown, or if the signed-in user isn't allowed to see it.
   */
  getRisk(authType: UserSummaryAuthType, user: PersonId) {
    return this.load<number>(user, '_risk', () =>
      this.risk.getRiskFactors(authType, user).pipe(
        map((reply) => {
          const score = reply.responseCode === 0 ? reply.riskScoreData?.score : undefined;
          return score && score !== '0' ? Number(score) || 0 : undefined;
        }),
        // The missing score is cached too. Otherwise, every card of a list would request it again.
        catchError(() => of(undefined)),
      ),
    );
  }

  getConnectors(user: PersonId, showLoader = false) {
    return this.load(user, '_connectors', () =>
      this.connectors.getUserConnectors(user, showLoader).pipe(catchError(noSuchUser)),
    );
  }

  private load<Data>(
    { domain, userId }: PersonId,
    part: string,
    load: () => Observable<Data | undefined>,
  ) {
    return this.cache.getOrLoad(CacheBucket.USER_SUMMARY, `${domain}/${userId}${part}`, load);
  }
}

/**
 * Returns undefined if the server responds that the user doesn't exist. Passes on all other errors.
 */
function noSuchUser(error: unknown) {
  const failure = error instanceof HttpErrorResponse && error.status === 500 ? error : undefined;
  const body = failure?.error as { responses?: { message?: string } } | null | undefined;
  return body?.responses?.message === 'No such user.' ? of(undefined) : throwError(() => error);
}
