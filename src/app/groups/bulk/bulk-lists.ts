import { computed, inject, signal } from '@angular/core';
import { from, map, mergeMap, of, reduce, switchMap, tap, type Observable } from 'rxjs';
import { guidOf, withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import { GssService } from '../../core/api/groups/gss.service';
import { userKey, type UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { pagedList, type Page } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';
import { unpagedList } from '../../shared/list/unpaged-list';
import type { Tab } from './bulk-actions';

/**
 * ID of the connector whose directory contains all users. Searches for users and groups to add
 * always use this connector, because the selected groups may belong to different connectors.
 */
const MAIN_SYSTEM_ID = 1;
const MAX_PARALLEL_REQUESTS = 4;

interface BulkListQuery {
  tab: Tab;
  groups: ManagedGroup[];
  isAdding: boolean;
  text: string;
}

/**
 * Loads the owners, members and nested groups of the selected groups, and the users and groups that
 * can be added. Create an instance while the page is being constructed.
 */
export class BulkLists {
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  private readonly query = signal<BulkListQuery | undefined>(undefined);
  /**
   * GUIDs of the current owners, members or nested groups that each tab has displayed.
   * `loadExcludedGuids` uses them to decide who isn't offered for adding.
   */
  private listedGuids: Partial<Record<Tab, string[]>> = {};
  /**
   * For each tab, the GUIDs of the owners, members or nested groups that all selected groups have
   * in common. A tab has no entry until its GUIDs have loaded.
   */
  private commonGuids: Partial<Record<Tab, string[]>> = {};

  readonly users = pagedList<BulkListQuery, UserRow>({
    query: () => (this.query()?.tab === 'memberships' ? undefined : this.query()),
    load: (query, pageNumber) =>
      this.loadUsers(query, pageNumber).pipe(showListError(this.utility)),
    id: userKey,
  });

  private readonly currentMemberships = unpagedList<BulkListQuery, ManagedGroup>({
    query: () => this.groupQuery(false),
    load: ({ tab, groups, text }) =>
      this.gss.getMultiSelectMemberships(idsOf(groups), text).pipe(
        map(({ groupMembers }) => groupMembers.map(withPicture)),
        map((rows) => this.rememberGuids(tab, rows, ({ groupGUID }) => groupGUID)),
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
    if (!query.isAdding) {
      this.listedGuids[query.tab] ??= [];
      this.commonGuids[query.tab] = undefined;
    }
    this.query.set(query);
  }

  /** Clears the lists, because the user may select other groups. */
  reset() {
    this.listedGuids = {};
    this.commonGuids = {};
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
   * Returns the GUIDs of users or groups that already belong to all selected groups, so that they
   * aren't offered for adding.
   */
  private loadExcludedGuids({ tab, groups }: BulkListQuery): Observable<string[]> {
    const listedInTab = this.listedGuids[tab];
    // If the tab hasn't displayed its current users or groups yet, exclude nothing.
    if (!listedInTab) return of([]);
    // For a single group, use the members or nested groups that the tab has displayed.
    const known = groups.length === 1 && tab !== 'owners' ? listedInTab : this.commonGuids[tab];
    if (known) return of(known);
    return from(groups).pipe(
      mergeMap((group) => this.loadGuids(tab, group), MAX_PARALLEL_REQUESTS),
      reduce((all, guids) => all.filter((guid) => guids.includes(guid))),
      tap((guids) => (this.commonGuids[tab] = guids)),
    );
  }

  private loadGuids(tab: Tab, group: ManagedGroup): Observable<string[]> {
    if (tab === 'owners')
      return this.gss
        .getGroupOwners(group.id, '', 1, 'displayName', false)
        .pipe(map(({ ownerGUIDs }) => ownerGUIDs ?? []));
    if (tab === 'members')
      return this.loadPeople(tab, [group], '', 1).pipe(map(({ rows }) => rows.map(guidOfUser)));
    return this.gss
      .getMultiSelectMemberships([group.id], '')
      .pipe(map(({ groupMembers }) => groupMembers.map(guidOf)));
  }

  private loadPeople(tab: Tab, groups: ManagedGroup[], text: string, page: number) {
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

  private loadCurrentUsers(
    { tab, groups, text }: BulkListQuery,
    page: number,
  ): Observable<Page<UserRow>> {
    return this.loadPeople(tab, groups, text, page).pipe(
      tap(({ rows }) => this.rememberGuids(tab, rows, guidOfUser)),
    );
  }

  private rememberGuids<Row>(tab: Tab, rows: Row[], guidOf: (row: Row) => string) {
    const guids = rows.map(guidOf).filter(Boolean);
    this.listedGuids[tab] = [...new Set([...(this.listedGuids[tab] ?? []), ...guids])];
    return rows;
  }
}

const guidOfUser = ({ objectGUID }: UserRow) => objectGUID ?? '';
const idsOf = (groups: ManagedGroup[]) => groups.map(({ id }) => id);
