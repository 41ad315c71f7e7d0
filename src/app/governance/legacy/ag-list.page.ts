/*
 * Shows the assignments and leads on to a single one or to the bulk-decision page. Entering the
 * view selects the "ag" filter, fills the search field from it and resumes the list; leaving
 * resets the field and lets go of the list. Opening a row saves its details in local storage
 * before navigating, while the bulk page gets its campaign through the URL and a fresh draft.
 * Filter dialog, export and row actions work on the same list object, so they share its filter.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ApproverService } from '../../core/api/approver/approver.service';
import { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { CacheBucket, CacheService } from '../../core/cache/cache.service';
import { onBackButton } from '../../core/events/on-screen';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { DraftStore } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { Option } from '../../shared/forms/pick-list.modal';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../../shared/list/list-slots.directive';
import { RowActionsComponent } from '../../shared/list/row-actions.component';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { bulkSelectionKey } from '../../shared/requests/deciding/bulk-decision';
import { AgListItem } from '../../shared/requests/rows/ag-list-item.component';
import { ItemListExportService } from '../../shared/requests/exports/item-list-export.service';
import type { ApproverDetail } from '../../shared/requests/lists/approver-detail';
import { createMarkAsReadAndOpen } from '../../shared/requests/lists/marks';
import { viewersOfRows } from '../../shared/requests/presence/request-presence';
import { ViewTabsComponent } from '../../shared/requests/lists/view-tabs.component';
import type { ViewBy, ViewMode } from '../../shared/requests/lists/views';
import { AssignmentActions } from './assignment-actions';
import { assignmentList } from './assignment-list';
import { isAssignment } from './legacy-assignment';

const sortTypes = [{ text: 'Most Recent' }, { text: 'Oldest' }] as const;

/**
 * Lists the assignments that the user reviews on the main server. Those on the access-governance
 * server have their own page.
 */
@Component({
  selector: 'app-ag-list',
  imports: [
    AgListItem,
    IonIcon,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    RowActionsComponent,
    SearchFieldComponent,
    SortButtonComponent,
    ViewTabsComponent,
  ],
  templateUrl: './ag-list.page.html',
})
export class AgListPage {
  private readonly approverService = inject(ApproverService);
  private readonly cacheStorage = inject(CacheService);
  private readonly drafts = inject(DraftStore);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ItemListExportService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly markAsReadAndOpen = createMarkAsReadAndOpen();
  /**
   * Angular throws if a required view query is read before the view exists, so the constructor and
   * the field initialisers must not use it.
   */
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly assignments = assignmentList();
  protected readonly list = this.assignments.list;
  protected readonly filter = this.assignments.filter;
  /**
   * Created in a field initialiser because `AssignmentActions` calls `inject` itself. It receives
   * the page's own list, so marks set through a row's actions show up in the displayed rows.
   */
  protected readonly actions = new AssignmentActions(this.assignments);
  protected readonly viewersOf = viewersOfRows();

  /** Layout of the rows: "List" or "Details". */
  protected readonly topMenuState = signal<ViewMode>('List');
  /**
   * What comes first in each row of the "Details" layout, such as the requester. Selected with the
   * "View" button.
   */
  protected readonly selectedView = signal<ViewBy>('Action Required');
  protected readonly sortTypes = sortTypes;
  /**
   * Undefined if the filter's sort type matches neither entry.
   */
  protected readonly sortBy = computed(() =>
    sortTypes.find(({ text }) => text === this.filter().sortType),
  );
  /**
   * The campaign names come from the group of type 12 and the action names below from type 11.
   * Swapping the numbers would swap the choices in the filter dialog.
   */
  protected readonly userCampaigns = computed(() => this.filterValues(12));
  private readonly allActions = computed(() => this.filterValues(11));

  constructor() {
    onBackButton(() => this.backPage());
  }

  /**
   * Ionic can keep a page alive beneath another one, so the constructor doesn't run on each
   * return, but this hook does. The filter must be selected first, because the search field takes
   * its text from it, and the list resumes once both are ready.
   */
  ionViewWillEnter() {
    this.assignments.selectFilter('ag');
    this.searchField().reset(this.filter().searchInput);
    this.assignments.resume();
    this.approverService
      .readSettingsOnce()
      .subscribe({ error: (error) => showError(this.utility, error) });
  }

  ionViewWillLeave() {
    this.searchField().reset();
    this.assignments.leave();
  }

  /**
   * Gives the names in one group of the server's filter values. Without loaded groups or a
   * matching type the result is an empty array. Items that are empty or not text are dropped:
   * `[null, '', 'Autumn']` gives `['Autumn']`.
   */
  private filterValues(type: number) {
    const group = this.assignments.groups()?.distinctRequests.find((each) => each.type === type);
    return (group?.items ?? []).filter(
      (name): name is string => !!name && typeof name === 'string',
    );
  }

