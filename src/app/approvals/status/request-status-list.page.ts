/*
 * Shows past requests for a filter that comes from the dialog or, failing that, from the URL. The
 * filter determines which rows are loaded, while the search text and sort order only arrange them.
 * The heading and the text for an empty list derive from the same filter. Opening a row stores it
 * together with the filter, which the detail page needs to refresh the row.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { RequestStatusRow } from '../../core/api/approver/request-record';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { AuthService } from '../../core/session/auth.service';
import { savedDraft } from '../../core/storage/draft-store';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ListRowDirective } from '../../shared/list/list-slots.directive';
import { savedSearch } from '../../shared/list/saved-search';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { unpagedList } from '../../shared/list/unpaged-list';
import { accountOf } from '../../shared/people/person-name';
import { ServerIconComponent } from '../../shared/requests/sections/server-icon.component';
import type { StatusRecord } from './request-status-detail';
import {
  emptyText,
  headerLabel,
  requestStatusFilter,
  rowDateText,
  sortTypeArray,
  statusFilterOf,
  type StatusFilterResult,
  type SortType,
} from './status-filter';
import { statusRows } from './status-rows';

/**
 * Loads the dialog's code on demand. The constructor passes this function to `preload`, and
 * `chooseFilter` uses it again. Repeated imports of a module return the same instance, so the
 * second use doesn't evaluate it anew.
 */
const loadFilter = () =>
  import('./request-status-filter.modal').then((m) => m.RequestStatusFilterModal);

/**
 * Lists the requests submitted by or for a user, with their status. The user is either the
 * signed-in user or one of their direct reports.
 */
@Component({
  selector: 'app-request-status-list',
  imports: [
    IonIcon,
    IonItem,
    ListPageComponent,
    ListRowDirective,
    SearchFieldComponent,
    ServerIconComponent,
    SortButtonComponent,
  ],
  templateUrl: './request-status-list.page.html',
  styleUrl: './request-status-list.page.scss',
})
export class RequestStatusListPage {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  /**
   * Required, so reading it before the view has been created throws an error. The template must
   * always contain the search field.
   */
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly accountOf = accountOf;
  protected readonly dateText = rowDateText;
  protected readonly sortTypeArray = sortTypeArray;

  /**
   * `toSignal` starts with undefined if nothing has been emitted yet, which `filter` covers with
   * an empty object.
   */
  private readonly queryFilter = toSignal<StatusFilterResult>(inject(ActivatedRoute).queryParams);
  /** Filter selected in the dialog. */
  private readonly selectedFilter = savedDraft().field(
    'filter',
    (): StatusFilterResult | undefined => undefined,
    { memoryOnly: true },
  );
  /**
   * The sources aren't merged: the first one that exists is used as a whole. With
   * `statusType=inProcess` in the URL, a choice of access history in the dialog replaces the URL's
   * type and user together.
   */
  private readonly filter = computed(() =>
    this.filterOf(this.selectedFilter() ?? this.queryFilter() ?? {}),
  );
  protected readonly searchInput = savedSearch(this.searchField);
  protected readonly sortBy = signal<SortType>(sortTypeArray[0]);
  protected readonly list = unpagedList({
    query: this.filter,
    // Receives only the filter. The search text and the sort order are deliberately absent from
    // `query`, because `arrange` applies them to rows that are already loaded.
    load: (filter) => statusRows(this.approverService, filter),
    // The request ID isn't unique, because a request may have several rows, such as one for each
    // privilege.
    id: (row) => row,
    text: (row) =>
      [
        row.objectName,
        `(ID: ${row.requestId})`,
        row.actionDisplayText,
        row.statusDisplayText,
        accountOf({ domain: row.targetDomain, userId: row.targetUser }),
      ].join(' '),
    arrange: (rows) => requestStatusFilter(rows, this.searchInput(), this.sortBy().key),
  });
  protected readonly heading = computed(() => headerLabel(this.filter()));
  /**
   * If rows were loaded but none is displayed, the search has excluded them all. Otherwise the
   * filter itself has no results, and the text names that filter.
   */
  protected readonly empty = computed(() =>
    this.list.all().length ? 'No results match your search.' : emptyText(this.filter()),
  );
  /** Whether the page shows other requests than by default. */
  protected readonly isFiltered = computed(() => this.heading() !== headerLabel(this.filterOf({})));

  constructor() {
    preload(loadFilter);
    onBackButton('/mainmenu');
  }

  /**
   * Adds the signed-in user, who is used if the result doesn't name a valid choice. An empty
   * object gives the default filter, which `isFiltered` compares against.
   */
  private filterOf(result: StatusFilterResult) {
    return statusFilterOf(result, this.me());
  }

  /**
   * Without user data, both parts are empty strings, so callers don't need to handle a missing
   * user.
   */
  private me() {
    const user = this.auth.getDecodedUserData();
    return { domain: user?.UserPrimaryDomain ?? '', userId: user?.UserId ?? '' };
  }

  protected clearSearch() {
    // Clears the displayed text, while the next line clears the text that filters the rows. Both
    // are needed so that the field and the list agree.
    this.searchField().reset();
    this.searchInput.set('');
  }

  protected async chooseFilter() {
    // Passes on only the status type, so the dialog starts with the signed-in user even if the
    // list currently shows someone else.
    const inputs = { statusType: this.filter().statusType, me: this.me() };
    const result = await this.dialogs.ask<StatusFilterResult>(
      'Filter Search Results',
      loadFilter,
      inputs,
      { cssClass: 'fit' },
    );
    // A cancelled dialog returns nothing, and the previous filter stays in place.
    if (result) this.selectedFilter.set(result);
  }

  protected open(row: RequestStatusRow) {
    this.storage.localRemove(StorageKeys.APPROVER_DETAIL);
    // Must happen before the navigation, because the detail page reads this record. The `list`
    // entry also distinguishes the row from a notification's record.
    this.storage.localSet(StorageKeys.REQUEST_STATUS_DETAIL, {
      ...row,
      list: this.filter(),
    } satisfies StatusRecord);
    void this.router.navigate(['/approver/request-status', row.requestId]);
  }
}
