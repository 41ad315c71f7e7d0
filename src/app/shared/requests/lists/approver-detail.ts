import type { ApproverSettings } from '../../../core/api/approver/approver-settings';
import type { DecisionKey } from '../../../core/api/approver/request-decisions';
import type { ApproverRequest, FulfilmentRequest } from '../../../core/api/approver/request-record';
import type { ViewBy } from './views';

/**
 * Stored record that a list or a notification passes to the page of a request, work item or
 * assignment.
 */
export interface ApproverDetail<Request extends ApproverRequest | FulfilmentRequest> {
  request: Request;
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  isAdminMode: boolean;
  isAllowDurationChange?: boolean;
  /** What comes first in each row of the "Details" layout, such as the requester. */
  selectedView?: ViewBy;
  /** If set, the page immediately opens the dialog for this decision. */
  decisionType?: DecisionKey;
  /** Settings that the work queue has already loaded. If they are missing, the page loads them. */
  approverSettings?: ApproverSettings;
  fromNotification?: boolean;
}
