import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { ExportService, type ExportMode } from '../../core/export/export.service';
import { fillPath } from '../../core/http/fill-path';
import { ticketOptions } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';
import { summaryDocument, type SummaryExportRecord } from '../summary/summary-document';
import type { RehirePasswordChoice } from './password-choice';

/** Organizational unit for a rehired user. Exactly one of the four flags is true. */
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

@Service()
export class RehireService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);
  private readonly exports = inject(ExportService);

  submitRehireRequest(domain: string, userId: string, body: RehireRequest) {
    const url = this.auth.baseUrl + fillPath(ApiPaths.REHIRE_REQUEST, { domain, userId });
    return this.http.post<unknown>(url, body, ticketOptions(true, this.auth));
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
