import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { MarkedRequest, RequestMark } from '../../../core/api/approver/request-marks';
import type { ApproverRequest, FulfilmentRequest } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { createPressCheck } from '../../../core/events/on-screen';

export type Mark = 'read' | 'flagged';
export type Marks = Pick<ApproverRequest, Mark>;

/** The text of the button that sets a mark, or takes it away. */
export function markText(marks: Marks, mark: Mark) {
  if (mark === 'read') return marks.read ? 'Unread' : 'Read';
  return marks.flagged ? 'Unflag' : 'Flag';
}

/**
 * Gives a function that sets a request's mark, or takes it away. If the server refuses, nothing changes, and no dialog
 * says so. Call this while being constructed.
 */
export function createMarkToggle(isAdminMode: () => boolean) {
  const approverService = inject(ApproverService);
  return (
    request: MarkedRequest & Marks,
    mark: Mark,
    onMarked: (change: Partial<Marks>) => void,
  ) => {
    approverService
      .changeRequestStatusV2(request, oppositeMark(request, mark), isAdminMode())
      .subscribe({ next: () => onMarked({ [mark]: !request[mark] }), error: () => undefined });
  };
}

/** In ms. So long a row waits at most for its mark before it opens. */
const LONGEST_WAIT = 300;

/**
 * For rows that are marked as read before they open. Gives a function that opens one, and says whether the mark is
 * taken for set; of several rows the last one that was pressed. Call it while the page is being constructed.
 */
export function createRowOpener() {
  const pressed = createPressCheck();
  const untilLogout = logoutSignal();
  return async (
    isRead: boolean | undefined,
    marking: Observable<unknown>,
    open: (isRead: boolean) => unknown,
  ) => {
    const isWanted = pressed();
    if (isRead) return open(true);
    const session = untilLogout();
    const isMarked = await new Promise<boolean>((resolve) => {
      // It goes on, also when nobody waits for it any more.
      marking.subscribe({ next: () => resolve(true), error: () => resolve(false) });
      // What is still on its way arrives as a rule.
      setTimeout(() => resolve(true), LONGEST_WAIT);
    });
    if (!session.aborted && isWanted()) open(isMarked);
    return undefined;
  };
}

function oppositeMark(marks: Marks, mark: Mark): RequestMark {
  const verb = mark === 'read' ? 'read' : 'flag';
  return marks[mark] ? `un-${verb}` : verb;
}

/** Work items and assignments have other names for them. */
export function marksOf({ isRead, isFlagged }: FulfilmentRequest): Marks {
  return { read: !!isRead, flagged: !!isFlagged };
}

export type ItemMarks = Pick<FulfilmentRequest, 'isRead' | 'isFlagged'>;

/** `marking` for work items and assignments. */
export function createItemMarkToggle(isAdminMode: () => boolean) {
  const approverService = inject(ApproverService);
  return (request: FulfilmentRequest, mark: Mark, onMarked: (change: ItemMarks) => void) => {
    const marks = marksOf(request);
    const change = mark === 'read' ? { isRead: !marks.read } : { isFlagged: !marks.flagged };
    approverService
      .changeRequestStatus(request, oppositeMark(marks, mark), isAdminMode(), !!request.agData)
      .subscribe({ next: () => onMarked(change), error: () => undefined });
  };
}