  /**
   * Puts a default filter in place and forgets the stored rows before going to the main menu, so
   * that neither carries over to the next visit.
   */
  private backPage() {
    this.filter.set(new GrantorAgFilterMetadata());
    this.approverService.grantorAgListData = undefined;
    void this.router.navigateByUrl('/mainmenu');
  }

  /**
   * Clears the cached data of the displayed users, because the user has pulled the list down to
   * reload it.
   */
  protected doRefresh() {
    this.cacheStorage.cleanBucket(CacheBucket.USER_SUMMARY);
  }

  /**
   * The dialog's code is imported when the dialog is opened, not with the page. Cancelling gives
   * no changes, and the list stays as it is.
   */
  protected async showFilterModal() {
    const load = () => import('./ag-filter.modal').then((m) => m.AgFilterModal);
    // The keys must match the input names of the dialog. The values are read now, so the dialog
    // doesn't follow later changes to the groups.
    const inputs = { userCampaigns: this.userCampaigns(), allActions: this.allActions() };
    const changes = await this.dialogs.ask<Partial<GrantorAgFilterMetadata>>(
      'Filter Search Results',
      load,
      inputs,
      { cssClass: 'fit' },
    );
    if (changes) this.assignments.load(changes);
  }

  /** Opens the page of the tapped row, and marks the row as read. */
  protected openTileView(row: FulfilmentRequest) {
    // Read once, so that the status request and the details saved below use the same mode.
    const { isAdminMode } = this.filter();
    const markingAsRead = this.approverService.changeRequestStatus(
      row,
      'read',
      isAdminMode,
      isAssignment(row),
    );
    // Shows the row as read right away, without waiting for the request started above.
    this.list.update(row, { isRead: true });
    return this.markAsReadAndOpen(row.isRead, markingAsRead, () => {
      // Saved before navigating, so that the details are in storage when the next page opens.
      // `isRead` is set explicitly rather than relying on the tapped row to carry the new value.
      // While the settings aren't loaded, changing the duration counts as not allowed.
      this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
        request: { ...row, isRead: true },
        isAllowDurationChange: !!this.approverService.approverSettings()?.AllowDurationChange,
        isAdminMode,
        selectedView: this.selectedView(),
      } satisfies ApproverDetail<FulfilmentRequest>);
      // The URL has just the request ID, which rows from several campaigns can share. The saved
      // row also contains `agData`, which tells them apart.
      void this.router.navigateByUrl(`/ag/v2/assignments/${row.requestId}`);
    });
  }

  /**
   * Opens the page for deciding on several assignments at once. They must belong to the same
   * campaign, so the user selects one if the filter doesn't contain exactly one.
   */
  protected async goToEditPageV2() {
    // A filter with `['Autumn']` goes straight on with that campaign, while an empty filter or
    // `['Autumn', 'Crew']` opens the choice. Closing the choice gives undefined, and the user
    // stays on this page.
    const { filterCampaigns, isAdminMode } = this.filter();
    const campaign =
      filterCampaigns.length === 1 ? filterCampaigns[0] : await this.chooseCampaign();
    if (campaign === undefined) return;
    this.searchField().searchNow();
    // Must run before navigating, so that the bulk page doesn't start with an earlier selection
    // for this campaign. The path and campaign are the same two values that the bulk page passes
    // to `bulkDecision` as `backTo` and `campaign`; keep them in step.
    this.drafts.startNewDraft(bulkSelectionKey('/ag/v2/assignments', campaign));
    // The bulk page reads `campaign` from the query, so it is still known after a reload there.
    await this.router.navigate(['/ag/v2/assignments/edit'], {
      queryParams: {
        selectedView: this.selectedView(),
        viewType: this.topMenuState(),
        isAdmin: isAdminMode,
        campaign,
      },
    });
  }

  /**
   * Name and value of an option are the same, so the chosen value can be used as a campaign in the
   * filter. Gives undefined if the user closes the list without choosing.
   */
  private async chooseCampaign() {
    const options = this.userCampaigns().map((name) => ({ text: name, value: name }));
    const chosen = await this.dialogs.ask<Option<string>>(
      'Select a campaign',
      () => import('../../shared/forms/pick-list.modal').then((m) => m.PickListModal),
      { heading: 'Select a campaign', options },
    );
    return chosen?.value;
  }

  protected export() {
    // Comes before the filter is read, because the title below is built from that filter.
    this.searchField().searchNow();
    const { agTypeFilter, onlyFlagged } = this.filter();
    const flagged = onlyFlagged ? ' (Only flagged)' : '';
    // `load` is a function, so calling `loadAll` is left to the export service. The title gets the
    // suffix "(Only flagged)" if that filter is on. For a row without `agData`, the campaign
    // column falls back to the row's name.
    void this.exports.openExportSheet({
      load: () => this.assignments.loadAll(),
      title: `Access Governance Assignments - ${agTypeFilter}${flagged}`,
      modulePicture: 'ag-header.png',
      columns: [
        ['Campaign', ({ agData, name }) => (agData ? agData.projectName : name)],
        ['Requested/Attested Item', ({ name }) => name],
      ],
    });
  }
}
