import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { userKey, type UserRow } from '../../core/api/users/user-record';
import { affects, RecordChanges, type RecordChange } from '../../core/events/record-changes';
import { DraftStore, savedDraft } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { CompleteGroupProperties, GroupProperties } from './group-properties';

export const stepUrls = {
  Info: '/gss/create/properties',
  Owners: '/gss/create/owners',
  Members: '/gss/create/members',
  Groups: '/gss/create/memberships',
  Result: '/gss/create/final-result',
} as const;
export type GroupStep = keyof typeof stepUrls;
const WIZARD_URL = '/gss/create';
export const steps = Object.keys(stepUrls) as GroupStep[];

const PROPERTIES_KEY = StorageKeys.CREATE_GROUP_PROPERTIES_CACHE_DATA;
const OWNERS_KEY = StorageKeys.CREATE_GROUP_OWNERS_CACHE_DATA;
const MEMBERS_KEY = StorageKeys.CREATE_GROUP_MEMBERS_CACHE_DATA;
const MEMBERSHIPS_KEY = StorageKeys.CREATE_GROUP_MEMBERSHIPS_CACHE_DATA;

/** Key under which `DraftStore` keeps the input of the first step. */
const DRAFT_KEY = stepUrls.Info;

/**
 * Members of the new group, as stored by the wizard. Owners are members by default, so they aren't
 * listed in `members`. `withoutOwners` contains the keys of owners that the user has removed from
 * the members.
 */
interface StoredMembers {
  members?: UserRow[];
  withoutOwners?: string[];
}

/**
 * Draft of the group that the user creates in the wizard. Each step reads the draft when the user
 * opens the step, and updates it when the user leaves.
 */
