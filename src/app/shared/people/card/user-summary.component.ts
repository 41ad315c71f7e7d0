import { Component, computed, effect, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { map, type Observable } from 'rxjs';
import { HdService } from '../../../core/api/users/hd.service';
import { RiskService } from '../../../core/api/users/risk.service';
import { CacheService } from '../../../core/cache/cache.service';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pageResource } from '../../../core/http/page-resource';
import { UserService, type PersonId } from '../../../core/people/user.service';
import { personKey } from '../../../core/session/access-token';
import { UserSummaryAuthType } from '../../../core/constants/user-summary-auth-type';
import { TargetAccounts } from '../../help-desk/target-accounts.service';
import { AddressComponent } from '../address.component';
import { AvatarComponent } from '../avatar.component';
import { PeopleDialogs } from '../people-dialogs.service';
import { accountOf } from '../person-name';
import { badgeOf } from './system-badge';
import { SystemsComponent } from './systems.component';
import { UserSummaryService, type UserRecord } from './user-summary.service';

export interface UserSummaryOptions {
  /** Short text above the name. */
  title?: string;
  ignoreRisk?: boolean;
  ignoreConnectors?: boolean;
}

/**
 * Shows a user's name, risk score and accounts. Content placed inside it appears below the user's
 * data. Add the class "card" if it's a separate section of a page.
 */
@Component({
  selector: 'app-user-summary',
  imports: [AddressComponent, AvatarComponent, IonIcon, IonSkeletonText, SystemsComponent],
  templateUrl: './user-summary.component.html',
  styleUrl: './user-summary.component.scss',
  host: { class: 'open-row' },
})
export class UserSummaryComponent {
  private readonly people = inject(UserSummaryService);
  private readonly pictures = inject(UserService);
  private readonly risks = inject(RiskService);
  private readonly helpDesk = inject(HdService);
  private readonly targetAccounts = inject(TargetAccounts);
  private readonly cache = inject(CacheService);
  private readonly dialogs = inject(PeopleDialogs);
  private readonly utility = inject(UtilityService);

  readonly actionUser = input<PersonId>();
  readonly authType = input<UserSummaryAuthType>();
  /**
   * User data that the page has already loaded, so that this component doesn't request it again.
   */
  readonly userData = input<UserRecord>();
  readonly showExtended = input(false);
  readonly options = input<UserSummaryOptions>();
  /**
   * Whether tapping the name opens the user's details. Set this to false in rows that open a page
   * themselves.
   */
  readonly propagateUserPage = input(true);

  /**
   * User whose data is loaded. Undefined until `authType` is set, because the server needs it to
   * check the permission.
   */
  private readonly person = computed(
    () => {
      const refresh = this.cache.refreshes();
      const { domain, userId } = this.actionUser() ?? {};
      const authType = this.authType();
      return authType && domain && userId ? { authType, domain, userId, refresh } : undefined;
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  protected readonly userLoad = loadPart(
    () => (this.userData() ? undefined : this.person()),
    (person) => this.people.getUserData(person),
  );
  protected readonly riskLoad = loadPart(
    () => (this.options()?.ignoreRisk ? undefined : this.person()),
    (person) => this.people.getRisk(person.authType, person),
  );
  protected readonly systemsLoad = loadPart(
    () => (this.options()?.ignoreConnectors ? undefined : this.person()),
    (person) => this.people.getConnectors(person),
  );

  protected readonly user = computed(() => this.userData() ?? this.userLoad.value()?.found);
  protected readonly name = computed(() => this.user()?.displayName);
  protected readonly id = computed(() => accountOf(this.actionUser()));
  protected readonly picture = computed(() =>
    this.pictures.pictureOf(this.actionUser()?.domain, this.actionUser()?.userId),
  );
  protected readonly risk = computed(() => {
    const score = this.riskLoad.value()?.found;
    return score === undefined
      ? undefined
      : {
          score,
          color: this.risks.getRiskColor(score),
          hex: this.risks.getRiskColor(score, true),
          title: this.risks.getRiskTitle(score),
        };
  });
  private readonly accounts = computed(
    () => this.systemsLoad.value()?.found?.response?.systemConnectors,
  );
  protected readonly systems = computed(() => this.accounts()?.map(badgeOf) ?? []);
  /**
   * Whether to show that the user wasn't found. That is the case if the user's ID is missing, or if
   * the server returned no accounts.
   */
  protected readonly isMissing = computed(() => {
    const { domain, userId } = this.actionUser() ?? {};
    if (!domain || !userId) return true;
    if (this.options()?.ignoreConnectors) return false;
    return !this.person() || (this.systemsLoad.state() === 'ready' && !this.accounts());
  });
  protected readonly hasFailed = computed(
    () => !this.isMissing() && !!(this.userLoad.failure() || this.systemsLoad.failure()),
  );

  constructor() {
    addIcons({ locationOutline });
    effect(() => {
      const person = this.person();
      if (person?.authType !== UserSummaryAuthType.HD) return;
      const accounts = this.accounts();
      const key = personKey(person.domain, person.userId);
      const { accountOwner: former } = this.helpDesk;
      // While the accounts of this user are loading, clear those of the previous user. Otherwise,
      // the help-desk agent could change the wrong accounts.
      const isOutdated = this.systemsLoad.isLoading() && !!former && former !== key;
      if (accounts || isOutdated) this.targetAccounts.set(person, accounts ?? []);
    });
  }

  protected tryAgain(tap: Event) {
    tap.stopPropagation();
    for (const load of [this.userLoad, this.systemsLoad]) if (load.failure()) load.reload();
  }

  protected openUser() {
    const { domain, userId } = this.actionUser() ?? {};
    const user = this.user();
    if (!user) {
      const failure = this.isMissing() ? undefined : this.userLoad.failure();
      if (failure) return this.utility.displayErrorAlert(failure);
      return this.utility.displayErrorAlert('User does not seem to exist.');
    }
    const { displayName, email } = user;
    const image = this.picture();
    return this.dialogs.showUser({
      displayName,
      domain,
      domainDisplayName: domain,
      email,
      image,
      userId,
    });
  }

  protected openRisk(tap: Event, riskScore: number) {
    tap.stopPropagation();
    const request = {
      riskScore,
      riskTitle: this.risks.getRiskTitle(riskScore, true),
      targetUser: { ...this.user(), ...this.actionUser() },
    };
    void this.dialogs.showRisk(request);
  }
}

/**
 * Loads one part of the user's data. `pageResource` treats a missing value as an error, but a user
 * may have no risk score, for example. Therefore, the value is wrapped in an object. The card
 * itself shows errors, so there is no dialog.
 */
function loadPart<Person, Data>(
  params: () => Person | undefined,
  ask: (person: Person) => Observable<Data>,
) {
  return pageResource({
    params,
    load: (person) => ask(person).pipe(map((found) => ({ found }))),
    hidesErrorDialog: true,
  });
}
