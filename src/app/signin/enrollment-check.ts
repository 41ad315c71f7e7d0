import { HttpErrorResponse } from '@angular/common/http';
import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isNotEnrolled } from '../core/api/not-enrolled';
import { PmService } from '../core/api/pm/pm.service';

/**
 * Returns whether the user has to enroll an authentication method. The server reports this when an
 * MFA session starts, even in an error response.
 */
export async function hasYetToEnroll(injector: Injector) {
  try {
    return isNotEnrolled(
      await firstValueFrom(injector.get(PmService).getKHAuthSessionWithStorageUser()),
    );
  } catch (error) {
    return error instanceof HttpErrorResponse && isNotEnrolled(error.error);
  }
}
