import type { DecodedUserData } from '../../../core/session/access-token';

export type Viewer = Pick<DecodedUserData, 'UserPrimaryDomain' | 'UserId' | 'UserGUID'>;

/**
 * Viewers of one request, in the format of the document store. Other clients also read and write
 * these documents.
 */
export interface PresenceDocument {
  id: string;
  lastViewed?: Date;
  /**
   * Users who have the request open. Each text contains the domain, user ID, GUID and time,
   * separated by backslashes.
   */
  views?: string[];
}

/** User who has a request open, and the time when their entry was last renewed. */
export class RequestViewer {
  readonly user: Viewer;
  lastViewed = new Date();

  /** `source` is an entry from the document store, or a user who is opening the request now. */
  constructor(source: Viewer | string) {
    if (typeof source !== 'string') {
      this.user = source;
      return;
    }
    const [UserPrimaryDomain, UserId, UserGUID, time] = source.split('\\');
    this.user = { UserPrimaryDomain, UserId, UserGUID };
    this.lastViewed = new Date(parseInt(time, 10));
  }

  get stringView() {
    return `${this.user.UserPrimaryDomain}\\${this.user.UserId}`;
  }

  get lastViewedMiliSeconds() {
    return this.lastViewed.getTime();
  }

  get fireBaseView() {
    return `${this.stringView}\\${this.user.UserGUID ?? ''}\\${this.lastViewedMiliSeconds}`;
  }

  /**
   * Returns whether this entry belongs to the user. A missing GUID is stored as an empty text, so
   * both must count as equal. Otherwise, a user without a GUID would be added repeatedly.
   */
  byUser({ UserPrimaryDomain, UserId, UserGUID }: Viewer) {
    return (
      this.user.UserPrimaryDomain === UserPrimaryDomain &&
      this.user.UserId === UserId &&
      (this.user.UserGUID ?? '') === (UserGUID ?? '')
    );
  }

  updateLastView() {
    this.lastViewed = new Date();
  }
}

export class RequestViews {
  id: string;
  /** Users who have the request open. */
  views: RequestViewer[] = [];

  constructor(id: string) {
    this.id = id;
  }

  /**
   * Converts a document from the document store. Omits viewers whose entry is older than
   * `threshold` seconds, unless `threshold` is 0.
   */
  static initWithModel({ id, views }: PresenceDocument, threshold = 0) {
    const record = new RequestViews(id);
    const since = Date.now() - threshold * 1000;
    record.views = (Array.isArray(views) ? views : [])
      .map((text) => new RequestViewer(String(text)))
      .filter((viewer) => !threshold || viewer.lastViewedMiliSeconds >= since);
    return record;
  }

  get lastViewed() {
    const times = this.views.map((viewer) => viewer.lastViewedMiliSeconds || 0);
    return times.length ? new Date(Math.max(...times)) : undefined;
  }

  get fireBaseView() {
    const views = this.views.map((viewer) => viewer.fireBaseView);
    return { id: this.id, lastViewed: this.lastViewed, views };
  }

  getViewer(user: Viewer) {
    return this.views.find((viewer) => viewer.byUser(user));
  }

  getViewersWithoutUser(user: Viewer) {
    return this.views.filter((viewer) => !viewer.byUser(user));
  }

  addView(user: Viewer) {
    const known = this.getViewer(user);
    if (known) known.updateLastView();
    else this.views = [...this.views, new RequestViewer(user)];
  }

  removeView(user: Viewer) {
    const known = this.getViewer(user);
    this.views = this.getViewersWithoutUser(user);
    return known;
  }
}
