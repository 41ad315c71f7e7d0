import { computed } from '@angular/core';
import type { SavedDraft } from '../../core/storage/draft-store';

export interface RehirePasswordChoice {
  chkResetPassword: boolean;
  chkResetPasswordNextLogon: boolean;
  chkRandomPassword: boolean;
  chkNewPassword: boolean;
  /** Empty unless `chkNewPassword` is set. */
  newPasswordTxt: string;
}

/** Whether somebody who is rehired gets a new password, and which. A reload takes no more of it than the password. */
export function rehirePasswordDraft(draft: SavedDraft) {
  type Options = Omit<RehirePasswordChoice, 'newPasswordTxt'>;
  const options = draft.field<Options | undefined>('password', () => undefined);
  const password = draft.field('newPassword', () => '', { memoryOnly: true });
  /** Undefined until it was made. */
  const value = computed(
    (): RehirePasswordChoice | undefined =>
      options() && { ...options()!, newPasswordTxt: options()!.chkNewPassword ? password() : '' },
  );
  return {
    value,
    set({ newPasswordTxt, ...chosen }: RehirePasswordChoice) {
      options.set(chosen);
      password.set(newPasswordTxt);
    },
    isLost: () => !!value()?.chkNewPassword && !value()?.newPasswordTxt,
  };
}
