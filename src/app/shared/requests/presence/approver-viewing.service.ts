import { inject, Service } from '@angular/core';
import { defer, map, retry, Subscription, timer, type MonoTypeOperatorFunction } from 'rxjs';
import { CloudDocumentStore } from '../../../core/cloud-store/cloud-document-store';
import type { Fields } from '../../../core/cloud-store/document-query';
import { onLogout } from '../../../core/events/on-logout';
import { AuthService } from '../../../core/session/auth.service';
import { RequestViews, type PresenceDocument } from './request-views';

/**
 * Default time in seconds after which a user no longer counts as a viewer. The company's settings
 * can override it.
 */
export const USUAL_THRESHOLD = 300;

/**
 * Loads and stores which users are viewing each request. Each company has its own documents in the
 * document store. Their path contains the host name of the company's main server.
 */
@Service()
export class ApproverViewingService {
  private readonly auth = inject(AuthService);
  private readonly store = inject(CloudDocumentStore);

  /**
   * Number of seconds after which a user no longer counts as a viewer, unless their entry has been
   * renewed. If 0, entries never expire.
   */
  threshold = USUAL_THRESHOLD;
  private settingsPath = '';
  private settings = Subscription.EMPTY;

  constructor() {
    onLogout(() => this.settings.unsubscribe());
  }

  /**
   * Emits the viewers of all requests, and emits them again after every change. After an error, the
   * observable retries instead of failing.
   */
  getViewers() {
    return defer(() => {
      this.followSettings();
      const since = new Date(Date.now() - this.threshold * 1000);
      return this.store.collection<PresenceDocument>(`${this.settingsPath}/requestid`, {
        where: [['lastViewed', '>=', since]],
      });
    }).pipe(
      retryWithDelay(),
      map((documents) => documents.map((each) => RequestViews.initWithModel(each, this.threshold))),
    );
  }

  /**
   * Replaces the stored viewers of a request. Returns false if the document store refuses. Call
   * `getViewers` first, because it determines the path of the company's documents.
   */
  setRequestIdViewer(record: RequestViews) {
    const path = `${this.settingsPath}/requestid/${record.id}`;
    const writing = record.views.length
      ? this.store.replace(path, record.fireBaseView)
      : this.store.delete(path);
    return writing.then(
      () => true,
      () => false,
    );
  }

  getViewThreshold() {
    return this.store.document(this.settingsPath);
  }

  setViewThreshold(document: Fields | undefined) {
    const fields = { ...document, viewTimeSecondsThreshold: this.threshold };
    return this.store.replace(this.settingsPath, fields);
  }

  private followSettings() {
    const path = `approver-viewers/${new URL(this.auth.baseUrl, location.href).hostname}`;
    if (path === this.settingsPath && !this.settings.closed) return;
    this.settings.unsubscribe();
    this.settingsPath = path;
    this.threshold = USUAL_THRESHOLD;
    // If the store refuses a write, it emits the previous document again. Writing again in response
    // would cause an endless loop.
    let mayWrite = true;
    this.settings = this.getViewThreshold()
      .pipe(retryWithDelay())
      .subscribe((document) => {
        const seconds = document?.['viewTimeSecondsThreshold'];
        if (typeof seconds === 'number' && seconds >= 0) {
          this.threshold = seconds;
        } else if (mayWrite) {
          mayWrite = false;
          this.setViewThreshold(document).then(
            () => (mayWrite = true),
            () => undefined,
          );
        }
      });
  }
}

/**
 * Retries without showing an error, because users can decide on requests even if the document store
 * is unavailable.
 */
function retryWithDelay<Value>(): MonoTypeOperatorFunction<Value> {
  return retry({
    delay: (_, count) => timer(Math.min(count * 2000, 30_000)),
    resetOnSuccess: true,
  });
}
