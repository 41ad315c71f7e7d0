import type { ApproverSettings } from '../../../core/api/approver/approver-settings';
import type { DecisionKey } from '../../../core/api/approver/request-decisions';
import type { ApproverRequest, FulfilmentRequest } from '../../../core/api/approver/request-record';
import type { ViewBy } from './views';

/** What a list or a notification leaves for the page of one request, work item or assignment. */
export interface ApproverDetail<Request extends ApproverRequest | FulfilmentRequest> {
  request: Request;
  isAdminMode: boolean;
  isAllowDurationChange?: boolean;
  selectedView?: ViewBy;
  /** Opens the dialog of this decision at once. */
  decisionType?: DecisionKey;
  /** Those in use in the work queue. Without them the page of an item asks the server. */
  approverSettings?: ApproverSettings;
  fromNotification?: boolean;
}
