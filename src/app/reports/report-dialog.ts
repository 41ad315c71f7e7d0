import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, inject } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { ReportConstants } from './report-constants';

export const isTokenRefused = (error: unknown) =>
  error instanceof HttpErrorResponse && error.status === 401;

/** The ways out of the dialog that shows one report. Call it while that is being constructed. */
export function reportDialog() {
  const dialog = inject(IonModalToken);
  const utility = inject(UtilityService);
  const destroyRef = inject(DestroyRef);

  const close = async (result?: true) => destroyRef.destroyed || dialog.dismiss(result);
  /** It closes first, so that the message gives the focus back to what lies below. */
  async function closeWithError(text: string, error?: unknown) {
    await close();
    showError(utility, error, text);
  }
  /** A token that was refused says nothing about the report. */
  function closeAsUnavailable(error?: unknown) {
    return closeWithError(isTokenRefused(error) ? '' : ReportConstants.REPORT_INEXISTENT, error);
  }
  return {
    isClosed: () => destroyRef.destroyed,
    close,
    giveUp: closeWithError,
    notThere: closeAsUnavailable,
  };
}
