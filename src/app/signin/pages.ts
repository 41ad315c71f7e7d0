export { ProfilePage } from './profile/profile.page';
export { ViewProfileDataPage } from './profile/view-profile-data.page';
export { SecurityQuestionsPage } from './profile/security-questions.page';
export { SecurityRecommendationsPage } from './profile/security-recommendations.page';
export { TrusteddevicesPage } from './profile/trusted-devices.page';
export { RecentActivityPage } from './profile/recent-activity.page';
export { EditCachePage } from './profile/edit-cache.page';
