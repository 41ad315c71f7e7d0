import { Component, inject, signal, viewChild, ViewEncapsulation } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { add } from 'ionicons/icons';
import { PhoneShell } from '../../core/device/phone-shell';
import { onBackButton } from '../../core/events/on-screen';
import { preload } from '../../core/events/preload';
import { ExportService } from '../../core/export/export.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { AppLauncher } from '../launch/app-launcher';
import { InAppLaunch } from '../launch/in-app-launch';
import type { SsoApp } from '../sso-app';
import { showSharedSearch } from '../sso-apps.service';
import { SsoEditNoAppsComponent } from '../sso-edit-no-apps.component';
import { loadBadgeExplanation } from '../tile/icon-tile.component';
import { SIZES, views, type View } from '../views';
import { appsDocument, appSheetRow } from './apps-export';
import { FilterPanelComponent } from './filter-panel.component';
import { DashboardLoader } from './dashboard-loader';
import { ALL_TAGS, DashboardApps } from './dashboard-apps';
import { SsoDetailListComponent } from './sso-detail-list.component';
import { SsoIconListComponent } from './sso-icon-list.component';
import { SsoListListComponent } from './sso-list-list.component';
import { TagPanelComponent } from './tag-panel.component';

/** Shows the user's applications ("My Apps"), which open with one tap. */
@Component({
  selector: 'app-sso-app-list',
  imports: [
    FilterPanelComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    LoadFailedComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
    SsoDetailListComponent,
    SsoEditNoAppsComponent,
    SsoIconListComponent,
    SsoListListComponent,
    TagPanelComponent,
  ],
  providers: [AppLauncher, InAppLaunch, DashboardLoader, DashboardApps],
  templateUrl: './sso-app-list.page.html',
  styleUrl: '../tiles.scss',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'my-apps', '[class.board]': '!dashboardApps.panel()' },
})
export class SsoAppListPage {
  private readonly inAppLaunch = inject(InAppLaunch);
  private readonly exportService = inject(ExportService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  protected readonly isPhone = inject(PhoneShell).isPhone;
  protected readonly launcher = inject(AppLauncher);
  /** Loads the applications. The server calls the list of a user's applications "portal". */
  protected readonly portal = inject(DashboardLoader);
  protected readonly dashboardApps = inject(DashboardApps);

  private readonly searchControl = viewChild(SearchFieldComponent);
  protected readonly views = views;
  /** The selected view. */
  protected readonly viewState = signal(this.storedView());
  /** Zoom step of the tiles. */
  protected readonly viewButtonClickCount = signal(0);
  /**
   * Whether the search field has the focus on a phone. The footer is then hidden, because it would
   * appear right above the keyboard.
   */
  protected readonly isSearchFocused = signal(false);
  protected readonly tagSelection = signal(ALL_TAGS);
  /** Whether `tagSelection` is one of the user's own tags, not one of the company. */
  protected readonly isMyTagSelected = signal(false);

  constructor() {
    addIcons({ add });
    preload(loadBadgeExplanation);
    this.dashboardApps.clearAllFilters();
    this.showView(this.viewState());
    showSharedSearch(this.searchControl);
    onBackButton(() => {
      if (this.dashboardApps.hasActiveFilter()) this.dashboardApps.clearAllFilters();
      else void this.router.navigateByUrl('/mainmenu');
    });
  }

  ionViewWillEnter() {
    this.viewButtonClickCount.set(0);
    this.load();
  }

  protected goToApp(app: SsoApp) {
    if (!this.dashboardApps.haveTilesMoved()) void this.launcher.goToAppSite(app);
  }

  protected closeApp(app: SsoApp) {
    this.dashboardApps.closeApp(app);
    this.inAppLaunch.clearLastUrl(app);
  }

  protected load() {
    // Links can open this page with a search. The `text` parameter contains the search text.
    this.portal.loadIfNeeded(this.route.snapshot.queryParamMap.get('text') ?? '');
  }

  protected async refresh(refresher: HTMLIonRefresherElement) {
    await this.portal.refresh();
    await refresher.complete();
  }

  /** Switches to a view. If the view is already active, enlarges its tiles by one step. */
  protected zoomScreen(view: View) {
    if (view === this.viewState()) this.viewButtonClickCount.update((zoom) => (zoom + 1) % SIZES);
    else this.showView(view);
  }

  private showView(view: View) {
    this.viewState.set(view);
    this.storage.localSet(StorageKeys.SSO_HOME_VIEW, view.name);
    // The icon view doesn't show license metrics, so don't sort the applications by them.
    if (view.name === 'icon') this.dashboardApps.sortByLicenseMetric('Launched');
  }

  private storedView() {
    const stored = this.storage.localGet(StorageKeys.SSO_HOME_VIEW, false);
    return views.find(({ name }) => name === stored) ?? views[0];
  }

  protected goToAdd() {
    const lettersOnly = (label: string) => label.replace(/[^a-z ]/gi, '');
    // `sort` is the active tag if it's one of the user's own tags, and `eprise` if it's one of the
    // company ("enterprise"). The page for adding applications only reads the view.
    const queryParams = {
      [this.viewState().query]: true,
      sort: lettersOnly(this.dashboardApps.myTagName()),
      eprise: lettersOnly(this.dashboardApps.enterpriseName()),
    };
    void this.router.navigate(['/sso/add'], { queryParams });
  }

  /**
   * Opens the page for editing applications, with the form for the credentials of `app`. If the
   * credentials are shared, the form doesn't open, because users can't edit them.
   */
  protected goToEditApp(app?: SsoApp) {
    const isOwn = app && !app.SharedCredentials;
    const queryParams = isOwn ? { appId: app.Id, hasCredentials: !!app.CredentialsPopulated } : {};
    void this.router.navigate(['/sso/edit'], { queryParams });
  }

  protected async export() {
    const mode = await this.exportService.chooseExportMode();
    if (!mode) return;
    const apps = this.dashboardApps.list();
    await this.exportService.handleExportContext(mode, () => appsDocument(apps), 'sso_apps', [
      { wb: 'SSO', values: apps.map(appSheetRow) },
    ]);
  }
}
