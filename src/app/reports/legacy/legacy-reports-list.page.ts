/*
 * Loads the report catalogue of the main server, keeps the user's own selection beside it and
 * derives the displayed lists from both. The tab decides whether `reportsByModule` reads all
 * reports or the own list, and the sections and chips follow from that. The search text narrows
 * the sections but not the chips. Changes to the selection go through `updateCustomList`, which
 * writes them to the storage and to the loaded catalogue, so that both stay in step. Opening a
 * report hands it to a lazily loaded dialog.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import {
  addCircleOutline,
  chevronDownOutline,
  removeCircle,
  removeCircleOutline,
} from 'ionicons/icons';
import { map, tap } from 'rxjs';
import { PgService } from '../../core/api/reports/pg.service';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { LoadingService } from '../../core/feedback/loading.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { failureText, isSessionOver, serverText } from '../../core/http/outcome';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { MenuIconComponent } from '../../shared/menu-icon.component';
import { isTokenRefused } from '../report-dialog';
import { scrollToSection, toggledSection } from '../sections';
import {
  defaultCustomList,
  catalogueSections,
  toCustomList,
  toReportCatalogue,
  withModuleReports,
  withReportToggled,
  type DelegatedReport,
  type CustomReportList,
} from './catalogue';
import { moduleOfColor, modules, type LegacyReportModule } from './legacy-modules';
import { moduleReports } from './module-reports';
import { VIEWER_DIALOG_OPTIONS } from './viewer-dialog-options';

/**
 * Shared by the preload in the constructor and by `goToFilterPage`. The module is fetched only
 * once, because a dynamic import that has succeeded is reused.
 */
const loadViewer = () =>
  import('./legacy-reports-filter.modal').then((m) => m.LegacyReportsFilterModal);

/**
 * Lists the reports of the main server. Users select reports in the "View" tab and open them in the
 * "List" tab. For the reporting server's reports, see `ReportListPage`.
 */
