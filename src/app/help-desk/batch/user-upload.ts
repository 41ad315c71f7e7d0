import { inject } from '@angular/core';
import { from, map, switchMap } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { hasUnknownOutcome } from '../../core/http/outcome';
import type { PageAction } from '../../core/http/page-action';
import { requireSuccess, BprService } from './bpr.service';
import { uploadReport } from './upload-report';

/**
 * Reads a file, puts its users into a job, and tells what was taken and what wasn't. Call it while the page is
 * being constructed.
 */
export function userUpload(sending: PageAction) {
  const bpr = inject(BprService);
  const utility = inject(UtilityService);

  const send = (jobId: number, file: File) =>
    from(bpr.processFile(file)).pipe(
      switchMap((read) =>
        bpr.uploadJobUsers(jobId, { userList: read.userList }).pipe(
          map(requireSuccess),
          map(({ invalidList }) => uploadReport(read, invalidList ?? [])),
        ),
      ),
    );

  /** Ends when the agent has read the report. "unknown": no answer came, and the server may have the users or not. */
  return async (jobId: number, file: File) => {
    let isUnknown = false;
    const report = await sending.run(
      () => send(jobId, file),
      (error, context) => {
        isUnknown = hasUnknownOutcome(error);
        showError(utility, error, '', context);
      },
    );
    if (!report) return isUnknown ? 'unknown' : 'nothing';
    await sending.showOutcome(report.message, { type: report.type });
    return report.ending;
  };
}
