import { inject, Service } from '@angular/core';
import { Router, type ActivatedRouteSnapshot } from '@angular/router';
import { HdService, type TargetUser } from '../../core/api/users/hd.service';
import { wasOpenedBefore } from '../../core/events/history-steps';
import type { PersonId } from '../../core/people/user.service';
import { personKey } from '../../core/session/access-token';
import { DraftStore } from '../../core/storage/draft-store';
import { storedRecord } from '../../core/storage/stored-record';
import { StorageService } from '../../core/storage/storage.service';
import { RecordKeys } from '../../core/constants/storage-keys';
import { TargetAccounts } from './target-accounts.service';

/**
 * The caller that the help-desk agent is helping. `displayName` is only set for actions that need
 * no identity verification.
 */
export type Target = Pick<TargetUser, 'domain' | 'userId' | 'userGuid'> &
  Partial<Pick<TargetUser, 'email' | 'displayName'>> & {
    /**
     * ID of the session in which the agent may act for the caller. Undefined until the caller is
     * verified. Empty if the server requires no session.
     */
    provenIn?: string;
    pickedAt?: number;
  };

const selectorOf = ({ url }: ActivatedRouteSnapshot) => `/hd/${url[0].path}/user-selector`;

export const targetUser = storedRecord<Target>(RecordKeys.TARGET_USER, {
  backTo: selectorOf,
  pickedAt: (target) => target.pickedAt,
});

/**
 * Returns the key under which an agent's input for a caller is stored. The input is deleted when
 * the action is done, or when the agent selects the caller again for the same action.
 *
 * If the agent selects the caller for another action, the input is kept. After a password change
 * without a response, it's the only copy of a password that may already be active.
 */
export const helpDeskDraftKey = (subModule: string, { domain, userId }: PersonId) =>
  `help desk ${subModule} ${personKey(domain, userId)}`;

/**
 * Route guard for pages that need a verified caller. If the selected caller isn't verified in the
 * current session, opens the page to select a caller instead.
 */
export function verifiedTarget(route: ActivatedRouteSnapshot) {
  const isVerified = targetUser.read(route)?.provenIn === inject(TargetService).storedSession;
  return isVerified || inject(Router).parseUrl(selectorOf(route));
}

/**
 * Stores the caller that the agent has selected, and the caller's session, for the pages that
 * follow.
 */
@Service()
export class TargetService {
  private readonly accounts = inject(TargetAccounts);
  private readonly drafts = inject(DraftStore);
  private readonly hd = inject(HdService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);

  stored() {
    return this.storage.localGet<Target>(RecordKeys.TARGET_USER);
  }

  /**
   * Returns the selected caller. Returns undefined if the agent has opened the page by its address,
   * or has used the Back button to return to a page that was opened for a previous caller.
   */
  ofPage() {
    const target = this.stored();
    const isEarlier = target?.pickedAt && wasOpenedBefore(target.pickedAt, this.router);
    return isEarlier ? undefined : target;
  }

  get storedSession() {
    return this.storage.localGet(RecordKeys.HD_MFA_SESSION_ID, false) ?? '';
  }

  /**
   * Selects a caller. If the agent was helping another caller, deletes that caller's accounts and
   * session.
   */
  choose(subModule: string, target: Target) {
    this.drafts.startNewDraft(helpDeskDraftKey(subModule, target));
    const isSame = this.isChosen(target);
    // If the agent selects the same caller again, keep the time of the first selection. With a new
    // time, pages that are already open would seem to belong to a previous caller.
    const { provenIn, pickedAt = Date.now() } = (isSame && this.stored()) || {};
    this.storage.localSet(RecordKeys.TARGET_USER, { ...target, provenIn, pickedAt });
    if (isSame) return;
    this.accounts.forget();
    this.storeSession(target, undefined);
  }

  private isChosen({ domain, userId }: PersonId) {
    const chosen = this.stored();
    return personKey(chosen?.domain, chosen?.userId) === personKey(domain, userId);
  }

  /**
   * Stores or deletes the caller's session. Does nothing if the agent has selected another caller
   * in the meantime.
   */
  storeSession(person: PersonId, token: string | null | undefined) {
    if (!this.isChosen(person)) return;
    this.hd.hdSessionId = token ?? '';
    if (token) this.storage.localSet(RecordKeys.HD_MFA_SESSION_ID, token);
    else this.storage.localRemove(RecordKeys.HD_MFA_SESSION_ID);
  }

  /**
   * Deletes the caller's data after the action is done, so that the Back button doesn't offer the
   * action again.
   */
  forget(subModule: string, person: PersonId) {
    this.drafts.delete(helpDeskDraftKey(subModule, person));
    if (!this.isChosen(person)) return;
    this.storeSession(person, undefined);
    this.accounts.forget();
    this.storage.localRemove(RecordKeys.TARGET_USER);
  }

  resumeSession() {
    this.hd.hdSessionId = this.storedSession;
  }

  /**
   * Allows the agent to act for a caller who is verified or needs no verification. Returns false if
   * the agent has selected another caller in the meantime.
   */
  markAsVerified(person: PersonId) {
    if (!this.isChosen(person)) return false;
    const provenIn = this.storedSession;
    this.storage.localSet(RecordKeys.TARGET_USER, { ...this.stored(), provenIn });
    return true;
  }
}
