/*
 * Shows the groups nested in the group of the current route and leads to the pages that change
 * them. The group's id and the saved search text form the query for `nestedGroups`, whose callback
 * also supplies the count. `sortableGroups` wraps the result, and the page displays and reloads
 * that wrapped list. Before leaving, the page stores what the next one needs.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, closeOutline } from 'ionicons/icons';
import { GssService } from '../../core/api/groups/gss.service';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { GroupPickerComponent } from '../../shared/groups/group-picker.component';
import { onContentsChange } from '../../shared/groups/contents-change';
import { GROUP_LIST } from '../../shared/groups/stored-group';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { savedSearch } from '../../shared/list/saved-search';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { routeGroup } from '../route-group';
import { GroupTitleBarComponent } from '../group-title-bar.component';
import { nestedGroups, NO_NESTED_GROUPS } from './nested-groups';
import { sortableGroups } from './nested-order';

/** List of the groups that are members of a group, with buttons to add and remove them. */
@Component({
  selector: 'app-group-memberships',
  imports: [
    GroupPickerComponent,
    GroupTitleBarComponent,
    IonIcon,
    ListPageComponent,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  templateUrl: './group-memberships.page.html',
})
export class GroupMembershipsPage {
  private readonly drafts = inject(DraftStore);
  private readonly gss = inject(GssService);
  private readonly route = inject(ActivatedRoute);
  private readonly storage = inject(StorageService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly routeGroup = routeGroup();
  protected readonly group = this.routeGroup.group;
  /**
   * Holds the text of a query parameter, not a boolean. The string 'false' is truthy, so it has to
   * be compared as text.
   */
  protected readonly nested = signal('false');
  protected readonly searchText = savedSearch(this.searchField);
  protected readonly count = signal(0);
  /**
   * The query is a function that reads signals, so it yields the current group and search text
   * whenever it is called.
   */
  protected readonly sortedGroups = sortableGroups(
    nestedGroups(
      () => ({ id: this.group().id, text: this.searchText() }),
      (guids) => this.count.set(guids.length),
    ),
  );
  protected readonly list = this.sortedGroups.list;
  protected readonly empty = NO_NESTED_GROUPS;

  constructor() {
    addIcons({ add, closeOutline });
    // The id is passed as a function, so it can be read when a change arrives instead of being
    // fixed at construction.
    onContentsChange(() => this.group().id, this.list.reload);
  }

  /**
   * Runs on each entry, also when Ionic shows a kept page again. The count returns to 0 until
   * `nestedGroups` reports its GUIDs again.
   */
  ionViewWillEnter() {
    this.nested.set(this.route.snapshot.queryParamMap.get('nested') ?? 'false');
    this.count.set(0);
  }

  /**
   * The order matters: text that is still being typed must be applied before it is stored, and
   * stored before navigating, because the page for removing groups reads it on entry and starts
   * its search with it.
   */
  protected remove() {
    this.searchField().searchNow();
    this.storage.localSet(StorageKeys.MEMBERSHIP_SEARCH_INPUT, this.searchText());
    this.openPage('edit');
  }

  /**
   * `page` is the last segment of the route, such as 'edit' from `remove`. The group is handed to
   * the service before navigation starts.
   */
  protected openPage(page: string) {
    this.gss.selectedGroup = this.group();
    void this.drafts.navigateWithNewDraft([GROUP_LIST, this.group().id, 'group-memberships', page]);
  }
}
