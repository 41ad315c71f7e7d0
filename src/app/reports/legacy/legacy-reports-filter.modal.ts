import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { map, Subscription } from 'rxjs';
import {
  LegacyDataType,
  type DrillDownMapping,
  type LegacyReportFilter,
  type ReportCell,
  type ReportDataRequest,
  type ReportTableFilter,
  type ReportTableQuery,
} from '../../core/api/reports/legacy-report';
import { PgService, type ReportMetadata } from '../../core/api/reports/pg.service';
import { ExportService } from '../../core/export/export.service';
import { DialogService } from '../../core/feedback/dialog.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageAction } from '../../core/http/page-action';
import { MessageConstants } from '../../core/constants/message-constants';
import { focusInvalidNumberField } from '../../shared/forms/number-field.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { MenuIconComponent } from '../../shared/menu-icon.component';
import { ReportConstants } from '../report-constants';
import { reportDialog } from '../report-dialog';
import { ReportFrameComponent } from '../report-frame.component';
import type { DelegatedReport } from './catalogue';
import { childFilters } from './drill-down';
import { LegacyFilterComponent } from './legacy-filter.component';
import type { LegacyReportModule } from './legacy-modules';
import { LegacyReportId } from './legacy-report-ids';
import { reportPages } from './report-pages';
import { ReportTableComponent, type Sort } from './report-table.component';
import { partitionsOf, visibleColumns, type Partition } from './table-columns';
import {
  areRangesValid,
  exportFilters,
  handleFilter,
  sortFilterDropdown,
  withCurrentDates,
  type FilterField,
} from './viewer-filters';
import { VIEWER_DIALOG_OPTIONS } from './viewer-dialog-options';

const locale = 'en';

/**
 * Dialog for filtering and exporting a legacy report, which comes from the main server. It displays
 * the rows of the report only if they link to other reports.
 */
