import { inject, Service, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { GssService } from '../../core/api/groups/gss.service';
import type { PersonCard, UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/vocabulary/storage-keys';

/** Opens what there is to see of a person, and lets people choose one. */
@Service()
export class PeopleDialogs {
  private readonly modals = inject(ModalController);
  private readonly gss = inject(GssService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** Somebody's details. What the caller knows of them shows at once. */
  async showUser(person: PersonCard) {
    if (!person.domain || !person.userId) {
      const message = "You can't view this users details.";
      return this.utility.displayGenericAlert({ type: 'warning', message });
    }
    this.gss.selectedUser = person;
    this.storage.localSet(StorageKeys.SELECTED_USER, person);
    const { UserDetailPage } = await import('./user-detail.page');
    return this.open(UserDetailPage, 'Details');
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

  async showMemberships(userId: string, connectorId = 1) {
    const { UserMembershipsModal } = await import('./user-memberships.modal');
    return this.open(UserMembershipsModal, 'Group Memberships', { connectorId, userId });
  }

  async showAccesses(userId: string, connectorId = 1) {
    const { UserAccessesModal } = await import('./user-accesses.modal');
    return this.open(UserAccessesModal, 'Access', { connectorId, userId });
  }

  /** One of all people on a target system; undefined when none was chosen. */
  async chooseUser(connectorId = 1) {
    const { AvailableUsersModal } = await import('./available-users.modal');
    return this.choose(AvailableUsersModal, 'Existing users', { connectorId });
  }

  /** One of those who report to the signed-in person; undefined when none was chosen. */
  async chooseManagedUser() {
    const { ManagedUsersModal } = await import('./managed-users.modal');
    return this.choose(ManagedUsersModal, 'Managed users');
  }

  private async openContactInfo(pageType: string, name: string) {
    const { UserContactInfoPage } = await import('./user-contact-info.page');
    return this.open(UserContactInfoPage, name, { pageType });
  }

  private async choose(component: Type<unknown>, name: string, inputs = {}) {
    const modal = await this.modals.create({
      component,
      componentProps: inputs,
      htmlAttributes: { 'aria-label': name },
    });
    await modal.present();
    return (await modal.onDidDismiss<UserRow>()).data;
  }

  /** They lie on one another like cards, so none slides in. */
  private async open(component: Type<unknown>, name: string, inputs = {}) {
    const modal = await this.modals.create({
      component,
      componentProps: inputs,
      animated: false,
      htmlAttributes: { 'aria-label': name },
    });
    await modal.present();
  }
}
