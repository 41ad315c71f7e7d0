import { inject, Service, type Type } from '@angular/core';
import { GssService } from '../../core/api/groups/gss.service';
import type { PersonCard, UserRow } from '../../core/api/users/user-record';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { nameAndAccount } from './person-name';

type Opened = [load: () => Promise<Type<unknown>>, name: string, inputs?: object];

/** Opens dialogs that show information about a user, or that let the user select one. */
@Service()
export class PeopleDialogs {
  private readonly dialogs = inject(DialogService);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /**
   * Shows a user's details. The data in `person` is displayed immediately, before the details are
   * loaded.
   */
  async showUser(person: PersonCard) {
    if (!person.domain || !person.userId) {
      const message = "You can't view this users details.";
      return this.utility.displayGenericAlert({ type: 'warning', message });
    }
    this.gss.selectedUser = person;
    this.storage.localSet(StorageKeys.SELECTED_USER, person);
    const load = () => import('./views/user-detail.page').then((m) => m.UserDetailPage);
    return this.open(load, 'Details');
  }

  async showContactInfo(person: PersonCard) {
    this.gss.selectedUser = person;
    this.storage.localSet(StorageKeys.SELECTED_USER, person);
    return this.openContactInfo('Selected-User', 'Contact Info');
  }

  async showManagerInfo(manager: PersonCard) {
    this.gss.manager = manager;
    this.storage.localSet(StorageKeys.SELECTED_USER_MANAGER, manager);
    return this.openContactInfo('Manager', 'Manager Info');
  }

  /** Shows the factors of a risk score. */
  async showRisk(request: { riskScore: number; riskTitle: string; targetUser: object }) {
    const load = () => import('./card/risk-mgmt.modal').then((m) => m.RiskMgmtModal);
    await this.open(load, 'Risk', { request }, true);
  }

  async showMemberships(person: PersonCard, connectorId = 1) {
    const load = () => import('./views/user-memberships.modal').then((m) => m.UserMembershipsModal);
    const inputs = { connectorId, userId: person.userId, name: nameAndAccount(person) };
    await this.open(load, 'Group Memberships', inputs);
  }

  async showAccesses(person: PersonCard, connectorId = 1) {
    const load = () => import('./views/user-accesses.modal').then((m) => m.UserAccessesModal);
    const inputs = { connectorId, userId: person.userId, name: nameAndAccount(person) };
    await this.open(load, 'Access', inputs);
  }

  /** Lets the user select one of the users of a target system. Returns undefined if they cancel. */
  async chooseUser(connectorId = 1) {
    const load = () => import('./choose/available-users.modal').then((m) => m.AvailableUsersModal);
    return this.choose(load, 'Existing users', { connectorId });
  }

  /** Lets the user select one of their direct reports. Returns undefined if they cancel. */
  async chooseManagedUser() {
    const load = () => import('./views/managed-users.modal').then((m) => m.ManagedUsersModal);
    return this.choose(load, 'Managed users');
  }

  private openContactInfo(pageType: string, name: string) {
    const load = () => import('./views/user-contact-info.page').then((m) => m.UserContactInfoPage);
    return this.open(load, name, { pageType });
  }

  private choose(...[load, name, inputs]: Opened) {
    return this.dialogs.askUntilWillDismiss<UserRow>(name, load, inputs, { animated: true });
  }

  /**
   * Opens a dialog about a user. Several of these dialogs can be open on top of each other, so they
   * aren't animated by default.
   */
  private open(...[load, name, inputs, animated = false]: [...Opened, animated?: boolean]) {
    return this.dialogs.open(name, load, inputs, { animated });
  }
}
