export { AgListPage } from './old/ag-list.page';
export { AgEditPage } from './old/ag-edit.page';
export { AgDetailPage } from './old/ag-detail.page';
export { AssignmentListPage } from './assignment-list.page';
export { AssignmentDetailPage } from './assignment-detail.page';
