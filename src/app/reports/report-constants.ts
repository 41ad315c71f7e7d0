import { AppMessages } from '../core/constants/app-messages';

export const ReportConstants = {
  SOMETHING_WENT_WRONG: AppMessages.SOMETHING_WENT_WRONG,
  REPORT_INEXISTENT: 'This report is still not implemented.',
  NO_FILTERS: 'No filters available. Please generate your report.',
} as const;
