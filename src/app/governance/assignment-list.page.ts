import { Component, computed, inject, signal, untracked, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, tap } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import { AccessGovernanceService } from '../core/api/governance/access-governance.service';
import { assignmentRecordKey, type Assignment } from '../core/api/governance/assignment';
import { onBackButton } from '../core/events/on-screen';
import { preload } from '../core/events/preload';
import { ExportService } from '../core/export/export.service';
import { DialogService } from '../core/feedback/dialog.service';
import { UtilityService } from '../core/feedback/utility.service';
import { savedDraft } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../shared/list/list-slots.directive';
import { RowActionsComponent } from '../shared/list/row-actions.component';
import { savedSearch } from '../shared/list/saved-search';
import { SearchFieldComponent } from '../shared/list/search-field.component';
import { SortButtonComponent } from '../shared/list/sort-button.component';
import { showListError } from '../shared/list/show-list-error';
import { unpagedList } from '../shared/list/unpaged-list';
import { AssignmentListItemComponent } from '../shared/requests/rows/assignment-list-item.component';
import { createDifferenceFinder } from '../shared/requests/rows/assignment-people';
import {
  assignmentSubject,
  assignmentText,
  nameOfSubject,
} from '../shared/requests/deciding/decision-subject';
import { ViewTabsComponent } from '../shared/requests/lists/view-tabs.component';
import type { ViewBy, ViewMode } from '../shared/requests/lists/views';
import { ItemListExportService } from '../shared/requests/exports/item-list-export.service';
import {
  filterOptionsOf,
  filterAssignments,
  isDataFiltered,
  noFilter,
  searchAssignments,
  sortByEnd,
  activeFiltersText,
  type AssignmentFilter,
} from './assignment-filter';
import { assignmentListExport } from './assignment-list-export';
import { AssignmentRowActions } from './assignment-row-actions';
import { bulkCandidates } from './bulk-candidates';

const loadFilter = () => import('./assignment-filter.modal').then((m) => m.AssignmentFilterModal);

const sortTypes = [{ text: 'Most Recent' }, { text: 'Oldest' }];

/**
 * Lists the assignments that the user reviews as auditor or reviewer. The earliest deadline comes
 * first.
 */
