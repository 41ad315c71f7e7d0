import { inject } from '@angular/core';
import { from, map, switchMap } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { hasUnknownOutcome, requireResponse, throwIfRefused } from '../../core/http/outcome';
import type { PageAction } from '../../core/http/page-action';
import { BprService } from './bpr.service';
import { uploadReport } from './upload-report';

/**
 * Returns a function that uploads a file of users to a job, and reports which users were accepted.
 * Call it in the injection context of the page.
 */
export function userUpload(sending: PageAction) {
  const bpr = inject(BprService);
  const utility = inject(UtilityService);

  const send = (jobId: number, file: File) =>
    from(bpr.processFile(file)).pipe(
      switchMap((read) =>
        bpr.uploadJobUsers(jobId, { userList: read.userList }).pipe(
          map((reply) => {
            // This isn't a refusal, because the server may have added the users.
            if (typeof requireResponse(reply).responseCode !== 'number')
              throw new Error('The response has no code.');
            return uploadReport(read, throwIfRefused(reply).invalidList ?? []);
          }),
        ),
      ),
    );

  /**
   * Uploads the file, and waits until the agent has closed the report. Returns "unknown" if the
   * server didn't confirm the upload, because it may have added the users.
   */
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
    return report.outcome;
  };
}
