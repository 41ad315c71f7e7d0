import { inject } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { ApproverRequest } from '../../core/api/approver/request-record';

export type Mark = 'read' | 'flagged';
export type Marks = Pick<ApproverRequest, Mark>;

/** What the button says that turns a mark. */
export function markText(marks: Marks, mark: Mark) {
  if (mark === 'read') return marks.read ? 'Unread' : 'Read';
  return marks.flagged ? 'Unflag' : 'Flag';
}

/**
 * Gives what turns a request's mark. One that the server doesn't take changes nothing, and isn't worth a dialog.
 * Call it while being constructed.
 */
export function marking(isAdminMode: () => boolean) {
  const approverService = inject(ApproverService);
  return (request: ApproverRequest, mark: Mark, onMarked: (change: Partial<Marks>) => void) => {
    const verb = mark === 'read' ? 'read' : 'flag';
    approverService
      .changeRequestStatusV2(request, request[mark] ? `un-${verb}` : verb, isAdminMode())
      .subscribe({ next: () => onMarked({ [mark]: !request[mark] }), error: () => undefined });
  };
}
