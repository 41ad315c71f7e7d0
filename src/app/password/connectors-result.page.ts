import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeCircleOutline } from 'ionicons/icons';
import type { SystemAccount, SystemResult } from '../core/api/pm/password-records';
import { UtilityService } from '../core/feedback/utility.service';
import { shortenList } from '../core/formats/shorten-list';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { AppMessages } from '../core/constants/app-messages';
import { ReturnCode } from '../core/constants/return-codes';
import { PmHeaderComponent } from '../shared/headers/pm-header.component';
import { PasswordStepsComponent } from '../shared/passwords/password-steps.component';
import { PageActionsComponent } from '../shared/forms/page-actions.component';
import { OwnAccountsService } from './own-accounts.service';
import { SystemPictureComponent } from '../shared/passwords/system-picture.component';

/** Codes of systems that couldn't check the password. Users can try the same password again. */
const uncheckedCodes: readonly number[] = [
  ReturnCode.INTERNAL_ERROR,
  ReturnCode.CONNECTION_REFUSED,
  ReturnCode.SERVER_TIMED_OUT,
  ReturnCode.REMOTE_SERVER_UNAVAILABLE,
  ReturnCode.DC_NOT_RESPONDING,
];

/**
 * Shows whether each system accepted the new password. Users leave the page with "Continue". The
 * Back button in the header does nothing here.
 */
@Component({
  selector: 'app-connectors-result',
  imports: [
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    PageActionsComponent,
    PmHeaderComponent,
    PasswordStepsComponent,
    SystemPictureComponent,
  ],
  templateUrl: './connectors-result.page.html',
  styleUrl: './systems-table.scss',
})
export class ConnectorsResultPage {
  private readonly auth = inject(AuthService);
  private readonly accounts = inject(OwnAccountsService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  private readonly subModule = inject(ActivatedRoute).snapshot.paramMap.get('sub-module') ?? '';
  protected readonly menuEntry = computed(() => menuEntryOf(this.auth, 'pm', this.subModule));
  protected readonly userId = signal<string | undefined>(undefined);

  private readonly results = signal<SystemResult[] | undefined>(undefined);
  private readonly connectors = signal<SystemAccount[]>([]);
  protected readonly rows = computed(() =>
    (this.results() ?? []).flatMap((result) => {
      const system = this.connectors().find((row) => row.connectorId === result.connectorId);
      return system ? { ...result, system, isDone: result.resultCode === ReturnCode.SUCCESS } : [];
    }),
  );
  /** Whether the server accepted the password but hasn't sent it to the systems yet. */
  protected readonly isQueued = computed(() => this.results()?.length === 0);
  /**
   * Results of the systems that didn't accept the password. Omits systems where the user has no
   * account, because these always refuse it.
   */
  private readonly refused = computed(() =>
    this.rows().filter(
      ({ isDone, system }) => !isDone && (!!system.systemUserUserId || this.isSignInSystem(system)),
    ),
  );
  private readonly isRefusedEverywhere = computed(() => {
    const codes = this.results()?.map(({ resultCode }) => resultCode) ?? [];
    return codes.length > 0 && !codes.includes(ReturnCode.SUCCESS);
  });

  /**
   * What the user has to do next, if every system refused the password. Also set after "Forgot
   * password" if the system with which the user signs in refused the password, because the user
   * still can't sign in. Otherwise empty.
   */
  protected readonly advice = computed(() => {
    const systems = this.refused().map(({ system }) => system);
    const isLockedOut = this.subModule === 'forgot' && systems.some(this.isSignInSystem);
    if (!this.isRefusedEverywhere() && !isLockedOut) return '';
    if (this.accounts.isPasswordUnconfirmed()) return AppMessages.NO_ANSWER_TO_PASSWORD;
    // If the user has no account on the selected systems, `systems` is empty.
    const isUnchecked =
      systems.length > 0 &&
      this.refused().every(({ resultCode }) => uncheckedCodes.includes(resultCode));
    const advice = isUnchecked ? 'Try again' : 'Choose a different password';
    if (this.isRefusedEverywhere()) return `${advice}.`;
    return `${advice} for ${shortenList(systems.map(({ connectorName }) => connectorName))}.`;
  });

  /**
   * Summary of the results for screen readers. The page heading, which they announce first, doesn't
   * mention the results.
   */
  protected readonly screenReaderText = signal('');

  constructor() {
    addIcons({ checkmarkCircle, closeCircleOutline });
  }

  ionViewWillEnter() {
    this.userId.set(this.auth.getDecodedUserData()?.UserId);
    this.results.set(this.accounts.results());
    this.connectors.set(this.accounts.selectedSystems(this.subModule));
    // If no results are stored, there is nothing to show. This happens if the user returns to this
    // page with the browser's Back button much later.
    if (!this.results()) void this.accounts.backToMainMenu();
  }

  ionViewDidEnter() {
    if (!this.results()) return;
    const done = this.rows().filter(({ isDone }) => isDone).length;
    this.screenReaderText.set(
      this.isQueued()
        ? 'Your new password was accepted.'
        : `Changed on ${done} of ${this.rows().length} systems`,
    );
  }

  protected onContinue() {
    void (this.advice() ? this.startAgain() : this.signOut());
  }

  /** Lets the user enter a password again. */
  private async startAgain() {
    const accepted = this.rows().flatMap(({ isDone, system }) => (isDone ? system : []));
    this.accounts.storeSelection(
      this.subModule,
      this.connectors().filter((system) => !accepted.includes(system)),
    );
    const reasons = new Set(this.refused().flatMap(({ resultMessage }) => resultMessage ?? []));
    // Replace this page in the history, so that the back button of the next page leads to the
    // systems.
    await this.router.navigateByUrl(`/pm/${this.subModule}`, {
      replaceUrl: true,
      info: [...reasons, this.advice()].join('<br>'),
    });
  }

  private readonly isSignInSystem = (system: SystemAccount) => this.accounts.isSignInSystem(system);

  private async signOut() {
    const isChange = this.subModule === 'change';
    const refusingSystems = this.refused().map(({ system }) => system);
    const unchanged = [...refusingSystems, ...this.accounts.unselectedSignInSystem(this.subModule)];
    const names = shortenList(unchanged.map(({ connectorName }) => connectorName));
    const login = `Now login with your ${unchanged.some(this.isSignInSystem) ? 'old' : 'new'} credentials.`;
    const oldPasswordText = names && `Your password for ${names} stays the same. `;
    const pressed = await this.utility.ask(
      refusingSystems.length
        ? { type: 'warning', header: 'Partly done.', message: oldPasswordText + login }
        : {
            type: 'success',
            header: isChange ? 'Did it.' : 'Easy.',
            message: `${isChange ? 'Great job!' : 'You got this.'} ${oldPasswordText}${login}`,
          },
    );
    if (!pressed) return;
    // Only sign out if this user is signed in. Otherwise, signing out could end the session of
    // another user in another tab.
    if (this.auth.loggedIn()) void this.auth.doLogoutUser(false);
    await this.router.navigateByUrl('/login');
  }
}
