import { inject, Service } from '@angular/core';
import { CloudDocumentStore } from '../../core/cloud-store/cloud-document-store';
import type { LegacyPost, Release, ReleaseNote } from './release-notes';

/**
 * Reads the release notes from the cloud document store. The observables emit a new list whenever
 * the data changes.
 */
@Service()
export class NewPostService {
  private readonly documents = inject(CloudDocumentStore);

  readonly legacyCollectionPath = 'news-post';
  readonly appCollectionPath = 'news-post-2';
  readonly vondCollectionPath = 'vond-news';
  readonly agentCollectionPath = 'agent-news';
  readonly cloudReportsCollectionPath = 'cloud-reports-news';
  readonly relaseNotesSubCollectionPath = 'latest-news';

  getAppRelases() {
    return this.getCollectionData<Release>(this.appCollectionPath);
  }

  getVondRelases() {
    return this.getCollectionData<Release>(this.vondCollectionPath);
  }

  getAgentRelases() {
    return this.getCollectionData<Release>(this.agentCollectionPath);
  }

  getCloudReportsRelases() {
    return this.getCollectionData<Release>(this.cloudReportsCollectionPath);
  }

  getAppRelaseNotes(releaseId: string) {
    return this.getCollectionData<ReleaseNote>(this.appCollectionPath, releaseId);
  }

  getVondRelaseNotes(releaseId: string) {
    return this.getCollectionData<ReleaseNote>(this.vondCollectionPath, releaseId);
  }

  getAgentRelaseNotes(releaseId: string) {
    return this.getCollectionData<ReleaseNote>(this.agentCollectionPath, releaseId);
  }

  getCloudReportsRelaseNotes(releaseId: string) {
    return this.getCollectionData<ReleaseNote>(this.cloudReportsCollectionPath, releaseId);
  }

  /** Returns the news posts that were published before release notes existed. */
  getAllLegacy() {
    return this.getCollectionData<LegacyPost>(this.legacyCollectionPath);
  }

  getCollectionData<Data>(collection: string, releaseId?: string) {
    return this.documents.collection<Data>(
      releaseId === undefined
        ? collection
        : `${collection}/${releaseId}/${this.relaseNotesSubCollectionPath}`,
    );
  }
}
