import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, inject } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { ReportConstants } from './report-constants';

export const isTokenRefused = (error: unknown) =>
  error instanceof HttpErrorResponse && error.status === 401;

/**
 * Provides functions for closing a report dialog, with or without an error message. Must be called
 * in an injection context.
 */
export function reportDialog() {
  const dialog = inject(IonModalToken);
  const utility = inject(UtilityService);
  const destroyRef = inject(DestroyRef);

  const close = async (result?: true) => destroyRef.destroyed || dialog.dismiss(result);
  /**
   * Closes the dialog and then shows the error. When the user closes the error message, the focus
   * returns to the page below the dialog.
   */
  async function closeWithError(text: string, error?: unknown) {
    await close();
    showError(utility, error, text);
  }
  /**
   * Closes the dialog and shows that the report isn't available. If the server rejected the access
   * token, a general error message is shown instead.
   */
  function closeAsUnavailable(error?: unknown) {
    return closeWithError(isTokenRefused(error) ? '' : ReportConstants.REPORT_INEXISTENT, error);
  }
  return {
    isClosed: () => destroyRef.destroyed,
    close,
    closeWithError,
    closeAsUnavailable,
  };
}