@Service()
export class GroupDraft {
  private readonly drafts = inject(DraftStore);
  private readonly draft = savedDraft(() => DRAFT_KEY);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);

  constructor() {
    inject(RecordChanges).changed.subscribe((change) => this.updateMemberships(change));
  }

  /**
   * Updates the selected nested groups after a group was renamed or deleted. Users can do this on
   * other pages, or on a group's page within the wizard.
   */
  private updateMemberships(news: RecordChange) {
    const groups = this.memberships();
    const isChangedGroup = ({ id }: ManagedGroup) => affects(news, { kind: 'group', id });
    if (!groups.some(isChangedGroup)) return;
    this.storeMemberships(
      groups.flatMap((group) => {
        if (!isChangedGroup(group)) return group;
        return news.change ? { ...group, ...news.change } : [];
      }),
    );
  }

  /**
   * Returns what the user has entered in the first step. If there is no input, the user is starting
   * a new group, so the stored data of the previous group is deleted.
   */
  loadEnteredProperties() {
    if (!this.drafts.hasDraft(DRAFT_KEY)) this.removeTempStorageData();
    return (this.drafts.get(DRAFT_KEY, 'info')?.value ?? {}) as Partial<GroupProperties>;
  }

  /**
   * Remembers if the request that creates the group gets no response. The group may not exist then,
   * so the wizard restores the entered values the next time the user opens it.
   */
  trackCreation = <Reply>() => this.draft.trackResponse<Reply>(true);

  saveEnteredProperties(entered: Partial<GroupProperties>) {
    this.drafts.set(DRAFT_KEY, 'info', entered, false);
  }

  /**
   * Returns the properties of the group, or undefined if the user hasn't completed the first step.
   */
  properties() {
    const stored = this.storage.localGet<Partial<CompleteGroupProperties>>(PROPERTIES_KEY);
    const isComplete = stored?.selectedConnector && stored.selectedOU && stored.selectedGroupType;
    return isComplete ? (stored as CompleteGroupProperties) : undefined;
  }

  owners() {
    return this.storage.localGet<{ owners?: UserRow[] }>(OWNERS_KEY)?.owners ?? [];
  }

  /**
   * Returns the members. The current owners are included, unless the user has removed them from the
   * members.
   */
  members() {
    const { members = [], withoutOwners = [] } =
      this.storage.localGet<StoredMembers>(MEMBERS_KEY) ?? {};
    const knownIds = new Set([...members.map(userKey), ...withoutOwners]);
    const ownersToAdd = this.owners().filter((owner) => !knownIds.has(userKey(owner)));
    return [...ownersToAdd.map((owner) => ({ ...owner, ordinal: 0 })), ...members];
  }

  memberships() {
    return (
      this.storage.localGet<{ memberships?: ManagedGroup[] }>(MEMBERSHIPS_KEY)?.memberships ?? []
    );
  }

  /**
   * Stores the properties of the group. If the connector has changed, deletes the selected users
   * and nested groups, because they belong to the previous connector. If only the group type has
   * changed, deletes the nested groups, because they must have the same type.
   *
   * If no properties were stored, the stored users and groups are left over from a canceled group,
   * so they are deleted too.
   */
  storeProperties(properties: CompleteGroupProperties) {
    const previous = this.properties();
    if (previous?.selectedConnector.connectorID !== properties.selectedConnector.connectorID) {
      for (const key of [OWNERS_KEY, MEMBERS_KEY, MEMBERSHIPS_KEY]) this.storage.localRemove(key);
    } else if (previous.selectedGroupType.groupType !== properties.selectedGroupType.groupType) {
      this.storage.localRemove(MEMBERSHIPS_KEY);
    }
    this.storage.localSet(PROPERTIES_KEY, properties);
  }

  storeOwners(chosen: UserRow[]) {
    this.storePeople(OWNERS_KEY, chosen, (owners) => ({ owners, includeOwnersAsMembers: true }));
  }

  /**
   * Stores the selected members. Omits those who are members only because they are owners.
   * Otherwise, they would stay members after they are removed from the owners.
   */
  storeMembers(chosen: UserRow[]) {
    const stored = this.storage.localGet<StoredMembers>(MEMBERS_KEY) ?? {};
    const storedMemberIds = new Set(stored.members?.map(userKey));
    const owners = new Set(this.owners().map(userKey));
    const present = new Set(chosen.map(userKey));
    const withoutOwners = [...new Set([...(stored.withoutOwners ?? []), ...owners])].filter(
      (id) => !present.has(id),
    );
    const directMembers = chosen.filter(
      (user) => !owners.has(userKey(user)) || storedMemberIds.has(userKey(user)),
    );
    this.storePeople(MEMBERS_KEY, directMembers, (members) => ({ members, withoutOwners }));
  }

  storeMemberships(memberships: ManagedGroup[]) {
    this.storage.localSet(MEMBERSHIPS_KEY, { memberships });
  }

  /**
   * Deletes the draft after the group was created, unless the user has already started another
   * group.
   */
  finish(created: CompleteGroupProperties) {
    if (JSON.stringify(this.properties()) === JSON.stringify(created)) this.removeTempStorageData();
  }

  /**
   * Call this after the group was created. If the user is still on a later step of the finished
   * wizard, opens the main menu. The first step stays open, because the user may already be
   * creating another group there.
   */
  leaveFinishedWizard() {
    const { url } = this.router;
    const isFinished = url.startsWith(WIZARD_URL) && url !== stepUrls.Info && !this.properties();
    return isFinished && this.router.navigateByUrl('/mainmenu');
  }

  removeTempStorageData() {
    const userKeys = [StorageKeys.SELECTED_USER, StorageKeys.SELECTED_USER_MANAGER];
    for (const key of [PROPERTIES_KEY, OWNERS_KEY, MEMBERS_KEY, MEMBERSHIPS_KEY, ...userKeys]) {
      this.storage.localRemove(key);
    }
    this.drafts.delete(DRAFT_KEY);
  }

  goToPage(step: GroupStep) {
    return this.router.navigateByUrl(stepUrls[step]);
  }

  private storePeople(key: string, people: UserRow[], record: (people: UserRow[]) => object) {
    try {
      this.storage.localSet(key, record(people));
    } catch {
      // The photos of a few hundred users exceed the storage limit, so store the users without
      // them.
      this.storage.localSet(key, record(people.map((user) => ({ ...user, image: undefined }))));
    }
  }
}

/**
 * Guard for the steps of the wizard after the first one. Opens the first step if the user hasn't
 * completed it.
 */
export function hasGroupProperties() {
  return !!inject(GroupDraft).properties() || inject(Router).parseUrl(stepUrls.Info);
}
