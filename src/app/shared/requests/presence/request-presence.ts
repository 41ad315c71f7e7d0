import { inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { onLogout } from '../../../core/events/on-logout';
import { whileOnScreen } from '../../../core/events/on-screen';
import { AuthService } from '../../../core/session/auth.service';
import { ApproverViewingService, USUAL_THRESHOLD } from './approver-viewing.service';
import { RequestViews, type RequestViewer, type Viewer } from './request-views';

/** Seconds. A timer of more would fire without a pause. */
const LONGEST_TIMER = 2_147_483;

/**
 * Tells the others that this page is on screen, and knows who else has its request open. Make it while the page
 * is being constructed.
 */
export class RequestPresence {
  private readonly auth = inject(AuthService);
  private readonly viewing = inject(ApproverViewingService);
  private readonly others = signal<readonly RequestViewer[]>([]);

  /** Everybody but the person who is signed in. */
  readonly currentViews = this.others.asReadonly();

  constructor(requestId: () => number | undefined) {
    let visit = Subscription.EMPTY;
    whileOnScreen(() => {
      const id = requestId();
      const user = this.auth.getDecodedUserData();
      return (visit = id !== undefined && user ? this.stay(String(id), user) : Subscription.EMPTY);
    });
    onLogout(() => visit.unsubscribe());
  }

  private stay(id: string, user: Viewer) {
    /** As last delivered. Nothing is written without it: that would wipe out those who are there. */
    let record: RequestViews | undefined;
    let renewal: ReturnType<typeof setInterval> | undefined;
    /** A write is on its way, or was refused. The store takes that back in a delivery, which is no news. */
    let isHeld = false;

    const announce = async () => {
      if (!record) return;
      isHeld = true;
      record.addView(user);
      isHeld = !(await this.viewing.setRequestIdViewer(record));
      comeBack();
    };
    // Whole documents are written, so somebody else's write may have dropped this person.
    const comeBack = () => {
      if (!isHeld && record && !record.getViewer(user)) void announce();
    };

    const visit = this.viewing.getViewers().subscribe((records) => {
      record = records.find((each) => each.id === id) ?? new RequestViews(id);
      this.others.set(record.getViewersWithoutUser(user));
      if (renewal) return comeBack();
      const seconds = Math.min(this.viewing.threshold || USUAL_THRESHOLD, LONGEST_TIMER);
      renewal = setInterval(() => void announce(), seconds * 1000);
      void announce();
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

/** For a list, which only counts: the others on each request, as its row takes them. Call it like the above. */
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
