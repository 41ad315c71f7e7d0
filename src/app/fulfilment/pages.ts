export { GrantorDetailPage } from './grantor-detail.page';
export { UserDetailPage } from '../shared/people/views/user-detail.page';
export { UserContactInfoPage } from '../shared/people/views/user-contact-info.page';
export { GrantorListPage } from './grantor-list.page';
