import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { UserRow } from '../../core/api/users/user-record';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/vocabulary/storage-keys';
import type { CheckedProperties } from './group-properties';

export const stepAddresses = {
  Info: '/gss/create/properties',
  Owners: '/gss/create/owners',
  Members: '/gss/create/members',
  Groups: '/gss/create/memberships',
  Result: '/gss/create/final-result',
} as const;
export type Step = keyof typeof stepAddresses;
export const steps = Object.keys(stepAddresses) as Step[];

const PROPERTIES = StorageKeys.CREATE_GROUP_PROPERTIES_CACHE_DATA;
const OWNERS = StorageKeys.CREATE_GROUP_OWNERS_CACHE_DATA;
const MEMBERS = StorageKeys.CREATE_GROUP_MEMBERS_CACHE_DATA;
const MEMBERSHIPS = StorageKeys.CREATE_GROUP_MEMBERSHIPS_CACHE_DATA;

/** The group that is being made. Each step reads it when it is entered, and stores its part when it is left. */
@Service()
export class GroupDraft {
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);

  /** Undefined until the first step has been passed. */
  properties() {
    const stored = this.storage.localGet<Partial<CheckedProperties>>(PROPERTIES);
    const isWhole = stored?.selectedConnector && stored.selectedOU && stored.selectedGroupType;
    return isWhole ? (stored as CheckedProperties) : undefined;
  }

  owners() {
    return this.storedOwners()?.owners ?? [];
  }

  includesOwnersAsMembers() {
    return this.storedOwners()?.includeOwnersAsMembers ?? true;
  }

  members() {
    return this.storage.localGet<{ members?: UserRow[] }>(MEMBERS)?.members ?? [];
  }

  memberships() {
    return this.storage.localGet<{ memberships?: ManagedGroup[] }>(MEMBERSHIPS)?.memberships ?? [];
  }

  /**
   * People belong to the connector that they were found in, nested groups also to the type. Without properties, what
   * there is was chosen for a group that was given up.
   */
  storeProperties(properties: CheckedProperties) {
    const former = this.properties();
    if (former?.selectedConnector.connectorID !== properties.selectedConnector.connectorID) {
      for (const key of [OWNERS, MEMBERS, MEMBERSHIPS]) this.storage.localRemove(key);
    } else if (former.selectedGroupType.groupType !== properties.selectedGroupType.groupType) {
      this.storage.localRemove(MEMBERSHIPS);
    }
    this.storage.localSet(PROPERTIES, properties);
  }

  storeOwners(chosen: UserRow[], includeOwnersAsMembers: boolean) {
    this.storePeople(OWNERS, chosen, (owners) => ({ owners, includeOwnersAsMembers }));
  }

  storeMembers(chosen: UserRow[]) {
    this.storePeople(MEMBERS, chosen, (members) => ({ members }));
  }

  storeMemberships(memberships: ManagedGroup[]) {
    this.storage.localSet(MEMBERSHIPS, { memberships });
  }

  /** The group exists. What is stored may be the next one already. */
  end(created: CheckedProperties) {
    if (JSON.stringify(this.properties()) === JSON.stringify(created)) this.removeTempStorageData();
  }

  removeTempStorageData() {
    const people = [StorageKeys.SELECTED_USER, StorageKeys.SELECTED_USER_MANAGER];
    for (const key of [PROPERTIES, OWNERS, MEMBERS, MEMBERSHIPS, ...people]) {
      this.storage.localRemove(key);
    }
  }

  goToPage(step: Step) {
    return this.router.navigateByUrl(stepAddresses[step]);
  }

  private storedOwners() {
    return this.storage.localGet<{ owners?: UserRow[]; includeOwnersAsMembers?: boolean }>(OWNERS);
  }

  private storePeople(key: string, people: UserRow[], record: (people: UserRow[]) => object) {
    try {
      this.storage.localSet(key, record(people));
    } catch {
      // The photos of a few hundred fill the storage.
      this.storage.localSet(key, record(people.map((user) => ({ ...user, image: undefined }))));
    }
  }
}

/** For the routes of the steps behind the first. */
export function hasGroupProperties() {
  return !!inject(GroupDraft).properties() || inject(Router).parseUrl(stepAddresses.Info);
}
