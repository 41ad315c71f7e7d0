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

/** Evidence on its way to the access-governance server. Call it while the component is being constructed. */
export function evidenceUpload() {
  const governance = inject(AccessGovernanceService);
  const utility = inject(UtilityService);
  const untilLogout = logoutSignal();

  return {
    /** The ids in the order of the files. Nothing is sent unless all can be read, and it fails unless all are taken. */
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

    /** For the `onFailure` of `pageAction().run`: in the server's words, if it has any. */
    showFailure(this: void, error: unknown) {
      const text = error instanceof Refusal ? error.message : AppMessages.EVIDENCE_FAILED;
      showError(utility, error, text);
    },
  };
}
