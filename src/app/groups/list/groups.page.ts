import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, of } from 'rxjs';
import { withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import type { GroupCategory, ManagedGroups } from '../../core/api/groups/gss-groups';
import { GssService } from '../../core/api/groups/gss.service';
import { onBackButton, onScreenChange } from '../../core/events/on-screen';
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
  NO_GROUPS,
  NO_MATCH,
  sortTypes,
  type GroupFiltersDto,
} from '../../shared/groups/group-filters';
import { GROUP_LIST, updateStoredGroup } from '../../shared/groups/stored-group';
import { workbookRow } from '../../shared/groups/workbook-row';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { groupsDocument } from './groups-document';
import { GssGroupListHeaderComponent } from './gss-group-list-header.component';
import { GssGroupListComponent, zoomSteps, type GroupView } from './gss-group-list.component';
import { managedGroups, modifyGroupFilters } from './managed-groups';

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

  private readonly filters = modifyGroupFilters();
  protected readonly groups = managedGroups(
    this.filters,
    (reply) => this.count(reply),
    () => this.totalGroupNumber.update((total) => total && total - 1),
  );
  protected readonly list = this.groups.list;
  protected readonly sortTypes = sortTypes;
  protected readonly sortBy = computed(() =>
    sortTypes.find(({ sortBy }) => sortBy === this.filters().sortBy),
  );
  /** Selected view of the groups: "Icons", "Details" or "List". */
  protected readonly topMenuState = signal<GroupView>('Icons');
  /** Zoom step of the tiles. Increases each time the user taps the button of the current view. */
  protected readonly timesClicked = signal(0);

  private readonly exporting = pageAction();
  private groupCategories: GroupCategory[] = [];
  /** Number of all groups that the user manages, regardless of the search. */
  private readonly totalGroupNumber = signal<number | undefined>(undefined);

  /** Whether a filter is active. The search text doesn't count. */
  protected readonly isDataFiltered = computed(() => this.groups.search().isFiltered);
  protected readonly groupsLoading = computed(
    () => this.searchField().isTyping() || this.list.isLoadingFirstPage(),
  );
  protected readonly groupCount = computed(() =>
    this.isDataFiltered() ? this.list.rows().length : this.totalGroupNumber(),
  );
  protected readonly empty = computed(() =>
    this.isDataFiltered() || this.filters().searchString ? NO_MATCH : NO_GROUPS,
  );

  constructor() {
    preload(loadFilter);
    onBackButton('/mainmenu');
    onScreenChange(() => this.searchField().reset(this.filters().searchString));
  }

  ionViewWillEnter() {
    const entry = MenuItems.menuItems.find(
      ({ id }) => id === MenuId.GROUP_SELFSERVICE_MANAGE_GROUP,
    );
    this.auth.selectedMenuEntry.set(entry);
  }

  private count({ typeCount, totalCount }: ManagedGroups) {
    const { body, isFiltered } = this.groups.search();
    const isComplete = !isFiltered && !body.searchString;
    if (isComplete) this.totalGroupNumber.set(totalCount);
    // The response to a search may contain only the categories of the groups that it found.
    if (!typeCount || !(isComplete || !this.groupCategories.length)) return;
    const allGroupsCategory = { type: null, typeFriendlyName: 'All Groups', count: totalCount };
    this.groupCategories = [allGroupsCategory, ...typeCount];
  }

  protected changeFilters(changes: Partial<GroupFiltersDto>) {
    // If there are no other categories, "All Groups" counts as selected.
    const onlyCategory = this.groupCategories.length === 1 && { groupType: null };
    this.filters.update((filters) => filters.with({ ...changes, ...onlyCategory }));
  }

  protected async chooseFilter() {
    // The dialog returns all filters, so a search that the user is still typing must be applied
    // first.
    this.searchField().searchNow();
    const inputs = { filtersDto: this.filters(), groupCategories: this.groupCategories };
    const title = 'Filter Search Results';
    const filter = await this.dialogs.ask<GroupFiltersDto>(title, loadFilter, inputs, {
      cssClass: 'fit',
    });
    if (filter) this.changeFilters(filter);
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
    this.searchField().searchNow();
    void this.drafts.navigateWithNewDraft([GROUP_LIST, 'edit']);
  }

  /**
   * Returns all groups that match the search. The list contains only the pages that the user has
   * scrolled to, so the others may have to be loaded.
   */
  private allGroups() {
    return this.list.hasMore()
      ? allManagedGroups(this.gss, this.groups.search().body, true).pipe(
          map((all) => all.map(withPicture)),
        )
      : of(this.list.rows());
  }

  protected async export() {
    const mode = await this.exportService.chooseExportMode();
    const groups = mode && (await this.exporting.run(() => this.allGroups()));
    if (!groups) return;
    await this.exportService.handleExportContext(mode, () => groupsDocument(groups), 'groups', [
      { wb: 'Groups', values: groups.map(workbookRow) },
    ]);
  }
}
