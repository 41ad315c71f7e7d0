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

/** Under this name `DraftStore` has what was typed in the first step. */
const DRAFT_KEY = stepUrls.Info;

/** As the wizard keeps them: who belongs to the group by hand, not as its owner, and who doesn't although an owner. */
interface StoredMembers {
  members?: UserRow[];
  withoutOwners?: string[];
}

/**
 * The group that is being made. Each step reads it when it is entered, and stores its part when it is left, whatever
 * leads away.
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

  /** A nested group may be renamed or deleted meanwhile, also from within the wizard. */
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
   * Returns what the user has entered in the first step. Once that has ended, this is a new group, and the later steps
   * start from scratch too.
   */
  loadEnteredProperties() {
    if (!this.drafts.hasDraft(DRAFT_KEY)) this.removeTempStorageData();
    return (this.drafts.get(DRAFT_KEY, 'info')?.value ?? {}) as Partial<GroupProperties>;
  }

  /** For the call that makes it. */
  untilAnswered = <Reply>() => this.draft.trackResponse<Reply>(true);

  saveEnteredProperties(entered: Partial<GroupProperties>) {
    this.drafts.set(DRAFT_KEY, 'info', entered, false);
  }

  /** Undefined until the first step has been passed. */
  properties() {
    const stored = this.storage.localGet<Partial<CompleteGroupProperties>>(PROPERTIES_KEY);
    const isComplete = stored?.selectedConnector && stored.selectedOU && stored.selectedGroupType;
    return isComplete ? (stored as CompleteGroupProperties) : undefined;
  }

  owners() {
    return this.storage.localGet<{ owners?: UserRow[] }>(OWNERS_KEY)?.owners ?? [];
  }

  /** The owners are members too, whoever they are by now. */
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
   * People belong to the connector that they were found in, nested groups also to the type. Without properties, what
   * there is was chosen for a group that was given up.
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

  /** Who is a member only as an owner goes with the owners. */
  storeMembers(chosen: UserRow[]) {
    const stored = this.storage.localGet<StoredMembers>(MEMBERS_KEY) ?? {};
    const directMemberIds = new Set(stored.members?.map(userKey));
    const owners = new Set(this.owners().map(userKey));
    const present = new Set(chosen.map(userKey));
    const withoutOwners = [...new Set([...(stored.withoutOwners ?? []), ...owners])].filter(
      (id) => !present.has(id),
    );
    const directMembers = chosen.filter(
      (user) => !owners.has(userKey(user)) || directMemberIds.has(userKey(user)),
    );
    this.storePeople(MEMBERS_KEY, directMembers, (members) => ({ members, withoutOwners }));
  }

  storeMemberships(memberships: ManagedGroup[]) {
    this.storage.localSet(MEMBERSHIPS_KEY, { memberships });
  }

  /** The group exists. What is stored may be the next one already. */
  finish(created: CompleteGroupProperties) {
    if (JSON.stringify(this.properties()) === JSON.stringify(created)) this.removeTempStorageData();
  }

  /** Whoever went back a step meanwhile stands in a wizard that is over. In its first step the next group may begin. */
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
      // The photos of a few hundred fill the storage.
      this.storage.localSet(key, record(people.map((user) => ({ ...user, image: undefined }))));
    }
  }
}

/** For the routes of the steps behind the first. */
export function hasGroupProperties() {
  return !!inject(GroupDraft).properties() || inject(Router).parseUrl(stepUrls.Info);
}