@Component({
  selector: 'app-assignment-list',
  imports: [
    AssignmentListItemComponent,
    IonIcon,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    RowActionsComponent,
    SearchFieldComponent,
    SortButtonComponent,
    ViewTabsComponent,
  ],
  templateUrl: './assignment-list.page.html',
})
export class AssignmentListPage {
  private readonly approverService = inject(ApproverService);
  private readonly dialogs = inject(DialogService);
  private readonly exports = inject(ExportService);
  private readonly governance = inject(AccessGovernanceService);
  private readonly listExports = inject(ItemListExportService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly sortTypes = sortTypes;
  /** Layout of the rows: "List" or "Details". */
  protected readonly topMenuState = signal<ViewMode>('List');
  /**
   * What comes first in each row of the "Details" layout, such as the requester. Selected with the
   * "View" button.
   */
  protected readonly selectedView = signal<ViewBy>('Action Required');

  private readonly draft = savedDraft();
  /**
   * Whether the list shows the assignments that the user can only view. Otherwise, it shows those
   * that the user can decide on.
   */
  protected readonly viewOnly = this.draft.field('viewOnly', () => false, { memoryOnly: true });
  protected readonly sortType = this.draft.field('sort', () => sortTypes[0], { memoryOnly: true });
  private readonly filter = this.draft.field('filter', () => noFilter, { memoryOnly: true });
  protected readonly searchInput = savedSearch(this.searchField);
  private readonly loadCount = signal(0);
  /**
   * IDs of the assignments that matched the filter when it changed or when the list was loaded. If
   * the user then removes the flag of a row, the row stays in the list, even if the filter shows
   * only flagged rows.
   */
  private readonly matchingIds = computed(() => {
    this.loadCount();
    const found = this.filterAndSearch(untracked(this.list.all), this.filter());
    return new Set(found.map(({ id }) => id));
  });

  protected readonly list = unpagedList({
    load: () => this.getAssignments(),
    id: ({ id }) => id,
    text: (assignment) => assignmentText(assignment, assignment.connectorAttributes),
    recordKey: assignmentRecordKey,
    isHidden: ({ id }) => this.approverService.isHidden('review', id),
    keepsScrollPosition: true,
    arrange: () =>
      this.filtered().filter(({ userCanMakeDecision }) => !userCanMakeDecision === this.viewOnly()),
  });
  /** All assignments that match the filter, regardless of the "View only" button. */
  protected readonly filtered = computed((): Assignment[] => {
    return this.sorted(this.list.all().filter(({ id }) => this.matchingIds().has(id)));
  });
  protected readonly choices = computed(() => filterOptionsOf(this.list.all()));
  protected readonly differenceFinder = computed(() => createDifferenceFinder(this.list.all()));
  protected readonly actions = new AssignmentRowActions({
    list: this.list,
    nameOf: (assignment) => this.nameOf(assignment),
  });
  private readonly bulkCandidates = bulkCandidates();
  /** Whether a filter is active. The search text doesn't count. */
  protected readonly isDataFiltered = computed(() => isDataFiltered(this.filter()));
  protected readonly emptyText = computed(() => {
    if (!this.list.all().length) return 'You do not have any pending assignments at this moment.';
    if (!this.filtered().length)
      return 'There are no assignments available with these filters applied.';
    if (this.viewOnly())
      return 'None of your assignments here are view-only. To see them, turn off "View only".';
    return this.filtered().length < this.list.all().length
      ? 'You have nothing to decide with these filters applied.'
      : 'You have nothing to decide here. To see your other assignments, turn on "View only".';
  });

  constructor() {
    preload(loadFilter);
    onBackButton('/mainmenu');
  }

  private getAssignments() {
    return this.governance.getAssignments().pipe(
      map(sortByEnd),
      tap(() => this.loadCount.update((count) => count + 1)),
      showListError(this.utility),
    );
  }

  private filterAndSearch(assignments: readonly Assignment[], filter: AssignmentFilter) {
    return searchAssignments(filterAssignments(assignments, filter), this.searchInput());
  }

  /**
   * Returns the assignments in the order that the user has selected. The given assignments must
   * already be sorted by deadline.
   */
  private sorted(assignments: Assignment[]) {
    return this.sortType() === sortTypes[0] ? assignments : assignments.reverse();
  }

  protected async chooseFilter() {
    const filter = await this.dialogs.ask<AssignmentFilter>(
      'Filter Search Results',
      loadFilter,
      { filter: this.filter(), choices: this.choices() },
      { cssClass: 'fit' },
    );
    if (filter) this.filter.set(filter);
  }

  /** Returns the assignment's name, as displayed in the decision dialog. */
  protected nameOf(assignment: Assignment) {
    return nameOfSubject(assignmentSubject(assignment, this.differenceFinder()(assignment)));
  }

  /** Opens the page of the tapped assignment, and marks the assignment as read. */
  protected openTileView(assignment: Assignment) {
    const flags = this.actions.markAsRead(assignment);
    this.storage.localSet(StorageKeys.SELECTED_ASSIGNMENT, {
      assignment: { ...assignment, flags },
      selectedView: this.selectedView(),
    });
    void this.router.navigate(['/ag/v3/assignments', assignment.id]);
  }

  /**
   * Opens the page for deciding on several assignments at once. They must belong to the same
   * campaign, so the user selects one if the filter doesn't contain exactly one.
   */
  protected async goToEditPage() {
    const { filterCampaigns } = this.filter();
    const campaign =
      filterCampaigns.length === 1 ? filterCampaigns[0] : await this.chooseCampaign();
    if (campaign === undefined) return;
    this.searchField().searchNow();
    const filter = this.filter();
    const found = this.filterAndSearch(this.list.all(), {
      ...filter,
      filterCampaigns: [campaign],
    });
    const candidates = this.sorted(found);
    this.governance.assignmentsToEdit = candidates;
    this.bulkCandidates.saveForReload({
      ids: candidates.map(({ id }) => id),
      campaign,
      filterWords: activeFiltersText(filter, this.searchInput()),
    });
    await this.router.navigate(['/ag/v3/assignments/edit'], {
      queryParams: { selectedView: this.selectedView(), viewType: this.topMenuState() },
    });
  }

  private async chooseCampaign() {
    const campaigns = this.choices().userCampaigns.map((text) => ({ text }));
    return (await this.dialogs.showActionSheet('Select a campaign', campaigns))?.text;
  }

  protected async openExportSheet() {
    const mode = await this.exports.chooseExportMode();
    if (mode)
      await this.listExports.exportItems(
        mode,
        ...assignmentListExport(this.filtered(), this.filter()),
      );
  }
}
