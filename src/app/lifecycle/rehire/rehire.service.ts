import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { onLogout } from '../../core/events/on-logout';
import { ExportService, type ExportMode } from '../../core/export/export.service';
import { fillPath } from '../../core/http/fill-path';
import { ticket } from '../../core/http/request-options';
import type { PersonId } from '../../core/people/user.service';
import { personKey } from '../../core/session/access-token';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { ApiPaths } from '../../core/vocabulary/api-paths';
import { StorageKeys } from '../../core/vocabulary/storage-keys';
import { summaryDocument, type SummaryExportRecord } from '../summary/summary-document';

export interface RehirePasswordChoice {
  chkResetPassword: boolean;
  chkResetPasswordNextLogon: boolean;
  chkRandomPassword: boolean;
  chkNewPassword: boolean;
  /** Empty unless `chkNewPassword` is set. */
  newPasswordTxt: string;
}

/** Exactly one of the four is true. */
export interface RehireOuChoice {
  currentOu: boolean;
  defaultOu: boolean;
  priorOu: boolean;
  specifiedOu: boolean;
  ouDn: string;
  ouCanonical: string;
}

export interface RehireRequest {
  isAdmin: boolean;
  justification: string;
  /** UTC; null means now. */
  enableDate: string | null;
  /** UTC; null means never. */
  endDate: string | null;
  passwordAction?: RehirePasswordChoice;
  ouAction?: RehireOuChoice;
}

/** Brings somebody back, and keeps what has been chosen for that. */
@Service()
export class RehireService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly exports = inject(ExportService);
  private readonly storage = inject(StorageService);

  /** May hold a password, so it is never stored. Another action may be for somebody else: it knows whom it is for. */
  private pendingPasswordChoice?: { person: string; choice: RehirePasswordChoice };

  constructor() {
    onLogout(() => this.forgetChoices());
  }

  holdPasswordChoice({ domain, userId }: PersonId, choice: RehirePasswordChoice) {
    this.pendingPasswordChoice = { person: personKey(domain, userId), choice };
  }

  passwordChoiceFor({ domain, userId }: PersonId) {
    const held = this.pendingPasswordChoice;
    return held?.person === personKey(domain, userId) ? held.choice : undefined;
  }

  forgetChoices() {
    this.pendingPasswordChoice = undefined;
    this.storage.localRemove(StorageKeys.REHIRE_SELECTED_OU);
  }

  submitRehireRequest(domain: string, userId: string, body: RehireRequest) {
    const url = this.auth.baseUrl + fillPath(ApiPaths.REHIRE_REQUEST, { domain, userId });
    return this.http.post<unknown>(url, body, ticket(true, this.auth));
  }

  exportData(mode: ExportMode, records: SummaryExportRecord[]) {
    const document = () => this.getDocumentDefinition(records);
    const sheets = [{ wb: 'Rehire', values: records }];
    return this.exports.handleExportContext(mode, document, 'rehire_summary', sheets);
  }

  getDocumentDefinition(records: SummaryExportRecord[]) {
    return summaryDocument(records, {
      title: 'Rehire User',
      start: 'Rehire Date',
      end: 'End Date',
      destination: ['OU', 'ou'],
      info: { title: 'Rehire - Summary', subject: '', keywords: 'Parameters selected to Rehire' },
    });
  }
}
