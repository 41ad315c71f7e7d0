import { computed, inject, signal } from '@angular/core';
import { map, of, switchMap, type Observable } from 'rxjs';
import { guidOf, withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import { GssService } from '../../core/api/groups/gss.service';
import { userKey, type UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { GroupContents } from '../../shared/groups/detail/group-contents';
import { pagedList, type Page } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';
import { unpagedList } from '../../shared/list/unpaged-list';
import type { Tab } from './bulk-actions';

/**
 * ID of the connector whose directory contains all users. Searches for users and groups to add
 * always use this connector, because the selected groups may belong to different connectors.
 */
const MAIN_SYSTEM_ID = 1;

interface BulkListQuery {
  tab: Exclude<Tab, 'groups'>;
  groups: ManagedGroup[];
  isAdding: boolean;
  text: string;
}

/**
 * Loads the owners, members and nested groups of the selected groups, and the users and groups that
 * can be added. Create an instance while the page is being constructed.
 */
export class BulkLists {
  private readonly contents = inject(GroupContents);
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  private readonly query = signal<BulkListQuery | undefined>(undefined);
  /** For each tab, the GUIDs of the group's present owners, members or nested groups. */
  private presentGuids: Partial<Record<Tab, Observable<string[]>>> = {};

  readonly users = pagedList<BulkListQuery, UserRow>({
    query: () => (this.query()?.tab === 'memberships' ? undefined : this.query()),
    load: (query, pageNumber) =>
      this.loadUsers(query, pageNumber).pipe(showListError(this.utility)),
    id: userKey,
  });

  private readonly currentMemberships = unpagedList<BulkListQuery, ManagedGroup>({
    query: () => this.groupQuery(false),
    load: ({ groups, text }) =>
      this.gss.getMultiSelectMemberships(idsOf(groups), text).pipe(
        map(({ groupMembers }) => groupMembers.map(withPicture)),
        showListError(this.utility, false),
      ),
    id: ({ groupGUID }) => groupGUID,
  });

  private readonly availableMemberships = unpagedList<BulkListQuery, ManagedGroup>({
    query: () => this.groupQuery(true),
    load: (query) =>
      this.loadExcludedGuids(query).pipe(
        switchMap((guids) => {
          // No group can be a member of itself.
          const excluded = [...guids, ...query.groups.map(({ groupGUID }) => groupGUID)];
          const [{ groupType }] = query.groups;
          return this.gss.getAvailableGroups(groupType, MAIN_SYSTEM_ID, query.text, excluded);
        }),
        map(({ groupList }) => groupList.map(withPicture)),
        showListError(this.utility, false),
      ),
    id: guidOf,
  });

  readonly memberships = computed(() =>
    this.query()?.isAdding ? this.availableMemberships : this.currentMemberships,
  );

  load(query: BulkListQuery) {
    if (!query.isAdding) this.presentGuids[query.tab] = undefined;
    this.query.set(query);
  }

  /** Clears the lists, because the user may select other groups. */
  reset() {
    this.presentGuids = {};
    this.query.set(undefined);
  }

  private groupQuery(isAdding: boolean) {
    const query = this.query();
    return query?.tab === 'memberships' && query.isAdding === isAdding ? query : undefined;
  }

  private loadUsers(query: BulkListQuery, page: number): Observable<Page<UserRow>> {
    if (!query.isAdding) return this.loadCurrentUsers(query, page);
    const { text } = query;
    return this.loadExcludedGuids(query).pipe(
      switchMap((excluded) =>
        this.gss.getAvailableUsers(MAIN_SYSTEM_ID, undefined, text, excluded, page, 'displayName'),
      ),
      map(({ userList, maxPageNumber }) => ({ rows: userList, maxPageNumber })),
    );
  }

  /**
   * Loads the GUIDs that aren't offered for adding. If several groups are selected, everybody is
   * offered, because users who belong to one group may be missing in another.
   */
  private loadExcludedGuids({ tab, groups }: BulkListQuery) {
    if (groups.length !== 1) return of([]);
    return (this.presentGuids[tab] ??= this.contents.guids(tab, groups[0].id));
  }

  private loadCurrentUsers(
    { tab, groups, text }: BulkListQuery,
    page: number,
  ): Observable<Page<UserRow>> {
    const response: Observable<{
      groupOwners?: UserRow[];
      groupMembers?: UserRow[];
      maxPageNumber?: number;
    }> = this.gss[tab === 'owners' ? 'getMultiSelectOwners' : 'getMultiSelectMembers'](
      idsOf(groups),
      text,
      page,
    );
    return response.pipe(
      map(({ groupOwners, groupMembers, maxPageNumber = 1 }) => ({
        rows: (groupOwners ?? groupMembers)!,
        maxPageNumber,
      })),
    );
  }
}

const idsOf = (groups: ManagedGroup[]) => groups.map(({ id }) => id);
