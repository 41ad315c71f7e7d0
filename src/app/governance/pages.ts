export { AgListPage } from './legacy/ag-list.page';
export { AgEditPage } from './legacy/ag-edit.page';
export { AgDetailPage } from './legacy/ag-detail.page';
export { AssignmentListPage } from './assignment-list.page';
export { AssignmentDetailPage } from './assignment-detail.page';
