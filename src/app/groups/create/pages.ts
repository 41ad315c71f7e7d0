export { PropertiesPage } from './properties.page';
export { GroupOwnersPage } from './group-owners.page';
export { GroupMembersPage } from './group-members.page';
export { GroupMembershipsPage } from './group-memberships.page';
export { FinalResultPage } from './final-result.page';
