import { inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { onLogout } from '../../../core/events/on-logout';
import { whileOnScreen } from '../../../core/events/on-screen';
import { AuthService } from '../../../core/session/auth.service';
import { ApproverViewingService, USUAL_THRESHOLD } from './approver-viewing.service';
import { RequestViews, type RequestViewer, type Viewer } from './request-views';

/**
 * Maximum delay of a timer in seconds. With a longer delay, browsers would run the timer
 * continuously.
 */
const LONGEST_TIMER = 2_147_483;

/**
 * Shows other users that this user has a request open, and provides the other viewers of the
 * request. Create an instance while the page is being constructed.
 */
export class RequestPresence {
  private readonly auth = inject(AuthService);
  private readonly viewing = inject(ApproverViewingService);
  private readonly others = signal<readonly RequestViewer[]>([]);

  /** Viewers of the request, without the signed-in user. */
  readonly currentViews = this.others.asReadonly();

  constructor(requestId: () => number | undefined) {
    let visit = Subscription.EMPTY;
    whileOnScreen(() => {
      const id = requestId();
      const user = this.auth.getDecodedUserData();
      return (visit =
        id !== undefined && user ? this.startVisit(String(id), user) : Subscription.EMPTY);
    });
    onLogout(() => visit.unsubscribe());
  }

  private startVisit(id: string, user: Viewer) {
    /**
     * Viewers of the request, as last received from the document store. Nothing is written before
     * they have loaded, because that would remove the other viewers.
     */
    let record: RequestViews | undefined;
    let renewal: ReturnType<typeof setInterval> | undefined;
    /**
     * Whether a write is pending or was refused. After a refused write, the store emits the
     * previous record, which must not trigger another write.
     */
    let isWriteUnconfirmed = false;

    const writeView = async () => {
      if (!record) return;
      isWriteUnconfirmed = true;
      record.addView(user);
      isWriteUnconfirmed = !(await this.viewing.setRequestIdViewer(record));
      restoreView();
    };
    // Adds the user again if another client has removed them. Each client writes the whole
    // document, so it can overwrite changes that it hasn't received yet.
    const restoreView = () => {
      if (!isWriteUnconfirmed && record && !record.getViewer(user)) void writeView();
    };

    const visit = this.viewing.getViewers().subscribe((records) => {
      record = records.find((each) => each.id === id) ?? new RequestViews(id);
      this.others.set(record.getViewersWithoutUser(user));
      if (renewal) return restoreView();
      const seconds = Math.min(this.viewing.threshold || USUAL_THRESHOLD, LONGEST_TIMER);
      renewal = setInterval(() => void writeView(), seconds * 1000);
      void writeView();
    });
    visit.add(() => {
      clearInterval(renewal);
      record?.removeView(user);
      if (record) void this.viewing.setRequestIdViewer(record);
      record = undefined;
      this.others.set([]);
    });
    return visit;
  }
}

/**
 * Returns a function that looks up the other viewers of a request. It returns them in the format of
 * the input `views` of `RequestRow`. Call `viewersOfRows` while the page is being constructed.
 */
export function viewersOfRows() {
  const auth = inject(AuthService);
  const viewing = inject(ApproverViewingService);
  const rows = signal(new Map<string, { count: number; viewers: string }>());
  whileOnScreen(() => {
    rows.set(new Map());
    return viewing.getViewers().subscribe((records) => {
      const user = auth.getDecodedUserData();
      const entries = records.map((record) => {
        const names = (user ? record.getViewersWithoutUser(user) : []).map((one) => one.stringView);
        return [record.id, { count: names.length, viewers: names.join('\n') }] as const;
      });
      rows.set(new Map(entries));
    });
  });
  return (requestId: number) => rows().get(String(requestId));
}
