import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { fillPath } from '../../core/http/fill-path';
import { requireSuccessfulResponse, type ActionReply } from '../../core/http/outcome';
import { ticketOptions } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';

export interface ActivePrivilege {
  privilegeId: number;
  requestID: number;
  objectName: string;
  /** File name of a picture in the server's "Img" folder. */
  objectImageFile?: string;
  resourceName?: string;
  submitDate?: string;
  typeText?: string;
}

export interface RemovalItem {
  privilegeID: number;
  requestID: number;
  /**
   * Always true, because the server requires it. The name is misleading: the access belongs to
   * another user, not to the signed-in one.
   */
  selfRevoke: true;
}

@Service()
export class RemoveAccessService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  getUserActivePrivileges(domain: string, userId: string, searchInput = '') {
    const path = fillPath(ApiPaths.GET_USER_ACTIVE_PRIVILEGES, { domain, userId, searchInput });
    return this.http
      .get<ActivePrivilege[]>(this.auth.baseUrl + path)
      .pipe(map(requireSuccessfulResponse));
  }

  /** Removes privileges at the time `updateDateTime`, or immediately if it is empty. */
  removeAccess(
    targetDomain: string,
    targetUserId: string,
    privilegeItems: RemovalItem[],
    justification: string,
    updateDateTime: string,
    isAdmin = true,
  ) {
    return this.http.post<ActionReply | null>(
      this.auth.baseUrl + ApiPaths.REMOVE_PRIVILEGE_ACCESS,
      { privilegeItems, justification, updateDateTime, isAdmin, targetDomain, targetUserId },
      ticketOptions(true, this.auth),
    );
  }
}