@Component({
  selector: 'app-legacy-reports-filter-modal',
  imports: [
    IonButton,
    IonSpinner,
    LegacyFilterComponent,
    LoadFailedComponent,
    MenuIconComponent,
    ReportFrameComponent,
    ReportTableComponent,
  ],
  templateUrl: './legacy-reports-filter.modal.html',
  styleUrl: '../reports.scss',
})
export class LegacyReportsFilterModal implements OnInit {
  private readonly dialogs = inject(DialogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly exports = inject(ExportService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly pgService = inject(PgService);
  private readonly utility = inject(UtilityService);
  private readonly exporting = pageAction();
  protected readonly dialog = reportDialog();

  readonly reportIdentifier = input.required<DelegatedReport>();
  readonly module = input.required<LegacyReportModule>();
  /** Filter values, if the user opened this report by a link in another report. */
  readonly filterParams = input<ReportTableFilter[]>([]);

  protected readonly NO_FILTERS = ReportConstants.NO_FILTERS;
  /** Undefined until the report's metadata has loaded. */
  protected readonly tableName = signal<string | undefined>(undefined);
  protected readonly fields = signal<FilterField[]>([]);
  protected readonly hasVisibleFilters = computed(() => this.fields().some(({ show }) => show));
  private readonly filterResults = computed(() => this.fields().map(({ value }) => value));
  /** Names of the filters whose values determine the options of other filters. */
  private readonly impactFilters = new Set<string>();
  private subFilters = Subscription.EMPTY;
  /** Whether cells of this report link to other reports. Only then are the rows displayed. */
  private isDrilldown = false;

  protected readonly sort = signal<Sort>({ symbolicName: '', order: 'ASC' });
  protected readonly reportPages = reportPages(
    () => ({
      dataViewSort: `${this.sort().symbolicName} ${this.sort().order}`,
      filters: this.filterResults(),
    }),
    (query) => this.createRequest(query),
  );
  protected readonly partitions = computed(() => partitionsOf(this.reportIdentifier().keyId));
  protected readonly selectedPartition = signal<Partition>('Licenses');
  protected readonly columns = computed(() => {
    const table = this.reportPages.table();
    return table
      ? visibleColumns(table, this.reportIdentifier().keyId, this.selectedPartition())
      : [];
  });

  ngOnInit() {
    this.getReportMetadata();
  }

  private getReportMetadata() {
    this.pgService
      .getReportMetadata({ reportIdentifiers: [this.reportIdentifier()], locale })
      .pipe(
        // Read the table within the pipe. If the response has no table, the error handler below
        // then closes the dialog.
        map(([{ tables }]) => this.showReport(tables[0])),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({ error: (error: unknown) => void this.dialog.closeAsUnavailable(error) });
  }

  private showReport(table: ReportMetadata['tables'][number]) {
    this.sort.set({ symbolicName: table.columns[0].symbolicName ?? '', order: 'ASC' });
    this.fields.set((table.filters ?? []).map((filter) => this.handleFilter(filter)));
    this.tableName.set(table.tableName);
    const { keyId } = this.reportIdentifier();
    if (
      this.impactFilters.size &&
      keyId !== LegacyReportId.AUDIT_EVENTS_SSO_LAUNCHED_WEB_APP_BY_USER
    )
      this.getSubFilters();
    const links = table.drillDownReportIdAndFilterMappingsByColumnSymbolicName;
    this.isDrilldown = Object.keys(links ?? {}).length > 0;
    this.loadFirstPage(true);
  }

  private handleFilter(filter: LegacyReportFilter) {
    const { keyId } = this.reportIdentifier();
    const field = handleFilter(filter, {
      keyId,
      filterParams: this.filterParams(),
      now: new Date(),
    });
    if (filter.impactedBy && field.linkFilter) this.impactFilters.add(filter.impactedBy);
    return field;
  }

  /**
   * Updates a filter while the user is still editing it. The rows aren't reloaded yet. If the
   * filter is a date, they are removed, and the user loads new ones with "Load more...".
   */
  protected edit(field: FilterField, at: number) {
    this.fields.update((fields) => fields.with(at, field));
    if (field.filter.dataTypeName === LegacyDataType.DATE) this.reportPages.dropRows();
  }

  protected textInputChange(field: FilterField, at: number) {
    this.fields.update((fields) => fields.with(at, field));
    const { symbolicName, dataTypeName } = field.filter;
    if (dataTypeName === LegacyDataType.TEXT && this.impactFilters.has(symbolicName)) {
      this.subFilters.unsubscribe();
      if (field.value?.textValue !== '(All)') this.getSubFilters();
    }
    this.loadFirstPage(false);
  }

  private getSubFilters() {
    const query = { filters: this.filterResults(), dataViewRowFilter: null, dataViewSort: null };
    this.subFilters = this.pgService
      .getReportMetadataFilters(this.createRequest(query))
      .pipe(
        map((filters) => this.fields().map((field) => this.withNewOptions(field, filters))),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: (fields) => {
          this.fields.set(fields);
          if (this.reportPages.isBehind()) this.loadFirstPage(false);
        },
        // If the options can't be loaded, the filters keep their current options and values.
        error: () => undefined,
      });
  }

  private withNewOptions(field: FilterField, filters: LegacyReportFilter[]) {
    const newFilter = filters.find(
      ({ symbolicName }) => symbolicName === field.filter.symbolicName,
    );
    return newFilter
      ? this.handleFilter({ ...newFilter, dropDownListData: sortFilterDropdown(newFilter) })
      : field;
  }

  protected loadFirstPage(showLoader: boolean) {
    if (this.isDrilldown && this.validateRanges())
      this.reportPages.getPaginatedData(false, showLoader);
  }

  /**
   * Returns whether the date ranges are valid, and shows an error if one ends before it starts. For
   * such a range, the server would find no events and report everything as unused.
   */
  private validateRanges() {
    this.fields.update((fields) => fields.map((field) => withCurrentDates(field, new Date())));
    if (areRangesValid(this.fields())) return true;
    void this.utility.displayErrorAlert(MessageConstants.DATE_TO_GREAT_THAN_FROM);
    return false;
  }

  protected loadMore() {
    if (!this.reportPages.isLoading() && this.validateRanges())
      this.reportPages.getPaginatedData(true, false);
  }

  protected sortData(symbolicName: string) {
    this.sort.update((previousSort) => ({
      symbolicName,
      order:
        previousSort.symbolicName === symbolicName && previousSort.order === 'ASC' ? 'DESC' : 'ASC',
    }));
    this.loadFirstPage(true);
  }

  protected async goToNextDrilldown({ link, row }: { link: DrillDownMapping; row: ReportCell[] }) {
    const child = this.pgService.delegatedReports.find(({ keyId }) => keyId === link.childReportId);
    if (!child) return this.utility.displayErrorAlert(ReportConstants.REPORT_INEXISTENT);
    const filterParams = childFilters(link, this.reportPages.table()!.columns, row, new Date());
    await this.dialogs.open(
      child.localizedName,
      () => Promise.resolve(LegacyReportsFilterModal),
      { reportIdentifier: child, module: this.module(), filterParams },
      VIEWER_DIALOG_OPTIONS,
    );
  }

  protected async openExportSheet() {
    // The button can be pressed before the report has loaded, because the loading overlay blocks
    // clicks but not the keyboard.
    if (
      this.tableName() === undefined ||
      focusInvalidNumberField(this.element) ||
      !this.validateRanges()
    )
      return;
    const request = this.createRequest({
      filters: exportFilters(this.fields(), new Date()),
      dataViewSort: `${this.sort().symbolicName} ASC`,
      dataViewRowFilter: null,
    });
    await this.exporting.run(() => this.exports.openExportSheet(request));
  }

  private createRequest(query: ReportTableQuery): ReportDataRequest {
    const reportTableQueryParameters = { [this.tableName() ?? '']: query };
    return { reportIdentifier: this.reportIdentifier(), reportTableQueryParameters, locale };
  }
}
