import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { MarkedRequest, RequestMark } from '../../../core/api/approver/request-marks';
import type { ApproverRequest, FulfilmentRequest } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { createPressCheck } from '../../../core/events/on-screen';

export type Mark = 'read' | 'flagged';
export type Marks = Pick<ApproverRequest, Mark>;

/**
 * Returns the label of the button that marks a request as read or flagged, or removes that mark.
 */
export function markText(marks: Marks, mark: Mark) {
  if (mark === 'read') return marks.read ? 'Unread' : 'Read';
  return marks.flagged ? 'Unflag' : 'Flag';
}

/**
 * Returns a function that marks a request as read or flagged, or removes the mark. If the server
 * refuses, the mark doesn't change and no error is displayed. Call `createMarkToggle` while the
 * component or service is being constructed.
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

/** Time in milliseconds after which a row opens even if the server hasn't marked it as read yet. */
const LONGEST_WAIT = 300;

/**
 * Returns a function that marks a row as read and then opens it. If the server refuses the mark,
 * `open` is called with false. If the user taps several rows, only the last one opens. Call
 * `createMarkAsReadAndOpen` while the page is being constructed.
 */
export function createMarkAsReadAndOpen() {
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
      // This request isn't canceled if the timeout below ends first, so the row is still marked.
      marking.subscribe({ next: () => resolve(true), error: () => resolve(false) });
      // If the response takes too long, assume that the server will mark the row as read, because
      // it usually does.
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

/**
 * Converts `isRead` and `isFlagged` of a work item or assignment to `Marks`, the format that
 * requests use.
 */
export function marksOf({ isRead, isFlagged }: FulfilmentRequest): Marks {
  return { read: !!isRead, flagged: !!isFlagged };
}

export type ItemMarks = Pick<FulfilmentRequest, 'isRead' | 'isFlagged'>;

/** Returns the same function as `createMarkToggle`, but for work items and assignments. */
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
