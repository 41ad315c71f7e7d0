/*
 * Talks to the server about transfers and exports the transfer summary. Reads go through the
 * private get(), which adds the base address and checks the reply, while submitting is a separate
 * POST with ticket options.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { ExportService, type ExportMode } from '../../core/export/export.service';
import { fillPath } from '../../core/http/fill-path';
import { requireSuccessfulResponse } from '../../core/http/outcome';
import { toHttpParams, ticketOptions } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';
import { summaryDocument, type SummaryExportRecord } from '../summary/summary-document';
import type { TransferRole } from './transfer-role';

/**
 * Body of a transfer request. The summary page builds it from the target and the selected role.
 */
export interface TransferUserRequest {
  roleId: number;
  justification: string;
  /** UTC; null means now. */
  enableDate: string | null;
  /** UTC; null means never. */
  endDate: string | null;
  isAdmin: boolean;
}

@Service()
export class TransferUserService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly exports = inject(ExportService);

  /**
   * Loads whether the user has privileges that come from a role. Only such users can be
   * transferred.
   */
  getUserHasAssignedPrivilegesRoles(targetUserDomain: string, targetUserId: string) {
    return this.get<{ hasAssignedPrivileges: boolean }>(ApiPaths.GET_USER_HAS_ASSIGNED_ROLES, {
      targetUserDomain,
      targetUserId,
    });
  }

  /** If `orderByName` is false, the roles are ordered by description. */
  getRoles(filter: string, pageNumber: number, orderByName: boolean, orderByAsc: boolean) {
    const query = { filter, pageNumber, orderByName, orderByAsc };
    return this.get<{ roles: TransferRole[]; maxPageNumber: number }>(
      ApiPaths.GET_ALIVE_ROLES,
      query,
    );
  }

  /**
   * The reply is only typed as a list, not checked to be one. The privileges dialog does that
   * itself by copying it.
   */
  getPrivilegesByTargetRole(roleId: number) {
    return this.get<{ displayName: string; privilegeType: string }[]>(
      ApiPaths.GET_PRIVILEGES_BY_ROLE,
      { roleId },
    );
  }

  submitTransferUserRequest(domain: string, userId: string, body: TransferUserRequest) {
    // The person is identified in the path, so the body contains only the role and the options.
    const path = fillPath(ApiPaths.SIMPLE_TRANSFER_USER_REQUEST, { domain, userId });
    return this.http.post<unknown>(this.auth.baseUrl + path, body, ticketOptions(true, this.auth));
  }

  /**
   * The reply passes through requireSuccessfulResponse inside map, so an error thrown there
   * reaches callers as an error of the stream, like a failed request.
   */
  private get<Reply>(path: string, query: Parameters<typeof toHttpParams>[0]) {
    return this.http
      .get<Reply>(this.auth.baseUrl + path, { params: toHttpParams(query) })
      .pipe(map(requireSuccessfulResponse));
  }

  exportData(mode: ExportMode, records: SummaryExportRecord[]) {
    // A function, so the PDF is not built until the export service calls it.
    const document = () =>
      summaryDocument(records, {
        title: 'Transfer User',
        start: 'Execution Date',
        end: 'Transfer User Termination',
        destination: ['Role', 'role'],
        info: {
          title: 'Transfer - Summary',
          subject: '',
          keywords: 'Parameters selected for Transfer User',
        },
      });
    // The same records feed the spreadsheet, where their keys become the headings. Renaming a key
    // therefore changes the exported file.
    const sheets = [{ wb: 'Transfer User', values: records }];
    return this.exports.handleExportContext(mode, document, 'transfer_user_summary', sheets);
  }
}
