import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { PmService } from '../../core/api/pm/pm.service';
import { createPageCheck } from '../../core/events/page-check';
import { UtilityService } from '../../core/feedback/utility.service';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import type { MenuId } from '../../core/constants/menu-ids';
import type { MenuEntry } from '../../core/constants/menu-items';
import { MfaConstants } from '../../core/constants/mfa-constants';
import { ModuleCatalog } from '../../core/constants/modules';
import { StorageKeys } from '../../core/constants/storage-keys';

/** In ms. If the user does nothing for longer than this, they must verify their identity again. */
const MAX_PAUSE = 5 * 60_000;

const EXPIRED_ALERT = {
  header: 'Please re-authenticate',
  message: 'The user MFA session has expired, please re-authenticate.',
};

/** What the user's identity verification is valid for. */
interface Verification {
  user: string;
  entry: MenuId;
  /**
   * Time in ms of the last click or key press on a page of the menu entry. Undefined until such a
   * page has opened, because the user may have to wait for a code before that.
   */
  lastInput?: number;
}

interface ProtectedPage {
  entry: MenuEntry;
  alert: typeof EXPIRED_ALERT;
  isStillOnPage: () => boolean;
}

/**
 * Manages the identity verification that the password pages need. A verification is valid for one
 * user and one menu entry. It ends when the user has completed their task, or after a long pause.
 */
@Service()
export class PasswordVerificationService {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** The last page that needed a verification. */
  private page?: ProtectedPage;
  private question?: Promise<void>;

  constructor() {
    // Listen in the capture phase, so that the page doesn't handle input after the verification has
    // ended. The input may come from another person who now uses the computer.
    for (const type of ['click', 'keydown'])
      document.addEventListener(type, (event) => this.checkInput(event), { capture: true });
  }

  private checkInput(event: Event) {
    // Menus and dialogs are outside the outlet, and can always be used.
    const isInPage = (event.target as Element).closest('ion-router-outlet');
    if (!isInPage || !this.page?.isStillOnPage() || this.isVerifiedFor(this.page)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  /**
   * Protects the current page until the user leaves it. Each page that may need a verification calls
   * this when it opens. If the user has to verify their identity first, asks them to do so, and
   * returns false.
   */
  protect(entry: MenuEntry, alert = EXPIRED_ALERT) {
    // Use only the stored token, because the main menu deletes it there.
    this.pm.authSessionToken = '';
    this.page = { entry, alert, isStillOnPage: createPageCheck(this.router) };
    return this.isVerifiedFor(this.page);
  }

  private isVerifiedFor({ entry, alert, isStillOnPage }: ProtectedPage) {
    const selector = ModuleCatalog.getFirstPage(entry);
    this.resume(entry);
    if (this.pm.authSessionToken) this.store(entry, Date.now());
    else if (selector.endsWith('/mfa-selector')) {
      void this.askAgain(selector, isStillOnPage, alert);
      return false;
    }
    return true;
  }

  /**
   * Restores the verification after a page reload. Deletes it if it has expired, or if it belongs to
   * another user or menu entry.
   */
  resume({ id }: MenuEntry) {
    const {
      user,
      entry,
      lastInput = Date.now(),
    } = this.storage.localGet<Verification>(StorageKeys.PM_VERIFICATION) ?? {};
    const isValid =
      user === this.auth.domainUserId && entry === id && Date.now() - lastInput <= MAX_PAUSE;
    if (!isValid) this.forget();
    this.pm.authSessionToken ||= this.storage.localGet(StorageKeys.PM_MFA_SESSION_ID, false) ?? '';
  }

  /** Stores the verification for the pages of this menu entry. */
  store({ id }: MenuEntry, lastInput?: number) {
    const verification: Verification = { user: this.auth.domainUserId, entry: id, lastInput };
    this.storage.localSet(StorageKeys.PM_VERIFICATION, verification);
    this.storage.localSet(StorageKeys.PM_MFA_SESSION_ID, this.pm.authSessionToken);
  }

  /**
   * Deletes the verification and its list of MFA methods. Otherwise, the page for selecting an MFA
   * method would still offer the methods of an expired verification.
   */
  forget() {
    this.pm.authenticationPickList = null;
    this.pm.authSessionToken = '';
    this.storage.localRemove(StorageKeys.PM_MFA_SESSION_ID);
    this.storage.localRemove(StorageKeys.PM_VERIFICATION);
  }

  /**
   * Shows that the verification has expired, and opens the page where the user can verify their
   * identity again. If the user has left the page, only shows the message.
   */
  askAgain(selector: string, isStillOnPage = () => true, alert = EXPIRED_ALERT) {
    this.forget();
    // If the sign-in has expired, too, the sign-in page opens with its own message.
    const options = { type: 'error', closesWithPage: true, ...alert } as const;
    this.question ??= this.utility.ask(options).then(async (pressed) => {
      this.question = undefined;
      if (pressed && isStillOnPage()) await this.router.navigateByUrl(selector);
    });
    return this.question;
  }
}

/** Returns whether a call failed because the identity verification has expired. */
export function isVerificationExpired(error: unknown) {
  return (
    error instanceof HttpErrorResponse &&
    error.status === 403 &&
    (JSON.stringify(error.error) ?? '').includes(MfaConstants.CREDENTIAL_NOT_HAVE_PERM)
  );
}
