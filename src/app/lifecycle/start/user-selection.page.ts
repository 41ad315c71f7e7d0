/*
 * Finds a person, works out what the signed-in user may do to them, and opens the matching next
 * page. A pick starts choose(), which waits for loadRights() to combine the permitted operations,
 * the workflow administrator flag and, for a transfer, a check of the person's role privileges.
 * Only then does it clear old choices, store the target in local storage and navigate. If loading
 * fails, the stored values stay as they were.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, firstValueFrom, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { UserActionRequest } from '../../core/api/users/account-actions';
import { LcmService } from '../../core/api/users/lcm.service';
import { createPressCheck, onBackButton } from '../../core/events/on-screen';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { isSessionOver, Refusal } from '../../core/http/outcome';
import type { PersonId } from '../../core/people/user.service';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { MfaConstants } from '../../core/constants/mfa-constants';
import { StorageKeys } from '../../core/constants/storage-keys';
import { LcHeaderComponent } from '../../shared/headers/lc-header.component';
import {
  TargetSelectorComponent,
  type TargetPick,
  type TargetSearch,
} from '../../shared/people/choose/target-selector.component';
import { ExpirationSegmentComponent } from '../expiration/expiration-segment.component';
import { lifecycleUrl, directActionUrl, entryOfRoute, requestActionUrl } from '../flow-addresses';
import { TransferUserService } from '../transfer/transfer-user.service';
import { lifecycleRights } from './rights';

/**
 * Sub-modules without an entry here keep the title of their menu entry.
 */
const titles: Partial<Record<string, string>> = {
  rehire: 'Select user you wish to rehire',
  transfer: 'Select user you wish to Transfer',
};

/**
 * First page of every action, for selecting the user that the action applies to. The next page
 * depends on what the signed-in user is allowed to do.
 */
