import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { catchError, defer, of, switchMap, tap } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import { copyOfFilter, GrantorAgFilterMetadata } from '../core/api/approver/grantor-ag-filter';
import type { DecisionKey } from '../core/api/approver/request-decisions';
import type { FulfilmentRequest } from '../core/api/approver/request-record';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { onBackButton } from '../core/events/on-screen';
import { preload } from '../core/events/preload';
import { DialogService } from '../core/feedback/dialog.service';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { RequestFields } from '../core/constants/request-types';
import { StorageKeys } from '../core/constants/storage-keys';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../shared/list/list-slots.directive';
import { RowActionsComponent } from '../shared/list/row-actions.component';
import { SearchFieldComponent } from '../shared/list/search-field.component';
import { SortButtonComponent } from '../shared/list/sort-button.component';
import { GrantorListItem } from '../shared/requests/rows/grantor-list-item.component';
import type { toHistoryQueryParams } from '../shared/requests/lists/history-choice.component';
import { ItemListExportService } from '../shared/requests/exports/item-list-export.service';
import { createMarkAsReadAndOpen } from '../shared/requests/lists/marks';
import { viewersOfRows } from '../shared/requests/presence/request-presence';
import { withDisplayValues } from '../shared/requests/rows/item-display-values';
import { ViewTabsComponent } from '../shared/requests/lists/view-tabs.component';
import type { ViewBy, ViewMode } from '../shared/requests/lists/views';
import { WorkList } from '../shared/requests/lists/work-list';
import { itemCategories, exportName } from './categories';
import { buildRequest, QueueActions } from './queue-actions';
import { workItemUrl, type WorkItemDetail } from './work-item';

const loadFilter = () => import('./grantor-filter.modal').then((m) => m.GrantorFilterModal);

const fields = RequestFields.JoinedRequiredParams;

const sortTypes = [
  { id: 1, value: 'Most Recent', text: 'Most Recent' },
  { id: 2, value: 'Oldest', text: 'Oldest' },
] as const;

