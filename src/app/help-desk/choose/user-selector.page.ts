import { Component, ElementRef, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { map, tap } from 'rxjs';
import { HdService } from '../../core/api/users/hd.service';
import type { UserRow } from '../../core/api/users/user-record';
import { CacheBucket, CacheService } from '../../core/cache/cache.service';
import { onBackButton, onPageLeave } from '../../core/events/on-screen';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { HelpDeskExpiry } from '../../core/http/help-desk-session';
import { requireSuccessfulResponse, requireResponse } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { MenuId } from '../../core/constants/menu-ids';
import { ReturnCode } from '../../core/constants/return-codes';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { PickListComponent } from '../../shared/forms/pick-list.component';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { AssistedActionService } from '../../shared/help-desk/assisted-action.service';
import {
  TargetSelectorComponent,
  type TargetSearch,
} from '../../shared/people/choose/target-selector.component';
import { TargetService, type Target } from '../../shared/help-desk/target.service';
import { sessionStart } from './session-start';

/**
 * Menu entries that only display data or send an invitation. All other entries need a session token
 * for the selected user, even if that user doesn't have to verify their identity.
 */
const entriesWithoutSession: unknown[] = [
  MenuId.HELPDESK_ACCOUNT_INFO,
  MenuId.HELPDESK_INVITE_USER,
  MenuId.HELPDESK_VIEW_AUDIT_LOGS,
  MenuId.HELPDESK_VIEW_MAPPED_IDS,
];

const NO_DOMAIN = 'Continue once the domains have loaded.';

/**
 * Lets the help-desk agent select the user who is calling. Every help-desk menu entry starts with
 * this page.
 */
@Component({
  selector: 'app-user-selector',
  imports: [
    IonContent,
    IonFooter,
    IonInput,
    PageActionsComponent,
    PickListComponent,
    PmHeaderComponent,
    TargetSelectorComponent,
  ],
  templateUrl: './user-selector.page.html',
})
export class UserSelectorPage {
  private readonly action = inject(AssistedActionService);
  private readonly cache = inject(CacheService);
  private readonly hd = inject(HdService);
  private readonly expiry = inject(HelpDeskExpiry);
  private readonly router = inject(Router);
  private readonly targets = inject(TargetService);
  private readonly utility = inject(UtilityService);
  private readonly subModule = inject(ActivatedRoute).snapshot.paramMap.get('sub-module') ?? '';
  private readonly selector = viewChild.required(TargetSelectorComponent);
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');

  protected readonly menuEntry = menuEntryOf(inject(AuthService), 'hd', this.subModule);
  private readonly needsNoSession = entriesWithoutSession.includes(this.menuEntry?.id);
  protected readonly sending = pageAction();
  /**
   * Whether the request that performs the selected action, such as unlocking the account, has been
   * sent. It isn't canceled when the agent leaves the page, because the agent must learn its
   * outcome.
   */
  private isStartingAction = false;
  /** Whether the agent has to enter a user ID, because they aren't allowed to search for users. */
  protected readonly needsLookup = signal(false);
  protected readonly userId = signal('');
  protected readonly error = signal('');

  constructor() {
    onBackButton(() => void this.action.backToMainMenu());
    onPageLeave(() => {
      if (!this.isStartingAction) this.sending.cancel();
      this.userId.set('');
      this.error.set('');
    });
  }

  ionViewWillEnter() {
    if (!this.needsLookup()) void this.selector().focus();
  }

  protected readonly getUsers: TargetSearch = ({ connectorId, text }, pageNumber) =>
    this.hd.searchUsers(connectorId, text, false, pageNumber).pipe(
      map(requireResponse),
      tap(({ responseCode }) => this.needsLookup.set(responseCode === ReturnCode.ACCESS_DENIED)),
      map(requireSuccessfulResponse),
      this.expiry.delayFailure,
    );

  protected continue({ domain, userId, objectGUID = '', email, displayName }: UserRow) {
    if (this.sending.isBusy()) return;
    this.error.set('');
    this.selector().showText(userId);
    const name = this.needsNoSession ? { displayName } : {};
    void this.redirectToNextPage({ domain, userId, userGuid: objectGUID, email, ...name });
  }

  /** Selects the user with the typed user ID, for agents who aren't allowed to search for users. */
  protected async getUserSpecificOperation() {
    const selector = this.selector();
    const system = selector.systems().find(({ value }) => value === selector.connectorId());
    if (!system) return this.error.set(NO_DOMAIN);
    const [domain, userId] = [system.text, this.userId().trim()];
    this.error.set('');
    selector.close();

    const user = await this.sending.run(
      () => this.hd.userLookup(domain, userId),
      (error) => this.expiry.isOnScreen || showError(this.utility, error),
    );
    if (!user) return;
    const { userGuid = '', email } = user;
    this.cache.cleanBucket(CacheBucket.USER_SUMMARY);
    await this.redirectToNextPage({ domain, userId, userGuid, email });
  }

  /**
   * Opens the next page for the selected caller. Starts an MFA session first if the action needs
   * one.
   */
  private redirectToNextPage(target: Target) {
    if (!this.needsNoSession) return this.checkInitMFA(target);
    this.targets.choose(this.subModule, target);
    return this.router.navigateByUrl(`/hd/${this.subModule}`);
  }

  /**
   * Starts the caller's MFA session. Opens the page where their identity is verified, or starts the
   * action if no verification is required.
   */
  private async checkInitMFA(target: Target) {
    const { domain, userId, userGuid } = target;
    const start = await this.sending.run(() =>
      this.hd.getHDAuthSession(domain, userId, userGuid, true).pipe(map(sessionStart)),
    );
    if (!start) return;
    if (start.next !== 'refused') this.targets.choose(this.subModule, target);
    if ('text' in start) return this.showError(start.text);

    this.targets.storeSession(target, start.token);
    if (start.next !== 'action') {
      await this.sending.navigateIfStillOnPage(`/hd/${this.subModule}/${start.next}`);
      return;
    }
    this.isStartingAction = true;
    const refusal = await this.sending
      .run(() => this.action.start(this.subModule, target, true))
      .finally(() => (this.isStartingAction = false));
    if (refusal) this.showError(refusal);
  }

  private showError(text: string) {
    this.error.set(this.action.hideIfSessionExpired(text));
    this.selector().close();
  }
}
