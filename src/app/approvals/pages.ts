export { ApproverListPage } from './approver-list.page';
export { ApproverEditPage } from './approver-edit.page';
export { ApproverDetailPage } from './detail/approver-detail.page';
export { RequestStatusListPage } from './status/request-status-list.page';
export { RequestStatusDetailPage } from './status/request-status-detail.page';
