import { Service } from '@angular/core';
import { onLogout } from '../core/events/on-logout';

/** An import whose file is to become a campaign. */
export interface CampaignImportData {
  assignmentImportId: number;
  /** Without its extension. Left out, as its content, where the file has yet to be chosen. */
  fileName?: string;
  /** Base64 without a prefix. */
  fileContent?: string;
}

/**
 * Takes an import to the page that makes a campaign of it. In memory and only once: megabytes about people belong
 * neither into an address nor into the storage.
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