@Component({
  selector: 'app-user-selection',
  imports: [IonContent, ExpirationSegmentComponent, LcHeaderComponent, TargetSelectorComponent],
  template: `
    @if (subModule === 'account-expiration') {
      <app-expiration-segment chosen="single" />
    }
    <ion-content>
      <app-lc-header [menuEntry]="heading" (click)="selector.close()" />
      <app-target-selector
        #selector
        [label]="subModule === 'move-ou' ? 'Select a user to move ou' : 'User'"
        [search]="search"
        (picked)="choose($event)"
      />
    </ion-content>
  `,
})
export class UserSelectionPage {
  private readonly auth = inject(AuthService);
  private readonly lcm = inject(LcmService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly transfers = inject(TransferUserService);
  private readonly utility = inject(UtilityService);
  private readonly createPickCheck = createPressCheck();
  private readonly selector = viewChild.required(TargetSelectorComponent);

  /**
   * The fields below read this entry while the page is constructed, so it must stay above them,
   * and the route must have an entry.
   */
  private readonly menuEntry = entryOfRoute(inject(ActivatedRoute).snapshot)!;
  protected readonly subModule = this.menuEntry.subModule ?? '';
  /**
   * A copy, because choose() still needs the entry's own title for its permission message.
   */
  protected readonly heading = {
    ...this.menuEntry,
    title: titles[this.subModule] ?? this.menuEntry.title,
  };
  /**
   * The error is shown here and still reaches the subscriber, because tap doesn't swallow it.
   */
  protected readonly search: TargetSearch = ({ connectorId, text }, pageNumber) =>
    this.lcm
      .getAvailableUsers(connectorId, text, pageNumber, 'displayName', false)
      .pipe(tap({ error: (error) => showError(this.utility, error) }));

  constructor() {
    onBackButton('/mainmenu');
  }

  ionViewWillEnter() {
    void this.selector().focus();
  }

  protected async choose({ user, connectorId, text }: TargetPick) {
    // Must run before the first await, so that the check belongs to this pick and not to a later
    // one.
    const isLatestPick = this.createPickCheck();
    // After a failure, void turns the result into undefined, which the next check stops on. An
    // outdated pick fails silently.
    const rights = await firstValueFrom(this.loadRights(user, text)).catch(
      (error: unknown) => void (isLatestPick() && showError(this.utility, error)),
    );
    // Without the second condition, a slow reply for an earlier person could overwrite the target
    // of a later pick.
    if (!rights || !isLatestPick()) return;

    const { domain, userId, objectGUID } = user;
    // Starts from the defaults of the class and overrides them. With only the direct right,
    // isAdmin is true and 'adminaction' counts as passed. With both rights, isAdmin is false and
    // the list is empty, because that page comes next.
    const target: UserActionRequest = {
      ...new UserActionRequest(),
      ...{ domain, userId, userGUID: objectGUID ?? '', connectors: [connectorId] },
      isAdmin: rights.direct && !rights.request,
      chosenFor: this.subModule,
      pickedAt: Date.now(),
      passed: rights.direct && rights.request ? [] : ['adminaction'],
    };
    // The summary page reads both keys, so an OU or role chosen for an earlier person must not
    // remain for this one.
    this.storage.localRemove(StorageKeys.REHIRE_SELECTED_OU);
    this.storage.localRemove(StorageKeys.TRANFER_USER_SELECTED_ROLE);
    this.storage.localSet(StorageKeys.TARGET_LCM_USER, target);

    // The case with both rights has to come first, because the next condition would also match it.
    if (rights.direct && rights.request)
      await this.router.navigateByUrl(lifecycleUrl(this.menuEntry, 'adminaction'));
    else if (rights.direct) await this.router.navigateByUrl(directActionUrl(this.menuEntry));
    else if (rights.request) await this.router.navigateByUrl(requestActionUrl(this.menuEntry));
    else {
      void this.utility.displayErrorAlert(
        `You do not have permissions to ${this.menuEntry.title}. Please contact administrator.`,
      );
      await this.router.navigateByUrl('/mainmenu');
    }
  }

  /**
   * Any error in this chain, including a Refusal, ends up in the catch of choose().
   */
  private loadRights(user: PersonId, searchText: string) {
    const operations = this.lcm.getUserOperationByUserId(user.domain, user.userId).pipe(
      catchError((error: unknown) => {
        // Passed on unchanged, because a Refusal would hide that the session is over.
        if (isSessionOver(error)) throw error;
        // After a 404, the search text "JDoe" gives "Could not find account Information for jdoe".
        // Other errors get the general message.
        throw new Refusal(
          error instanceof HttpErrorResponse && error.status === 404
            ? `Could not find account Information for ${searchText.toLowerCase()}`
            : MfaConstants.SOMETHING_WENT_WRONG,
        );
      }),
    );
    // The two requests run in parallel. The transfer check starts after both have completed, and
    // can only stop the chain, not change the rights.
    return forkJoin([operations, this.isWorkflowAdmin()]).pipe(
      map(([reply, isAdmin]) => lifecycleRights(this.subModule, reply, isAdmin)),
      switchMap((rights) => this.checkTransfer(user).pipe(map(() => rights))),
    );
  }

  /**
   * Returns whether the signed-in user is a workflow administrator. The authorizations for the menu
   * contain this information. After a reload, they may not have loaded yet, so load them here if
   * necessary.
   */
  private isWorkflowAdmin() {
    // An empty list that has already loaded is still used, because an empty array is truthy.
    const loadedEntries = this.auth.menuEntriesLoading ? undefined : this.auth.menuAuthEntries();
    const entries = loadedEntries
      ? of(loadedEntries)
      : this.auth.getAuthMenuEntries().pipe(map((reply) => reply.authorizationEntries));
    return entries.pipe(map((all) => all.some(({ isWorkflowAdmin }) => isWorkflowAdmin)));
  }

  /**
   * Other sub-modules must still emit a value here, because an empty stream would make
   * firstValueFrom reject.
   */
  private checkTransfer({ domain, userId }: PersonId) {
    if (this.subModule !== 'transfer') return of(undefined);
    return this.transfers.getUserHasAssignedPrivilegesRoles(domain, userId).pipe(
      map((reply) => {
        if (reply.hasAssignedPrivileges) return undefined;
        throw new Refusal("Can't Transfer a User Who Has No Existing Role-Assigned Privileges");
      }),
    );
  }
}
