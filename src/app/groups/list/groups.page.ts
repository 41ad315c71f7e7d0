import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, of } from 'rxjs';
import {
  withoutListFields,
  withPicture,
  type ManagedGroup,
} from '../../core/api/groups/group-record';
import type { GroupCategory, ManagedGroups } from '../../core/api/groups/gss-groups';
import { GssService } from '../../core/api/groups/gss.service';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { ExportService } from '../../core/export/export.service';
import { DialogService } from '../../core/feedback/dialog.service';
import { pageAction } from '../../core/http/page-action';
import { AuthService } from '../../core/session/auth.service';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { MenuId } from '../../core/constants/menu-ids';
import { MenuItems } from '../../core/constants/menu-items';
import { StorageKeys } from '../../core/constants/storage-keys';
import { allManagedGroups } from '../../shared/groups/all-managed-groups';
import { groupChangesKey } from '../../shared/groups/confirm-change';
import {
  GroupFiltersDto,
  matchesUnfilteredQuery,
  NO_GROUPS,
  NO_MATCH,
  toGroupsSearch,
  sortTypes,
} from '../../shared/groups/group-filters';
import { GROUP_LIST, updateStoredGroup } from '../../shared/groups/stored-group';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { groupsDocument } from './groups-document';
import { GssGroupListHeaderComponent } from './gss-group-list-header.component';
import { GssGroupListComponent, zoomSteps, type GroupView } from './gss-group-list.component';
import { managedGroups } from './managed-groups';

const loadFilter = () => import('./groups-filter.modal').then((m) => m.GroupsFilterModal);

/**
 * List of the groups that the user manages. Users can search and filter it, open a group, or change
 * several groups at once.
 */
