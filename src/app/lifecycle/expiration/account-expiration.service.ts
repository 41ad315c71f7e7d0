import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { fillPath } from '../../core/http/fill-path';
import type { ActionReply } from '../../core/http/outcome';
import { ticketOptions } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';

export interface ExpirationChange {
  /** Contains a date even if `expires` is false. */
  expirationDate: string;
  expires: boolean;
  isAdmin: boolean;
  justification: string;
  /** Time of the change. Empty means now. */
  updateTime: string;
  connectorsIds: (string | number)[];
}

/** Sets the expiration date of a user's accounts, or creates a request for it. */
@Service()
export class AccountExpirationService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  changeAccountExpiration(domain: string, userId: string, body: ExpirationChange) {
    const path = fillPath(ApiPaths.CHANGE_ACCOUNT_EXPIRATION_BASE, { domain, userId });
    return this.http.post<ActionReply | null>(
      this.auth.baseUrl + path,
      body,
      ticketOptions(true, this.auth),
    );
  }
}
