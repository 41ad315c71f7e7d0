import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ApproverFilterMetadata } from '../core/api/approver/approver-filter';
import { ApproverService } from '../core/api/approver/approver.service';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { onBackButton } from '../core/events/on-screen';
import { preload } from '../core/events/preload';
import { DialogService } from '../core/feedback/dialog.service';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../shared/list/list-slots.directive';
import { RowActionsComponent } from '../shared/list/row-actions.component';
import { SearchFieldComponent } from '../shared/list/search-field.component';
import { SortButtonComponent } from '../shared/list/sort-button.component';
import { bulkSelectionKey } from '../shared/requests/deciding/bulk-decision';
import { ApproverExportService } from '../shared/requests/exports/approver-export.service';
import { ApproverListItemComponent } from '../shared/requests/rows/approver-list-item.component';
import type { ApproverDetail } from '../shared/requests/lists/approver-detail';
import { createMarkAsReadAndOpen } from '../shared/requests/lists/marks';
import { viewersOfRows } from '../shared/requests/presence/request-presence';
import { requestTitle } from '../shared/requests/rows/request-kinds';
import { ViewTabsComponent } from '../shared/requests/lists/view-tabs.component';
import type { ViewBy, ViewMode } from '../shared/requests/lists/views';
import { InboxActions } from './inbox-actions';
import { InboxList } from './inbox-list';

const sortTypes = [
  { id: 1, text: 'Most Recent', sortType: 'SubmitDate', sortAsc: false },
  { id: 2, text: 'Oldest', sortType: 'SubmitDate', sortAsc: true },
];

/**
 * Lists the requests that await the approver's decision. Each row has actions to decide, flag, or
 * mark the request as read.
 */
@Component({
  selector: 'app-approver-list',
  imports: [
    ApproverListItemComponent,
    IonIcon,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    RowActionsComponent,
    SearchFieldComponent,
    SortButtonComponent,
    ViewTabsComponent,
  ],
  templateUrl: './approver-list.page.html',
})
export class ApproverListPage {
  private readonly approverService = inject(ApproverService);
  private readonly cacheStorage = inject(CacheService);
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ApproverExportService);
  private readonly router = inject(Router);
  private readonly markAsReadAndOpen = createMarkAsReadAndOpen();
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly requestTitle = requestTitle;
  protected readonly sortTypes = sortTypes;
  protected readonly settings = this.approverService.approverSettings;
  protected readonly inbox = new InboxList();
  protected readonly actions = new InboxActions(this.inbox);
  protected readonly list = this.inbox.list;
  protected readonly filter = this.inbox.filter;
  protected readonly viewersOf = viewersOfRows();

  /** Layout of the rows: "List" or "Details". */
  protected readonly viewMode = signal<ViewMode>('List');
  /**
   * What comes first in each row of the "Details" layout, such as the requester. Selected with the
   * "View" button.
   */
  protected readonly selectedView = signal<ViewBy>('Action Required');
  protected readonly sortBy = computed(() =>
    sortTypes.find(({ sortAsc }) => sortAsc === this.filter().sortAsc),
  );

  constructor() {
    preload(() => import('./approver-filter.modal'));
    onBackButton(() => this.backPage());
  }

  ionViewWillEnter() {
    this.resetSearchField();
    this.approverService
      .renewSettings()
      .subscribe({ error: (error) => showError(this.utility, error) });
    // If the user returns from a request or from "Edit", the filter is still stored as a draft.
    // Keep it, and leave the current rows visible during loading. If the user opened this page from
    // a menu, there is no draft, so start from scratch.
    if (this.drafts.hasDraft('/approver/requests')) this.inbox.load();
    else this.inbox.reloadFromScratch();
  }

  ionViewWillLeave() {
    this.resetSearchField();
  }

  /**
   * Shows the active search text in the search field, and cancels a search that hasn't started yet.
   */
  private resetSearchField() {
    this.searchField().reset(this.filter().searchInput);
  }

  private backPage() {
    this.approverService.approverFilterMetadata.set(new ApproverFilterMetadata());
    this.approverService.approverListData = undefined;
    this.open('/mainmenu');
  }

  protected open(address: string) {
    void this.router.navigateByUrl(address);
  }

  protected search(searchInput: string) {
    this.inbox.load({ searchInput });
  }

  protected sort({ sortType, sortAsc }: (typeof sortTypes)[number]) {
    this.inbox.load({ sortType, sortAsc });
  }

  /**
   * Clears the cached data of the displayed users, because the user has pulled the list down to
   * reload it.
   */
  protected doRefresh() {
    this.cacheStorage.cleanBucket(CacheBucket.USER_SUMMARY);
  }

  protected adminToggle() {
    const searchInput = this.searchField().text();
    this.searchField().reset(searchInput);
    this.inbox.replaceFilters({ searchInput, isAdminMode: !this.filter().isAdminMode });
  }

  protected async chooseFilter() {
    const load = () => import('./approver-filter.modal').then((m) => m.ApproverFilterModal);
    const inputs = { categoryArray: this.inbox.categoryArray() };
    const isDone = await this.dialogs.ask('Filter Search Results', load, inputs, {
      cssClass: 'fit',
    });
    if (isDone) this.inbox.load();
  }

  /** Opens the page of the tapped request, and marks the request as read. */
  protected openTileView(request: ApproverRequest) {
    const { isAdminMode } = this.filter();
    const markingAsRead = this.approverService.changeRequestStatusV2(request, 'read', isAdminMode);
    this.list.update(request, { read: true });
    return this.markAsReadAndOpen(request.read, markingAsRead, () => {
      this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
        request: { ...request, read: true },
        isAllowDurationChange: !!this.settings()?.AllowDurationChange,
        isAdminMode,
        selectedView: this.selectedView(),
      } satisfies ApproverDetail<ApproverRequest>);
      this.open(`/approver/requests/${request.id}`);
    });
  }

  /** Opens the page for deciding on several requests at once. */
  protected goToEditPage() {
    this.searchField().searchNow();
    this.drafts.startNewDraft(bulkSelectionKey('/approver/requests'));
    void this.router.navigate(['/approver/requests/edit'], {
      queryParams: {
        selectedView: this.selectedView(),
        viewType: this.viewMode(),
        isAdmin: this.filter().isAdminMode,
      },
    });
  }

  protected export() {
    this.searchField().searchNow();
    void this.exports.exportInbox(this.inbox.categoryArray());
  }
}