@Component({
  selector: 'app-groups',
  imports: [
    GssGroupListComponent,
    GssGroupListHeaderComponent,
    IonIcon,
    ListPageComponent,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  templateUrl: './groups.page.html',
})
export class GroupsPage {
  private readonly auth = inject(AuthService);
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly exportService = inject(ExportService);
  private readonly gss = inject(GssService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  private readonly groups = managedGroups(
    (reply) => this.count(reply),
    () => this.totalGroupNumber.update((total) => total && total - 1),
  );
  protected readonly list = this.groups.list;
  protected readonly sortTypes = sortTypes;
  protected readonly sortBy = computed(() => {
    const { sortBy } = this.groups.search()?.body ?? {};
    return sortTypes.find((type) => type.sortBy === sortBy) ?? sortTypes[0];
  });
  /** Selected view of the groups: "Icons", "Details" or "List". */
  protected readonly topMenuState = signal<GroupView>('Icons');
  /** Zoom step of the tiles. Increases each time the user taps the button of the current view. */
  protected readonly timesClicked = signal(0);

  private readonly exporting = pageAction();
  /** Filters that the user has set in the filter dialog. */
  private filtersDto = new GroupFiltersDto();
  private searchInput = '';
  private groupCategories: GroupCategory[] = [];
  /**
   * Whether `groupCategories` and `totalGroupNumber` are up to date. They are loaded once each time
   * the page opens, from the first response to a request without a search or filter. Responses to
   * other requests contain only the numbers of matching groups.
   */
  private hasCategories = false;
  private readonly totalGroupNumber = signal<number | undefined>(undefined);

  /** Whether a filter is active. The search text doesn't count. */
  protected readonly isDataFiltered = computed(() => !!this.groups.search()?.isFiltered);
  protected readonly groupsLoading = computed(
    () => this.searchField().isTyping() || this.list.isLoadingFirstPage(),
  );
  protected readonly groupCount = computed(() =>
    this.isDataFiltered() ? this.list.rows().length : this.totalGroupNumber(),
  );
  protected readonly empty = computed(() =>
    this.isDataFiltered() || this.groups.search()?.body.searchString ? NO_MATCH : NO_GROUPS,
  );

  constructor() {
    preload(loadFilter);
    onBackButton('/mainmenu');
  }

  ionViewWillEnter() {
    const entry = MenuItems.menuItems.find(
      ({ id }) => id === MenuId.GROUP_SELFSERVICE_MANAGE_GROUP,
    );
    this.auth.selectedMenuEntry.set(entry);
    this.filtersDto = new GroupFiltersDto();
    const wanted = this.currentSearch();
    const cached = this.groups.cached();
    const isCached = !!cached && matchesUnfilteredQuery(cached.loadedQuery, wanted.body);

    // If the page still shows the cached list, the user has returned from a group. Don't reload the
    // list, so that the rows and the scroll position stay the same.
    if (isCached && this.groups.showsCached()) return;
    this.hasCategories = false;
    if (isCached) this.groups.showCached(wanted);
    else this.groups.load(wanted);
  }

  ionViewWillLeave() {
    this.searchField().reset(this.searchInput);
  }

  private currentSearch({ sortBy, sortByAsc } = this.sortBy()) {
    return toGroupsSearch(
      this.filtersDto.with({ searchString: this.searchInput, sortBy, sortByAsc }),
    );
  }

  private count({ typeCount, totalCount }: ManagedGroups) {
    const { body, isFiltered } = this.groups.search()!;
    if (this.hasCategories || isFiltered || body.searchString) return;
    this.hasCategories = true;
    this.totalGroupNumber.set(totalCount);
    if (!typeCount) return;
    const allGroupsCategory = { type: null, typeFriendlyName: 'All Groups', count: totalCount };
    this.groupCategories = [allGroupsCategory, ...typeCount];
    if (!typeCount.length) this.filtersDto = this.filtersDto.with({ groupType: null });
  }

  protected search(text: string) {
    this.searchInput = text;
    this.groups.load(this.currentSearch());
  }

  protected sort(sortBy: (typeof sortTypes)[number]) {
    this.groups.sort(this.currentSearch(sortBy));
  }

  protected async chooseFilter() {
    const inputs = { filtersDto: this.filtersDto, groupCategories: this.groupCategories };
    const title = 'Filter Search Results';
    const filter = await this.dialogs.ask<GroupFiltersDto>(title, loadFilter, inputs, {
      cssClass: 'fit',
    });
    if (!filter) return;
    this.filtersDto = filter;
    this.groups.load(this.currentSearch());
  }

  protected changeView(view: GroupView) {
    const isSame = view === this.topMenuState();
    this.timesClicked.update((step) => (isSame ? (step + 1) % zoomSteps.length : 0));
    this.topMenuState.set(view);
  }

  protected open(group: ManagedGroup) {
    this.drafts.startNewDraft(groupChangesKey([group]));
    // An older record of this group may be stored, from when the user opened it as a nested group.
    // Replace that record, because the group's page would otherwise show the old data after a
    // reload.
    updateStoredGroup(this.gss, this.storage, group.id, group);
    this.storage.localSet(StorageKeys.SELECTED_GROUP, group);
    const queryParams = { fromPage: 'modify', isEditable: 'true', nested: 'false' };
    void this.router.navigate([GROUP_LIST, group.id], { queryParams });
  }

  protected edit() {
    void this.drafts.navigateWithNewDraft([GROUP_LIST, 'edit']);
  }

  /**
   * Returns all groups that match the search. The list contains only the pages that the user has
   * scrolled to, so the others may have to be loaded.
   */
  private allGroups() {
    const search = this.groups.search();
    return search && this.list.hasMore()
      ? allManagedGroups(this.gss, search.body, true).pipe(map((all) => all.map(withPicture)))
      : of(this.list.rows());
  }

  protected async export() {
    const mode = await this.exportService.chooseExportMode();
    const groups = mode && (await this.exporting.run(() => this.allGroups()));
    if (!groups) return;
    await this.exportService.handleExportContext(mode, () => groupsDocument(groups), 'groups', [
      { wb: 'Groups', values: groups.map(withoutListFields) },
    ]);
  }
}
