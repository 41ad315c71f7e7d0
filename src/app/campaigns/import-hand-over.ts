import { Service } from '@angular/core';
import { onLogout } from '../core/events/on-logout';

/** An import from which the user creates a campaign. */
export interface CampaignImportData {
  assignmentImportId: number;
  /**
   * File name without the extension. If no file has been selected yet, `fileName` and `fileContent`
   * are undefined.
   */
  fileName?: string;
  /** Content as Base64, without the prefix of a data URL. */
  fileContent?: string;
}

/**
 * Passes an import to the campaign wizard. The import is kept in memory and can be read only once.
 * A file with megabytes of personal data must not be part of a URL or be stored in the browser.
 */
@Service()
export class CampaignImportTransfer {
  private data?: CampaignImportData;

  constructor() {
    onLogout(() => (this.data = undefined));
  }

  store(handOver: CampaignImportData) {
    this.data = handOver;
  }

  takeOnce() {
    const { data } = this;
    this.data = undefined;
    return data;
  }
}