/** Shows the work queue: approved requests that a grantor must carry out or confirm manually. */
@Component({
  selector: 'app-grantor-list',
  imports: [
    GrantorListItem,
    IonIcon,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    RowActionsComponent,
    SearchFieldComponent,
    SortButtonComponent,
    ViewTabsComponent,
  ],
  templateUrl: './grantor-list.page.html',
})
export class GrantorListPage {
  private readonly approverService = inject(ApproverService);
  private readonly cacheStorage = inject(CacheService);
  private readonly dialogs = inject(DialogService);
  private readonly drafts = inject(DraftStore);
  private readonly exports = inject(ItemListExportService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly markAsReadAndOpen = createMarkAsReadAndOpen();
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly sortTypes = sortTypes;
  protected readonly settings = this.approverService.approverSettings;
  /** State of the approver settings, which are loaded again each time the user opens the page. */
  private settingsState: 'notLoaded' | 'failed' | 'loaded' = 'notLoaded';
  protected readonly queue = new WorkList({
    load: (filter) => this.getApproverRequests(filter),
    prepare: (item) => withDisplayValues(item),
  });
  protected readonly actions = new QueueActions(this.queue, (item, key) =>
    this.openTileView(item, key),
  );
  protected readonly list = this.queue.list;
  protected readonly filter = this.queue.filter;
  protected readonly viewersOf = viewersOfRows();

  /** Layout of the rows: "List" or "Details". */
  protected readonly topMenuState = signal<ViewMode>('List');
  /**
   * What comes first in each row of the "Details" layout, such as the requester. Selected with the
   * "View" button.
   */
  protected readonly selectedView = signal<ViewBy>('Action Required');
  protected readonly categoryArray = computed(() => itemCategories(this.queue.groups()));
  protected readonly sortBy = computed(() =>
    sortTypes.find(({ value }) => value === this.filter().sortType),
  );

  constructor() {
    preload(loadFilter);
    onBackButton(() => this.backPage());
  }

  ionViewWillEnter() {
    // Switch to the work queue's filter. If the user has opened the legacy access reviews before,
    // their filter is still active, and it has other fields.
    this.queue.selectFilter('grantor');
    this.settingsState = 'notLoaded';
    this.searchField().reset(this.filter().searchInput);
    this.queue.reload();
  }

  ionViewWillLeave() {
    this.searchField().reset(this.filter().searchInput);
  }

  /**
   * Loads the approver settings and then the rows, because the settings determine the actions on a
   * row. If the settings fail to load, the list shows an error. If they fail again when the user
   * retries, the rows are loaded without the settings.
   */
  private getApproverRequests(filter: GrantorAgFilterMetadata) {
    const requests = this.approverService.getDistinctGrantsRequests(fields, false, filter);
    return defer(() => {
      if (this.settingsState === 'loaded') return requests;
      const isFirstAttempt = this.settingsState === 'notLoaded';
      return this.approverService.renewSettings().pipe(
        tap({
          next: () => (this.settingsState = 'loaded'),
          error: () => (this.settingsState = 'failed'),
        }),
        catchError((error: unknown) => {
          if (isFirstAttempt) throw error;
          return of(undefined);
        }),
        switchMap(() => requests),
      );
    });
  }

  private backPage() {
    this.filter.set(new GrantorAgFilterMetadata());
    this.approverService.grantorAgListData = undefined;
    this.open('/mainmenu');
  }

  protected open(address: string) {
    void this.router.navigateByUrl(address);
  }

  protected onSortSelected({ value }: (typeof sortTypes)[number]) {
    this.queue.load({ sortType: value });
  }

  /**
   * Clears the cached data of the displayed users, because the user has pulled the list down to
   * reload it.
   */
  protected doRefresh() {
    this.cacheStorage.cleanBucket(CacheBucket.USER_SUMMARY);
  }

  protected adminToggle() {
    // Remove the categories until the new rows have loaded. Administrators also see the items of
    // other users, which belong to other categories.
    this.queue.groups.set(undefined);
    this.queue.load({ isAdminMode: !this.filter().isAdminMode });
  }

  protected async showFilterModal() {
    // The dialog replaces the entire filter, so a search that the user is still typing must be
    // applied first.
    this.searchField().searchNow();
    const inputs = { categoryArray: this.categoryArray() };
    const choice = await this.dialogs.ask<
      { isRequestHistory: false } | ReturnType<typeof toHistoryQueryParams>
    >('Filter Search Results', loadFilter, inputs, { cssClass: 'fit' });
    if (!choice) return;
    if (!('statusType' in choice)) return this.queue.load();
    const { statusType, userType, domain, userId } = choice;
    void this.drafts.navigateWithNewDraft(['/grantor/request-status'], {
      queryParams: { statusType, userType, domain, userId },
    });
  }

  /**
   * Opens the page of the tapped work item, and marks the item as read. If `decisionType` is set,
   * that page immediately opens the dialog for the decision.
   */
  protected openTileView(item: FulfilmentRequest, decisionType?: DecisionKey) {
    const { isAdminMode } = this.filter();
    const markableRequest = buildRequest(item);
    const markingAsRead = this.approverService.changeRequestStatusV2(
      markableRequest,
      'read',
      isAdminMode,
    );
    return this.markAsReadAndOpen(item.isRead, markingAsRead, (isRead) => {
      this.list.update(item, { isRead });
      this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
        request: { ...item, isRead },
        isAdminMode,
        selectedView: this.selectedView(),
        decisionType,
        // If the settings aren't stored, the item's page loads them.
        approverSettings: this.settingsState === 'loaded' ? this.settings() : undefined,
      } satisfies WorkItemDetail);
      this.open(workItemUrl(item));
    });
  }

  protected openExportSheet() {
    this.searchField().searchNow();
    const filter = copyOfFilter(this.filter(), { pageNumber: -1 });
    void this.exports.openExportSheet({
      title: exportName(this.categoryArray(), filter.filterCategoryId),
      modulePicture: 'ar-header.png',
      columns: [
        ['Requested/Attested Item', ({ agData, name }) => (agData ? agData.projectName : name)],
        ['Type', ({ actionDisplayText }) => actionDisplayText],
      ],
      load: () => this.approverService.getDistinctGrantsRequests(fields, true, filter),
    });
  }
}
