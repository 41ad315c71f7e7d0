import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { userKey, type UserRow } from '../../core/api/users/user-record';
import { affects, RecordChanges, type RecordChange } from '../../core/events/record-changes';
import { DraftStore, savedDraft } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { CheckedProperties, GroupProperties } from './group-properties';

export const stepAddresses = {
  Info: '/gss/create/properties',
  Owners: '/gss/create/owners',
  Members: '/gss/create/members',
  Groups: '/gss/create/memberships',
  Result: '/gss/create/final-result',
} as const;
export type GroupStep = keyof typeof stepAddresses;
const WIZARD = '/gss/create';
export const steps = Object.keys(stepAddresses) as GroupStep[];

const PROPERTIES = StorageKeys.CREATE_GROUP_PROPERTIES_CACHE_DATA;
const OWNERS = StorageKeys.CREATE_GROUP_OWNERS_CACHE_DATA;
const MEMBERS = StorageKeys.CREATE_GROUP_MEMBERS_CACHE_DATA;
const MEMBERSHIPS = StorageKeys.CREATE_GROUP_MEMBERSHIPS_CACHE_DATA;

/** Under this name `DraftStore` has what was typed in the first step. */
const NEW_GROUP = stepAddresses.Info;

/** As the wizard keeps them: who belongs to the group by hand, not as its owner, and who doesn't although an owner. */
interface Members {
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
  private readonly kept = savedDraft(() => NEW_GROUP);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);

  constructor() {
    inject(RecordChanges).changed.subscribe((news) => this.follow(news));
  }

  /** A nested group may be renamed or deleted meanwhile, also from within the wizard. */
  private follow(news: RecordChange) {
    const groups = this.memberships();
    const isMeant = ({ id }: ManagedGroup) => affects(news, { kind: 'group', id });
    if (!groups.some(isMeant)) return;
    this.storeMemberships(
      groups.flatMap((group) => {
        if (!isMeant(group)) return group;
        return news.change ? { ...group, ...news.change } : [];
      }),
    );
  }

  /**
   * Returns what the user has entered in the first step. Once that has ended, this is a new group, and the later steps
   * start from scratch too.
   */
  begin() {
    if (!this.drafts.hasDraft(NEW_GROUP)) this.removeTempStorageData();
    return (this.drafts.get(NEW_GROUP, 'info')?.value ?? {}) as Partial<GroupProperties>;
  }

  /** For the call that makes it. */
  untilAnswered = <Reply>() => this.kept.trackResponse<Reply>(true);

  keepEntered(entered: Partial<GroupProperties>) {
    this.drafts.set(NEW_GROUP, 'info', entered, false);
  }

  /** Undefined until the first step has been passed. */
  properties() {
    const stored = this.storage.localGet<Partial<CheckedProperties>>(PROPERTIES);
    const isWhole = stored?.selectedConnector && stored.selectedOU && stored.selectedGroupType;
    return isWhole ? (stored as CheckedProperties) : undefined;
  }

  owners() {
    return this.storage.localGet<{ owners?: UserRow[] }>(OWNERS)?.owners ?? [];
  }

  /** The owners are members too, whoever they are by now. */
  members() {
    const { members = [], withoutOwners = [] } = this.storage.localGet<Members>(MEMBERS) ?? {};
    const known = new Set([...members.map(userKey), ...withoutOwners]);
    const others = this.owners().filter((owner) => !known.has(userKey(owner)));
    return [...others.map((owner) => ({ ...owner, ordinal: 0 })), ...members];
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

  storeOwners(chosen: UserRow[]) {
    this.storePeople(OWNERS, chosen, (owners) => ({ owners, includeOwnersAsMembers: true }));
  }

  /** Who is a member only as an owner goes with the owners. */
  storeMembers(chosen: UserRow[]) {
    const former = this.storage.localGet<Members>(MEMBERS) ?? {};
    const byHand = new Set(former.members?.map(userKey));
    const owners = new Set(this.owners().map(userKey));
    const present = new Set(chosen.map(userKey));
    const withoutOwners = [...new Set([...(former.withoutOwners ?? []), ...owners])].filter(
      (id) => !present.has(id),
    );
    const others = chosen.filter((user) => !owners.has(userKey(user)) || byHand.has(userKey(user)));
    this.storePeople(MEMBERS, others, (members) => ({ members, withoutOwners }));
  }

  storeMemberships(memberships: ManagedGroup[]) {
    this.storage.localSet(MEMBERSHIPS, { memberships });
  }

  /** The group exists. What is stored may be the next one already. */
  end(created: CheckedProperties) {
    if (JSON.stringify(this.properties()) === JSON.stringify(created)) this.removeTempStorageData();
  }

  /** Whoever went back a step meanwhile stands in a wizard that is over. In its first step the next group may begin. */
  leaveIfOver() {
    const { url } = this.router;
    const isOver = url.startsWith(WIZARD) && url !== stepAddresses.Info && !this.properties();
    return isOver && this.router.navigateByUrl('/mainmenu');
  }

  removeTempStorageData() {
    const people = [StorageKeys.SELECTED_USER, StorageKeys.SELECTED_USER_MANAGER];
    for (const key of [PROPERTIES, OWNERS, MEMBERS, MEMBERSHIPS, ...people]) {
      this.storage.localRemove(key);
    }
    this.drafts.delete(NEW_GROUP);
  }

  goToPage(step: GroupStep) {
    return this.router.navigateByUrl(stepAddresses[step]);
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
