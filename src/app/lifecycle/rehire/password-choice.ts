import { computed } from '@angular/core';
import type { SavedDraft } from '../../core/storage/draft-store';

/**
 * Password options for a rehired user. "chk" stands for a checkbox, "Txt" for the text in a field.
 */
export interface RehirePasswordChoice {
  chkResetPassword: boolean;
  chkResetPasswordNextLogon: boolean;
  chkRandomPassword: boolean;
  chkNewPassword: boolean;
  /** Empty unless `chkNewPassword` is set. */
  newPasswordTxt: string;
}

/**
 * Creates the draft of the password options for a rehired user. The options are restored after a
 * reload, but the password isn't, because it is stored only in memory.
 */
export function rehirePasswordDraft(draft: SavedDraft) {
  type Options = Omit<RehirePasswordChoice, 'newPasswordTxt'>;
  const options = draft.field<Options | undefined>('password', () => undefined);
  const password = draft.field('newPassword', () => '', { memoryOnly: true });
  /** Undefined until the user has completed the page or changed an option. */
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
    isPasswordLost: () => !!value()?.chkNewPassword && !value()?.newPasswordTxt,
  };
}
