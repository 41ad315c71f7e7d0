import {
  Component,
  computed,
  ElementRef,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronCollapseOutline, chevronExpandOutline } from 'ionicons/icons';
import { forkJoin, map, of, switchMap, type Observable } from 'rxjs';
import {
  ReportService,
  type ReportCategory,
  type ReportItem,
} from '../../core/api/reports/report.service';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { pageResource } from '../../core/http/page-resource';
import { AuthService } from '../../core/session/auth.service';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { compareNames, scrollToSection, toggledSection } from '../sections';
import { ReportCategoryComponent } from './report-category.component';
import { ReportDownloadListComponent } from './report-download-list.component';

const loadFilterPage = () => import('./report-filter.page').then((m) => m.ReportFilterPage);

/**
 * Lists the reports of the reporting server by category, and the reports that it has generated for
 * the user. For the main server's reports, see `LegacyReportsListPage`.
 */
@Component({
  selector: 'app-report-list',
  imports: [
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonRefresher,
    IonRefresherContent,
    IonSkeletonText,
    IonToolbar,
    LoadFailedComponent,
    ReportCategoryComponent,
    ReportDownloadListComponent,
    ScrollToHideDirective,
  ],
  templateUrl: './report-list.page.html',
  styleUrl: '../reports.scss',
})
export class ReportListPage {
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(DialogService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly reportService = inject(ReportService);
  private readonly downloads = viewChild(ReportDownloadListComponent);

  protected readonly loadingItems = [1, 2, 3, 4, 5];
  /**
   * Selected tab: all reports ("List"), or the reports that the user has generated ("Downloaded").
   */
  protected readonly topMenuState = signal<'List' | 'Downloaded'>('List');
  /** State of the "Expand All" button. The "List" and "Downloaded" tabs share this button. */
  protected readonly expandCollapseState = signal<'collapsed' | 'expanded'>('collapsed');
  protected readonly categoryIdsExpanded = signal<string[]>([]);
  protected readonly downloadedIdsExpanded = signal<string[]>([]);
  /** ID of the category that the user last selected in the toolbar. */
  protected readonly segment = signal<number | undefined>(undefined);

  protected readonly categories = pageResource({
    load: () => this.getReportCategories(),
    hidesErrorDialog: true,
  });
  /**
   * Categories in their displayed order. Both tabs share it: if the "Downloaded" tab moves the
   * categories with the newest reports to the top, the order on the other tab changes too.
   */
  protected readonly reportCategories = linkedSignal(() => this.categories.value() ?? []);
  protected readonly reports = pageResource({
    params: this.categories.value,
    load: (categories) => this.getReports(categories),
    failureText: () => 'An error occured while loading reports. Please try again.',
  });
  protected readonly isExpanded = computed(() => this.expandCollapseState() === 'expanded');

  constructor() {
    addIcons({ chevronCollapseOutline, chevronExpandOutline });
    onBackButton('/mainmenu');
    preload(loadFilterPage);
  }

  ionViewWillEnter() {
    this.topMenuState.set('List');
    this.segment.set(undefined);
    this.downloadedIdsExpanded.set([]);
    this.collapseAll();
  }

  private getReportCategories() {
    // The URL of the reporting server is part of the menu data. If the menu hasn't loaded yet, load
    // it first.
    const address: Observable<unknown> = this.auth.repBaseUrl
      ? of(true)
      : this.auth.getAuthMenuEntries();
    return address.pipe(
      switchMap(() => {
        if (!this.auth.repBaseUrl) throw new Error('There is no reporting server.');
        return this.reportService.getReportCategories();
      }),
    );
  }

  private getReports(categories: ReportCategory[]) {
    const lists = categories.map(({ id }) =>
      this.reportService
        .getReportsByCategory(id)
        .pipe(
          map((reports) => [id, reports.toSorted((a, b) => compareNames(a.name, b.name))] as const),
        ),
    );
    return (lists.length ? forkJoin(lists) : of([])).pipe(map((pairs) => new Map(pairs)));
  }

  protected expandAll() {
    const [open, prefix] = this.openSectionsOfTab();
    open.set(this.reportCategories().map(({ id }) => `${prefix}-${id}`));
    this.expandCollapseState.set('expanded');
  }

  protected collapseAll() {
    const [open] = this.openSectionsOfTab();
    open.set([]);
    this.expandCollapseState.set('collapsed');
  }

  private openSectionsOfTab() {
    return this.topMenuState() === 'List'
      ? ([this.categoryIdsExpanded, 'cat'] as const)
      : ([this.downloadedIdsExpanded, 'download'] as const);
  }

  /**
   * Expands or collapses a category. If all categories are now expanded or all are collapsed, the
   * "Expand All" button changes too.
   */
  protected setCategories(tappedSection: string) {
    const open = toggledSection(this.categoryIdsExpanded(), tappedSection);
    this.categoryIdsExpanded.set(open);
    if (!open.length) this.expandCollapseState.set('collapsed');
    if (open.length === this.reportCategories().length) this.expandCollapseState.set('expanded');
  }

  protected scroll({ id }: ReportCategory) {
    this.segment.set(id);
    this.categoryIdsExpanded.update((open) => [...new Set([...open, `cat-${id}`])]);
    scrollToSection(this.element, `category-${id}`, 250);
  }

  protected changeView(tab: 'List' | 'Downloaded', open: string[] = []) {
    this.topMenuState.set(tab);
    if (open.length) this.openSectionsOfTab()[0].set(open);
    void this.element.querySelector('ion-content')?.scrollToTop();
  }

  protected async goToFilterPage(report: ReportItem, category: ReportCategory) {
    const showDownloads = await this.dialogs.ask<true>(
      report.name,
      loadFilterPage,
      { report, category },
      // Don't close the dialog with Escape, because the user would lose the filter values.
      { cssClass: 'modal-fullscreen', backdropDismiss: false },
    );
    if (showDownloads) this.changeView('Downloaded', [`download-${category.id}`]);
  }

  protected refresh(refresher: HTMLIonRefresherElement) {
    this.downloads()?.notices.reload();
    void refresher.complete();
  }
}
