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

/** `done` ends with the blank or the line break before the question. */
export interface Success extends Pick<AlertOptions, 'header' | 'secret'> {
  done: string;
  question: string;
}

/** For whom it was done, and whether the agent still sees the page of it. */
interface Scene {
  target: PersonId;
  isStillOnPage: () => boolean;
}

const selectorOf = (subModule: string) => `/hd/${subModule}/user-selector`;

/** What a help-desk agent came for, once the person being helped has proved who they are or needn't. */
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
   * Gives the words for a failure, for the page to show; empty when there is nothing to add. An agent who has left
   * the page by then gets them in a dialog.
   */
  async start(subModule: string, target: Person, skipsVerification = false) {
    const isStillOnPage = createPageCheck(this.router);
    if (!this.targets.markAsVerified(target)) {
      await this.chooseUser(subModule);
      return '';
    }
    const scene = { target, isStillOnPage };
    switch (subModule) {
      case 'unlock': {
        const { domain, userId, userGuid } = target;
        const reply = await firstValueFrom(this.hd.unlockAccount(domain, userId, userGuid));
        const outcome = parseOutcome(reply);
        if (outcome.kind === 'refused') {
          const text = this.unlessExpired(outcome.text);
          if (isStillOnPage() || !text) return text;
          const whom = accountOf(target);
          void this.utility.displayErrorAlert(`${whom}: ${plainText(text)}`, undefined, true);
          return '';
        }
        void this.praise(subModule, 'Complete.', 'Saved their bacon.', skipsVerification, scene);
        return '';
      }
      case 'verify':
        void this.praise(
          subModule,
          'Congratulations.',
          'You are awesome!',
          skipsVerification,
          scene,
        );
        return '';
      default:
        if (subModule === 'change') await this.loadAccounts(target);
        if (isStillOnPage())
          await this.router.navigateByUrl(`/hd/${subModule}`, { replaceUrl: !skipsVerification });
        return '';
    }
  }

  /** The words for a call that came to nothing, unless the agent is being told that the session has ended. */
  unlessExpired(text: string) {
    return this.expiry.isOnScreen ? '' : text;
  }

  /** Ends an action with the question whether somebody else is next. Whoever has left is only told that it is done. */
  async offerAnother(
    subModule: string,
    { done, question, ...shown }: Success,
    { target, isStillOnPage }: Scene,
  ) {
    if (!isStillOnPage()) {
      this.targets.forget(subModule, target);
      const whom = accountOf(target);
      const text = done.includes(whom) ? done : `${whom}: ${done}`;
      await this.utility.ask({ type: 'success', ...shown, message: text.trim() });
      return;
    }
    const buttons = [{ text: 'No' }, { text: 'Yes' }];
    const message = done + question;
    const pressed = await this.utility.ask({ type: 'success', ...shown, message, buttons });
    this.targets.forget(subModule, target);
    if (!pressed && !isStillOnPage()) return;
    // Staying on the finished page, or stepping back into it, would unlock once more, or show the last caller's
    // passwords. So the browser's Back, which closes the question too, leads on as well.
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
   * The change page doesn't open without the accounts. As a rule the person's card has loaded them, but there was
   * none on the way for somebody who needs no proof. If that fails, the password can be changed all the same: the card
   * on that page tells the failure.
   */
  private async loadAccounts(target: Person) {
    const signal = this.untilLogout();
    const asked = firstValueFrom(this.people.getConnectors(target, true));
    const reply = await asked.catch(() => undefined);
    signal.throwIfAborted();
    this.accounts.set(target, reply?.response.systemConnectors ?? []);
  }

  private async praise(
    subModule: string,
    header: string,
    text: string,
    needsNoProof: boolean,
    scene: Scene,
  ) {
    if (!needsNoProof) {
      const another = subModule === 'unlock' ? 'manage' : 'verify';
      const question = `Do you want to ${another} other user?`;
      return this.offerAnother(subModule, { header, done: `${text} `, question }, scene);
    }
    const whom = scene.isStillOnPage() ? '' : `${accountOf(scene.target)}: `;
    const message = `${whom}${text} This user is not enrolled, but the Vond settings bypasses authentication.`;
    const buttons = [{ text: 'Ok' }];
    const pressed = await this.utility.ask({ type: 'success', header, message, buttons });
    if (pressed && scene.isStillOnPage()) await this.backToMainMenu();
  }
}
