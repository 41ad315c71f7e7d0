import { inject } from '@angular/core';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { MarkedRequest, RequestMark } from '../../../core/api/approver/request-marks';
import type { ApproverRequest, FulfilmentRequest } from '../../../core/api/approver/request-record';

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
export function marking(isAdminMode: () => boolean) {
  const approverService = inject(ApproverService);
  return (
    request: MarkedRequest & Marks,
    mark: Mark,
    onMarked: (change: Partial<Marks>) => void,
  ) => {
    approverService
      .changeRequestStatusV2(request, turned(request, mark), isAdminMode())
      .subscribe({ next: () => onMarked({ [mark]: !request[mark] }), error: () => undefined });
  };
}

function turned(marks: Marks, mark: Mark): RequestMark {
  const verb = mark === 'read' ? 'read' : 'flag';
  return marks[mark] ? `un-${verb}` : verb;
}

/** Work items and assignments have other names for them. */
export function marksOf({ isRead, isFlagged }: FulfilmentRequest): Marks {
  return { read: !!isRead, flagged: !!isFlagged };
}

export type ItemMarks = Pick<FulfilmentRequest, 'isRead' | 'isFlagged'>;

/** `marking` for work items and assignments. */
export function itemMarking(isAdminMode: () => boolean) {
  const approverService = inject(ApproverService);
  return (request: FulfilmentRequest, mark: Mark, onMarked: (change: ItemMarks) => void) => {
    const marks = marksOf(request);
    const change = mark === 'read' ? { isRead: !marks.read } : { isFlagged: !marks.flagged };
    approverService
      .changeRequestStatus(request, turned(marks, mark), isAdminMode(), !!request.agData)
      .subscribe({ next: () => onMarked(change), error: () => undefined });
  };
}