@Component({
  selector: 'app-legacy-reports-list',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonSkeletonText,
    IonToolbar,
    LoadFailedComponent,
    MenuIconComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
  ],
  templateUrl: './legacy-reports-list.page.html',
  styleUrls: ['../reports.scss', './legacy-reports-list.page.scss'],
})
export class LegacyReportsListPage {
  private readonly dialogs = inject(DialogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loading = inject(LoadingService);
  private readonly pgService = inject(PgService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  /**
   * Reading a required view query before the view exists throws an error, so use this only in
   * handlers such as `changeView`, not in the constructor.
   */
  private readonly searchField = viewChild.required(SearchFieldComponent);

  protected readonly moduleOfColor = moduleOfColor;
  protected readonly placeholders = [
    [1, 2],
    [1, 2, 3, 4, 5, 6],
  ];
  /**
   * Selected tab: the user's own list of reports ("List"), or all reports, from which the user can
   * add some to the list ("View").
   */
  protected readonly topMenuState = signal<'List' | 'View'>('List');
  /**
   * Id of the highlighted chip. It follows the chip or section that was last scrolled to by
   * `scroll`, not the user's own scrolling.
   */
  protected readonly selectedChip = signal('ag');
  protected readonly foldedModules = signal<string[]>([]);
  private readonly searchText = signal('');

  /**
   * The general error dialog is turned off because `getAllReports` opens its own through
   * `showFailure`, which can also lead back to the menu.
   */
  protected readonly catalogue = pageResource({
    load: () => this.getAllReports(),
    failureText: catalogueFailure,
    hidesErrorDialog: true,
  });
  /**
   * Falls back to an empty object while nothing is loaded, so the sections and chips can be
   * computed at any time.
   */
  private readonly reportsByModule = computed(() => {
    const { allReports, own } = this.catalogue.value() ?? {};
    return (this.topMenuState() === 'View' ? allReports : own?.customReportStrucutre) ?? {};
  });
  protected readonly sections = computed(() =>
    catalogueSections(this.reportsByModule(), this.searchText()),
  );
  /**
   * Calls `catalogueSections` without the search text, so chips don't disappear while the user
   * types. In the "View" tab, one module with reports is enough to show the chips of all modules.
   * In the "List" tab, only modules with selected reports get one.
   */
  protected readonly moduleChips = computed(() => {
    const modulesWithReports = catalogueSections(this.reportsByModule()).map(
      ({ module }) => module,
    );
    return modulesWithReports.length && this.topMenuState() === 'View'
      ? modules
      : modulesWithReports;
  });

  constructor() {
    addIcons({ addCircleOutline, chevronDownOutline, removeCircle, removeCircleOutline });
    onBackButton(() => this.backPage());
    preload(loadViewer);
  }

  /**
   * Ionic calls this each time the page is about to be shown, including a return to a page that it
   * kept in memory. The constructor doesn't run again then.
   */
  ionViewWillEnter() {
    this.foldedModules.set([]);
  }

  private getAllReports() {
    return this.pgService.getDelegatedReports().pipe(
      map((records) => {
        const { delegatedReports, allReports } = toReportCatalogue(records);
        // Kept on the service as well, so it is replaced on each successful load.
        this.pgService.delegatedReports = delegatedReports;
        // The stored value holds only report ids by module, so it is combined with the reports
        // that the server has just delivered.
        const stored = toCustomList(this.storage.localGet(StorageKeys.PG_REPORT_LIST), allReports);
        // Without a usable stored list, the default ids are saved and the default list is
        // displayed. A list that could be read is left as it is, even if the user has emptied it.
        if (!stored) this.storage.localSet(StorageKeys.PG_REPORT_LIST, moduleReports);
        return { allReports, own: stored ?? defaultCustomList(allReports) };
      }),
      tap({ error: (error: unknown) => void this.showFailure(error) }),
    );
  }

  private async showFailure(error: unknown) {
    // These failures get no dialog from this page: a refused token, an ended session and a missing
    // internet connection.
    if (isTokenRefused(error) || isSessionOver(error) || !this.utility.internetConnected()) return;
    // The page is left only if the dialog is answered with a truthy value. Otherwise the user
    // stays here.
    if (await this.utility.ask({ type: 'error', message: catalogueFailure(error) }))
      this.backPage();
  }

  protected changeView(tab: 'List' | 'View') {
    this.foldedModules.set([]);
    // Must come before the search for the first section below, because `reportsByModule` depends
    // on the selected tab.
    this.topMenuState.set(tab);
    this.searchField().reset();
    // Set directly rather than through `onInput`, which ignores changes while the loader is
    // showing.
    this.searchText.set('');
    // Finds the first of these modules that the new tab contains. If the own list has only `user`
    // and `sso`, that is `user`. If it has none of the four, nothing is scrolled.
    const first = ['ag', 'password', 'user', 'sso'].find((id) => this.reportsByModule()[id]);
    if (first) this.scroll(first);
    this.selectedChip.set('ag');
  }

  protected scroll(moduleId: string) {
    this.selectedChip.set(moduleId);
    scrollToSection(this.element, moduleId, 200);
  }

  protected hideCollapse(moduleId: string) {
    this.foldedModules.update((ids) => toggledSection(ids, moduleId));
  }

  /**
   * Text that arrives while the loader is showing is dropped, not applied later.
   */
  protected onInput(text: string) {
    if (!this.loading.isLoaderShowing()) this.searchText.set(text);
  }

  protected customReportIds(moduleId: string) {
    return this.catalogue.value()?.own.customReports[moduleId];
  }

  /**
   * Compares numbers, not ids: 3 selected of 5 gives true, 5 of 5 gives false. A module without a
   * selection counts as 0. The id must be a key of `moduleReports`, or reading its length throws.
   */
  protected hasMissingReports(moduleId: string) {
    return (this.customReportIds(moduleId)?.length ?? 0) < moduleReports[moduleId].length;
  }

  protected toggleReport(report: DelegatedReport, moduleId: string) {
    this.updateCustomList((own) => withReportToggled(own, moduleId, report));
  }

  /**
   * Adding replaces the module's selection with the complete set of ids from `moduleReports` and
   * the reports from the catalogue. Removing replaces it with two empty lists, so ids and reports
   * stay matched.
   */
  protected addRemoveAll(moduleId: string, isAdded: boolean) {
    const reports = this.catalogue.value()?.allReports[moduleId] ?? [];
    this.updateCustomList((own) =>
      isAdded
        ? withModuleReports(own, moduleId, moduleReports[moduleId], reports)
        : withModuleReports(own, moduleId, [], []),
    );
    // The pressed button disappears, so focus the module's heading.
    this.element.querySelector<HTMLElement>(`button#${moduleId}`)?.focus();
  }

  /**
   * Only the ids are stored. The reports themselves come from the server on the next load.
   * `change` should return a new list instead of altering the one it gets.
   */
  private updateCustomList(change: (own: CustomReportList) => CustomReportList) {
    this.catalogue.update(({ allReports, own }) => {
      const changed = change(own);
      this.storage.localSet(StorageKeys.PG_REPORT_LIST, changed.customReports);
      return { allReports, own: changed };
    });
  }

  protected goToFilterPage(reportIdentifier: DelegatedReport, module: LegacyReportModule) {
    const inputs = { reportIdentifier, module };
    return this.dialogs.open(
      reportIdentifier.localizedName,
      loadViewer,
      inputs,
      VIEWER_DIALOG_OPTIONS,
    );
  }

  private backPage() {
    void this.router.navigateByUrl('/mainmenu');
  }
}

/**
 * Returns the server's error message, followed by the HTTP status. If the server sent an HTML page,
 * returns a general message. Status 403 has its own message.
 */
function catalogueFailure(error: unknown) {
  // Errors without a real HTTP answer, including status 0 for a failed connection, get the general
  // text without a number.
  if (!(error instanceof HttpErrorResponse) || error.status < 400) return failureText(error);
  const body: unknown = error.error;
  // A text body counts as HTML if its first character after any white space is `<`. Such a body is
  // passed over in favour of what `serverText` finds.
  const serverMessage = typeof body === 'string' && !/^\s*</.test(body) ? body : serverText(error);
  const text =
    error.status === 403 ? "User doesn't have permission to access this module." : serverMessage;
  // The body "Not available" with status 500 becomes "Not available(500)". An empty message is
  // replaced by the general text, and the status still follows.
  return `${text || failureText(error)}(${error.status})`;
}
