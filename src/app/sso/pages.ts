export { SsoAppEditPage } from './edit/sso-app-edit.page';
export { SsoAppListPage } from './dashboard/sso-app-list.page';
export { SsoAppAddPage } from './add/sso-app-add.page';
