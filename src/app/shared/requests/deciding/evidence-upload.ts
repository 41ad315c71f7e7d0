import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AccessGovernanceService } from '../../../core/api/governance/access-governance.service';
import { logoutSignal } from '../../../core/events/logout-signal';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { getBareBase64 } from '../../../core/formats/data-url';
import { Refusal } from '../../../core/http/outcome';
import { AppMessages } from '../../../core/constants/app-messages';
import { readAttachment } from './evidence';

/**
 * Returns functions to upload files as evidence to the access-governance server. Call
 * `evidenceUpload` while the component is being constructed.
 */
export function evidenceUpload() {
  const governance = inject(AccessGovernanceService);
  const utility = inject(UtilityService);
  const untilLogout = logoutSignal();

  return {
    /**
     * Uploads the files and returns their IDs in the same order. Uploads nothing if one of the
     * files can't be read. Throws an error if the server refuses one of them.
     */
    async upload(files: readonly File[]) {
      const session = untilLogout();
      const reading = files.map(async (file) => ({
        data: await readAttachment(file, getBareBase64),
        contentType: file.type,
      }));
      const evidences = await Promise.all(reading);
      session.throwIfAborted();
      return firstValueFrom(governance.createEvidences(evidences));
    },

    /**
     * Shows the server's error message, or a general one. Use this function as `onFailure` of
     * `pageAction().run`.
     */
    showFailure(this: void, error: unknown) {
      const text = error instanceof Refusal ? error.message : AppMessages.EVIDENCE_FAILED;
      showError(utility, error, text);
    },
  };
}
