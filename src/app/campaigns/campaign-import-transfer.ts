import { Service } from '@angular/core';
import { onLogout } from '../core/events/on-logout';

/** The import that a new campaign will audit. */
export interface CampaignImportData {
  assignmentImportId: number;
  /**
   * File name without the extension. Undefined, like `fileContent`, if the user still has to select
   * the file.
   */
  fileName?: string;
  /** Content as Base64, without the prefix of a data URL. */
  fileContent?: string;
}

/**
 * Passes an import from the import page to the campaign wizard. It's kept in memory and can be read
 * only once, because the file may contain megabytes of personal data. Such a file must not be part
 * of a URL or be stored in the browser.
 */
@Service()
export class CampaignImportTransfer {
  private data?: CampaignImportData;

  constructor() {
    onLogout(() => (this.data = undefined));
  }

  store(importData: CampaignImportData) {
    this.data = importData;
  }

  takeOnce() {
    const { data } = this;
    this.data = undefined;
    return data;
  }
}
