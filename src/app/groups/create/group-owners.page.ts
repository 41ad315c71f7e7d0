/*
 * Lets the user select the owners of the new group and has the server check them before a later
 * step opens. The selection lives in `step.chosen`, and the primary owner is marked in it only by
 * the `ordinal` that `toOwner` sets. When the page comes on screen with an empty selection, the
 * current user is looked up and added as primary. Both the title bar and the step tabs leave
 * through `verifyOwnersAndContinue`, which checks the limits first, then asks the server, and
 * stores the owners only after it agrees.
 */
import { Component, inject, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { catchError, EMPTY, map, of, Subscription, tap } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { userReference, type UserRow } from '../../core/api/users/user-record';
import { whileOnScreen } from '../../core/events/on-screen';
import { Refusal, refusalText } from '../../core/http/outcome';
import { pageAction } from '../../core/http/page-action';
import { UserService } from '../../core/people/user.service';
import { AuthService } from '../../core/session/auth.service';
import { MessageConstants } from '../../core/constants/message-constants';
import { withUsers } from '../../shared/people/choose/user-rows.component';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { primaryOwnerDialog } from '../people/owner-chooser';
import { MIN_OWNERS, MAX_OWNERS } from '../people/owner-limits';
import { PeopleScreenComponent } from '../people/people-screen.component';
import { isPrimary } from '../people/primary-owner';
import { selectionStep, usersInContainer } from './choosing-step';
import { GroupDraft, type GroupStep } from './group-draft';
import { WizardStepsComponent } from './wizard-steps.component';

/**
 * Second step of the wizard for a new group, in which the user selects owners. By default, the
 * current user is the primary owner.
 */
@Component({
  selector: 'app-group-owners',
  imports: [GroupTitleBarComponent, IonIcon, PeopleScreenComponent, WizardStepsComponent],
  template: `
    <app-people-screen
      searchPlaceholder="Search Members"
      canChoose
      listsOwners
      [people]="people"
      [(chosen)]="chosen"
    >
      <app-group-title-bar
        titleBar
        action="Next"
        step="Owners"
        [heading]="step.title()"
        [selectedCount]="chosen().length"
        (selectAll)="selectAll()"
        (unselectAll)="unselectAll()"
        (actionClick)="verifyOwnersAndContinue('Members')"
      />
      <app-wizard-steps steps current="Owners" (moved)="verifyOwnersAndContinue($event)" />
      <button bottomTabs [disabled]="!chosen().length" (click)="presentOwnerModal()">
        <ion-icon
          src="assets/images/svg/group-self-service/owners-no-padding.svg"
          aria-hidden="true"
        />Change Primary
      </button>
    </app-people-screen>
  `,
})
export class GroupOwnersPage {
  private readonly auth = inject(AuthService);
  private readonly draft = inject(GroupDraft);
  private readonly gss = inject(GssService);
  private readonly checking = pageAction();
  private readonly choosePrimaryOwner = primaryOwnerDialog();
  private readonly peopleScreen = viewChild.required(PeopleScreenComponent);

  protected readonly step = selectionStep<UserRow>(
    'Info',
    () => this.draft.owners(),
    (owners) => this.draft.storeOwners(owners),
  );
  protected readonly chosen = this.step.chosen;
  /**
   * Passes `properties` itself, not its current value, so the list can read the container again
   * later.
   */
  protected readonly people = usersInContainer(this.step.properties);

  constructor() {
    whileOnScreen(() => {
      this.people.loadIfNotSearched();
      // An existing selection is left alone, so returning to this page doesn't add the current
      // user again after the user has chosen other owners.
      return this.chosen().length ? Subscription.EMPTY : this.addDefaultUserAsPrimaryOwner();
    });
  }

  ionViewWillLeave() {
    this.checking.cancel();
  }

  /**
   * Selects the current user as the primary owner. If the server doesn't find this user in the
   * container, no owner is selected.
   */
  private addDefaultUserAsPrimaryOwner() {
    // Without decoded user data the ID is an empty string, and the search below still runs.
    const { UserId = '' } = this.auth.getDecodedUserData() ?? {};
    const { selectedConnector: connector, selectedOU: ou } = this.step.properties();
    const sort = this.people.sortBy().value;
    // The reply is a list, so only the entry whose `userId` is exactly the current user's is
    // taken. If the request fails, the stream ends without a value and the selection stays as it
    // is.
    return this.gss
      .getAvailableUsers(connector.connectorID, ou.distinguishedName, UserId, [], 1, sort, true)
      .pipe(
        map(({ userList }) => userList.find(({ userId }) => userId === UserId)),
        catchError(() => EMPTY),
      )
      .subscribe((user) => {
        // The selection may have changed while the request was running. Without this second check,
        // the same person could be in it twice.
        if (!user || this.chosen().some(({ objectGUID }) => objectGUID === user.objectGUID)) return;
        this.chosen.update((chosen) => [...chosen, toOwner(user, true)]);
      });
  }

  protected selectAll() {
    // While the list is waiting, its rows may not be the ones the user expects to select.
    if (this.people.isWaiting()) return;
    const others = this.people.rows().map((user) => toOwner(user, false));
    this.chosen.update((chosen) => withUsers(chosen, others));
  }

  protected unselectAll() {
    // The primary owner stays selected, so the title bar still counts one after everyone else is
    // removed.
    this.chosen.update((chosen) => chosen.filter(isPrimary));
  }

  protected async presentOwnerModal() {
    const primary = await this.choosePrimaryOwner(this.chosen());
    // Without a choice from the dialog, the current primary owner is kept.
    if (!primary) return;
    // Rebuilds all owners in one update, so the former primary gets ordinal 0 at the same moment
    // as the new one is marked.
    this.chosen.update((chosen) =>
      chosen.map((owner) => toOwner(owner, owner.objectGUID === primary.objectGUID)),
    );
  }

  protected async verifyOwnersAndContinue(step: GroupStep) {
    // `goToPage` is reached only if the check yields true. Leaving the page cancels a check that
    // is still running.
    if (await this.checking.run(() => this.validateOwners(step))) await this.draft.goToPage(step);
  }

  /**
   * Checks the selected owners before another step opens. With too few owners, users can still
   * return to the first step, and their selection stays stored.
   */
  private validateOwners(step: GroupStep) {
    // Read once, so that the owners stored at the end are the same ones the server checked, even
    // if the selection changes meanwhile.
    const owners = this.chosen();
    // Comes before the exception for the first step, so too many owners block every move,
    // including the one back to 'Info'.
    if (owners.length > MAX_OWNERS) {
      throw new Refusal(MessageConstants.MAX_100_OWNERS_RESTRICTION_MULTISELECT_MODIFY_GROUP);
    }
    // Going back needs neither the minimum nor a request to the server.
    if (step === 'Info') return of(true);
    this.peopleScreen().clearSearch();
    if (owners.length < MIN_OWNERS) throw new Refusal(MessageConstants.OWNERS_RESTRICTION);

    const { connectorID } = this.step.properties().selectedConnector;
    return this.gss.verifyPotentialGroupOwners(connectorID, owners.map(userReference)).pipe(
      tap((reply) => {
        // A reply can arrive normally and still contain a refusal. Throwing here keeps the owners
        // from being stored and the next step from opening.
        const refusal = refusalText(reply);
        if (refusal) throw new Refusal(refusal);
        this.draft.storeOwners(owners);
      }),
      map(() => true),
    );
  }
}

function toOwner(user: UserRow, isPrimary: boolean): UserRow {
  // Returns a copy and leaves the list's row unchanged. In this function `isPrimary` is the
  // boolean parameter, which hides the imported function of that name.
  return { ...user, isSelected: true, ordinal: isPrimary ? UserService.PRIMARY_OWNER : 0 };
}
