import type { DecodedUserData } from '../../../core/session/access-token';

export type Viewer = Pick<DecodedUserData, 'UserPrimaryDomain' | 'UserId' | 'UserGUID'>;

/** Who is looking at one request, as the store has it. Other clients read and write it too. */
export interface PresenceDocument {
  id: string;
  lastViewed?: Date;
  views?: string[];
}

/** Somebody who has a request open, and when they last said so. */
export class RequestViewer {
  readonly user: Viewer;
  lastViewed = new Date();

  /** From the stored text, or for somebody who comes now. */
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

  /** No GUID is stored as an empty text. Unless both count as the same, such a person is added again and again. */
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

/** All who have one request open. */
export class RequestViews {
  id: string;
  views: RequestViewer[] = [];

  constructor(id: string) {
    this.id = id;
  }

  /** Leaves out those who have been silent for more than `threshold` seconds; with 0, nobody. */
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
