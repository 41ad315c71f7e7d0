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

/** The name is known only of somebody who was picked from the list for an entry without a proof. */
export type Target = Pick<TargetUser, 'domain' | 'userId' | 'userGuid'> &
  Partial<Pick<TargetUser, 'email' | 'displayName'>> & {
    /** The session in which the agent may act for them. Empty where the server asks for none. */
    provenIn?: string;
    pickedAt?: number;
  };

const selectorOf = ({ url }: ActivatedRouteSnapshot) => `/hd/${url[0].path}/user-selector`;

export const targetUser = storedRecord<Target>(RecordKeys.TARGET_USER, {
  backTo: selectorOf,
  pickedAt: (target) => target.pickedAt,
});

/**
 * What an agent chooses for somebody is kept under this, until it was done or the person is picked anew for the same
 * entry. Looking them up elsewhere must not cost a password that may be in force already.
 */
export const helpDeskDraftKey = (subModule: string, { domain, userId }: PersonId) =>
  `help desk ${subModule} ${personKey(domain, userId)}`;

/** For the pages that act in somebody's session: whoever was picked since has to prove who they are first. */
export function verifiedTarget(route: ActivatedRouteSnapshot) {
  const isProven = targetUser.read(route)?.provenIn === inject(TargetService).storedSession;
  return isProven || inject(Router).parseUrl(selectorOf(route));
}

/** Keeps the person being helped together with their session, for the pages that follow. */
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

  /** The selected caller. Undefined if the page on screen was opened for an earlier one, and Back has led to it. */
  ofPage() {
    const target = this.stored();
    const isEarlier = target?.pickedAt && wasOpenedBefore(target.pickedAt, this.router);
    return isEarlier ? undefined : target;
  }

  get storedSession() {
    return this.storage.localGet(RecordKeys.HD_MFA_SESSION_ID, false) ?? '';
  }

  /** Also forgets the accounts and the session of the person before. */
  choose(subModule: string, target: Target) {
    this.drafts.startNewDraft(helpDeskDraftKey(subModule, target));
    const isSame = this.isChosen(target);
    // Their pages of before are still theirs.
    const { provenIn, pickedAt = Date.now() } = (isSame && this.stored()) || {};
    this.storage.localSet(RecordKeys.TARGET_USER, { ...target, provenIn, pickedAt });
    if (isSame) return;
    this.accounts.forget();
    this.keepSession(target, undefined);
  }

  private isChosen({ domain, userId }: PersonId) {
    const chosen = this.stored();
    return personKey(chosen?.domain, chosen?.userId) === personKey(domain, userId);
  }

  /** A session that comes too late, for somebody whom the agent no longer helps, is dropped. */
  keepSession(person: PersonId, token: string | null | undefined) {
    if (!this.isChosen(person)) return;
    this.hd.hdSessionId = token ?? '';
    if (token) this.storage.localSet(RecordKeys.HD_MFA_SESSION_ID, token);
    else this.storage.localRemove(RecordKeys.HD_MFA_SESSION_ID);
  }

  /** What was done for them is done: no step back offers it again. */
  forget(subModule: string, person: PersonId) {
    this.drafts.delete(helpDeskDraftKey(subModule, person));
    if (!this.isChosen(person)) return;
    this.keepSession(person, undefined);
    this.accounts.forget();
    this.storage.localRemove(RecordKeys.TARGET_USER);
  }

  resumeSession() {
    this.hd.hdSessionId = this.storedSession;
  }

  /** Lets the agent act for somebody who has proved who they are. False when the agent helps somebody else by now. */
  markAsVerified(person: PersonId) {
    if (!this.isChosen(person)) return false;
    const provenIn = this.storedSession;
    this.storage.localSet(RecordKeys.TARGET_USER, { ...this.stored(), provenIn });
    return true;
  }
}
