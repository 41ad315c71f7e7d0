export { CampaignDashboardPage } from './campaign-dashboard.page';
export { CampaignListPage } from './campaign-list.page';
export { AssignmentImportListPage } from './import/assignment-import-list.page';
export { CreateAssignmentImportPage } from './import/create-assignment-import.page';
export { CreateCampaignPage } from './wizard/create-campaign.page';
export { CampaignDetailPage } from './campaign-detail.page';
export { CampaignDetailDashboardPage } from './campaign-detail-dashboard.page';
