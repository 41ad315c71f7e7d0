export { LegacyReportsListPage } from './legacy/legacy-reports-list.page';
export { ReportListPage } from './center/report-list.page';
