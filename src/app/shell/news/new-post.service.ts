import { inject, Service } from '@angular/core';
import { CloudDocumentStore } from '../../core/cloud-store/cloud-document-store';
import type { LegacyPost, Release, ReleaseNote } from './release-notes';

/** The release notes in the cloud's document store. Each list comes again whenever it changes. */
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

  /** What was told before there were releases. */
  getAllLegacy() {
    return this.getCollectionData<LegacyPost>(this.legacyCollectionPath);
  }

  /** A collection itself, or the notes of one of its releases. */
  getCollectionData<Data>(collection: string, releaseId?: string) {
    return this.documents.collection<Data>(
      releaseId === undefined
        ? collection
        : `${collection}/${releaseId}/${this.relaseNotesSubCollectionPath}`,
    );
  }
}
