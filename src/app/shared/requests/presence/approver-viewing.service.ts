import { inject, Service } from '@angular/core';
import { defer, map, retry, Subscription, timer, type MonoTypeOperatorFunction } from 'rxjs';
import { CloudDocumentStore } from '../../../core/cloud-store/cloud-document-store';
import type { Fields } from '../../../core/cloud-store/document-query';
import { onLogout } from '../../../core/events/on-logout';
import { AuthService } from '../../../core/session/auth.service';
import { RequestViews, type PresenceDocument } from './request-views';

/** Seconds, until the company's settings say otherwise. */
export const USUAL_THRESHOLD = 300;

/** Who is looking at which request. Each company has its own documents, under its main server's name. */
@Service()
export class ApproverViewingService {
  private readonly auth = inject(AuthService);
  private readonly store = inject(CloudDocumentStore);

  /** For how many seconds somebody counts as present after they last said so. 0 is for ever. */
  threshold = USUAL_THRESHOLD;
  private settingsPath = '';
  private settings = Subscription.EMPTY;

  constructor() {
    onLogout(() => this.settings.unsubscribe());
  }

  /** All requests that somebody has open, and again after every change. It never fails. */
  getViewers() {
    return defer(() => {
      this.followSettings();
      const since = new Date(Date.now() - this.threshold * 1000);
      return this.store.collection<PresenceDocument>(`${this.settingsPath}/requestid`, {
        where: [['lastViewed', '>=', since]],
      });
    }).pipe(
      keepTrying(),
      map((documents) => documents.map((each) => RequestViews.initWithModel(each, this.threshold))),
    );
  }

  /** Replaces the whole record, in the collection of the last `getViewers`. False when the store refuses. */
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
    // The store takes a refused write back in a new delivery. Writing again at that would never end.
    let mayWrite = true;
    this.settings = this.getViewThreshold()
      .pipe(keepTrying())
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

/** Requests can be decided without the store, so nobody is told that it is out of reach. */
function keepTrying<Value>(): MonoTypeOperatorFunction<Value> {
  return retry({
    delay: (_, count) => timer(Math.min(count * 2000, 30_000)),
    resetOnSuccess: true,
  });
}
