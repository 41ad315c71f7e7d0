import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { HdService, type TargetUser } from '../../core/api/users/hd.service';
import { logoutSignal } from '../../core/events/logout-signal';
import { createPageCheck } from '../../core/events/page-check';
import type { AlertOptions } from '../../core/feedback/alert-options';
import { UtilityService } from '../../core/feedback/utility.service';
import { plainText } from '../../core/formats/plain-text';
import { HelpDeskExpiry } from '../../core/http/help-desk-session';
import { parseOutcome } from '../../core/http/outcome';
import type { PersonId } from '../../core/people/user.service';
import { accountOf } from '../people/person-name';
import { UserSummaryService } from '../people/card/user-summary.service';
import { TargetAccounts } from './target-accounts.service';
import { TargetService } from './target.service';

type Person = Pick<TargetUser, 'domain' | 'userId' | 'userGuid'>;

/**
 * Texts of a success message. `done` must end with a space or a line break, because `question` is
 * appended to it.
 */
export interface Success extends Pick<AlertOptions, 'header' | 'secret'> {
  done: string;
  question: string;
}

/**
 * The caller that an action changes, and whether the agent is still on the page that started the
 * action.
 */
interface ActionContext {
  target: PersonId;
  isStillOnPage: () => boolean;
}

const selectorOf = (subModule: string) => `/hd/${subModule}/user-selector`;

/**
 * Runs the actions of help-desk agents, such as unlocking the account of a caller. The caller is
 * the user that the agent helps. Their identity must be verified, unless the server requires no
 * verification.
 */
@Service()
export class AssistedActionService {
  private readonly accounts = inject(TargetAccounts);
  private readonly hd = inject(HdService);
  private readonly expiry = inject(HelpDeskExpiry);
  private readonly people = inject(UserSummaryService);
  private readonly router = inject(Router);
  private readonly targets = inject(TargetService);
  private readonly untilLogout = logoutSignal();
  private readonly utility = inject(UtilityService);

  /**
   * Runs the action `subModule`, or opens its page. If the action fails, returns the error message
   * for the current page to show. If the agent has already left that page, shows the message in a
   * dialog and returns an empty string.
   */
  async start(subModule: string, target: Person, skipsVerification = false) {
    const isStillOnPage = createPageCheck(this.router);
    if (!this.targets.markAsVerified(target)) {
      await this.chooseUser(subModule);
      return '';
    }
    const context = { target, isStillOnPage };
    switch (subModule) {
      case 'unlock': {
        const { domain, userId, userGuid } = target;
        const reply = await firstValueFrom(this.hd.unlockAccount(domain, userId, userGuid));
        const outcome = parseOutcome(reply);
        if (outcome.kind === 'refused') {
          const text = this.hideIfSessionExpired(outcome.text);
          if (isStillOnPage() || !text) return text;
          const account = accountOf(target);
          void this.utility.displayErrorAlert(`${account}: ${plainText(text)}`, undefined, true);
          return '';
        }
        void this.showSuccess(
          subModule,
          'Complete.',
          'Saved their bacon.',
          skipsVerification,
          context,
        );
        return '';
      }
      case 'verify':
        void this.showSuccess(
          subModule,
          'Congratulations.',
          'You are awesome!',
          skipsVerification,
          context,
        );
        return '';
      default:
        if (subModule === 'change') await this.loadAccounts(target);
        if (isStillOnPage())
          await this.router.navigateByUrl(`/hd/${subModule}`, { replaceUrl: !skipsVerification });
        return '';
    }
  }

  /**
   * Returns `text`, the error message of a failed call. Returns an empty string if the agent
   * already sees the message that the session has expired.
   */
  hideIfSessionExpired(text: string) {
    return this.expiry.isOnScreen ? '' : text;
  }

  /**
   * Shows that the action is done, and asks whether the agent wants to help another caller. If the
   * agent has left the page, doesn't ask.
   */
  async offerNextCaller(
    subModule: string,
    { done, question, ...shown }: Success,
    { target, isStillOnPage }: ActionContext,
  ) {
    if (!isStillOnPage()) {
      this.targets.forget(subModule, target);
      const account = accountOf(target);
      const text = done.includes(account) ? done : `${account}: ${done}`;
      await this.utility.ask({ type: 'success', ...shown, message: text.trim() });
      return;
    }
    const buttons = [{ text: 'No' }, { text: 'Yes' }];
    const message = done + question;
    const pressed = await this.utility.ask({ type: 'success', ...shown, message, buttons });
    this.targets.forget(subModule, target);
    if (!pressed && !isStillOnPage()) return;
    // Always open another page, even if the agent closed the dialog with the browser's Back button.
    // If this page stayed open, the agent could repeat the action by accident, or still see the
    // previous caller's passwords.
    const next = pressed === 'No' ? '/mainmenu' : selectorOf(subModule);
    await this.router.navigateByUrl(next, { replaceUrl: true });
  }

  chooseUser(subModule: string) {
    return this.router.navigateByUrl(selectorOf(subModule));
  }

  backToMainMenu() {
    return this.router.navigateByUrl('/mainmenu');
  }

  /**
   * Loads and stores the caller's accounts. Without them, the page to change the password doesn't
   * open. The verification page usually loads them, but callers who need no verification skip that
   * page. If loading fails, an empty list is stored, so that the agent can still change the
   * password.
   */
  private async loadAccounts(target: Person) {
    const signal = this.untilLogout();
    const asked = firstValueFrom(this.people.getConnectors(target, true));
    const reply = await asked.catch(() => undefined);
    signal.throwIfAborted();
    this.accounts.set(target, reply?.response.systemConnectors ?? []);
  }

  private async showSuccess(
    subModule: string,
    header: string,
    text: string,
    skipsVerification: boolean,
    context: ActionContext,
  ) {
    if (!skipsVerification) {
      const another = subModule === 'unlock' ? 'manage' : 'verify';
      const question = `Do you want to ${another} other user?`;
      return this.offerNextCaller(subModule, { header, done: `${text} `, question }, context);
    }
    const prefix = context.isStillOnPage() ? '' : `${accountOf(context.target)}: `;
    const message = `${prefix}${text} This user is not enrolled, but the Vond settings bypasses authentication.`;
    const buttons = [{ text: 'Ok' }];
    const pressed = await this.utility.ask({ type: 'success', header, message, buttons });
    if (pressed && context.isStillOnPage()) await this.backToMainMenu();
  }
}
