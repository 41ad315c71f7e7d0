import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, map, of, skip, Subscription, switchMap, tap } from 'rxjs';
import { SharedDataService } from '../../core/cache/shared-data.service';
import { currentRunId } from '../../core/device/current-run';
import { onLogout } from '../../core/events/on-logout';
import { onScreen, onScreenChange } from '../../core/events/on-screen';
import { failureText } from '../../core/http/outcome';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { AppLauncher } from '../launch/app-launcher';
import { ApplyMetrics, withoutMetrics } from '../metrics';
import type { AppMetrics, SsoApp } from '../sso-app';
import { SsoAppsService } from '../sso-apps.service';
import { SsoService } from '../sso.service';
import { DashboardApps } from './dashboard-apps';

/**
 * Loads the dashboard's applications. Unlike data loaded with `pageResource`, they are kept while
 * the user visits another page. If that page changes the applications, they are reloaded in the
 * background.
 */
@Injectable()
export class DashboardLoader {
  private readonly launcher = inject(AppLauncher);
  private readonly sharedData = inject(SharedDataService);
  private readonly dashboardApps = inject(DashboardApps);
  private readonly sso = inject(SsoService);
  private readonly storage = inject(StorageService);

  readonly appsLoading = signal(true);
  /** Error message if loading failed, otherwise empty. */
  readonly failure = signal('');
  private hasMetrics = false;
  private readonly isOnScreen = onScreen();
  private tokenCheck = Subscription.EMPTY;
  private list = Subscription.EMPTY;
  /**
   * Search text from the URL. It is applied after the applications have loaded, because loading
   * them clears all filters.
   */
  private searchFromUrl = '';

  constructor() {
    inject(SsoAppsService)
      .appsUpdate.pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => {
        this.dashboardApps.clearAllFilters(true);
        this.load(true);
      });
    onScreenChange((isOnScreen) => isOnScreen || this.tokenCheck.unsubscribe());
    inject(DestroyRef).onDestroy(() => this.stop());
    onLogout(() => {
      this.stop();
      this.dashboardApps.setApps([]);
      this.dashboardApps.clearAllFilters();
    });
  }

  loadIfNeeded(text = '') {
    this.searchFromUrl = text.toLowerCase();
    const isEmpty = () => !this.dashboardApps.appsData().length;
    if (isEmpty()) this.showLoading();
    this.tokenCheck.unsubscribe();
    this.tokenCheck = this.sso.isTokenAlive().subscribe({
      next: (answer) => {
        console.log('Sso token alive:', answer);
        if (this.list.closed && (isEmpty() || !this.hasMetrics)) this.load(!isEmpty());
        else if (this.list.closed) this.afterLoad();
        this.fetchUserInfo();
      },
      error: (error: unknown) => {
        if (this.list.closed) this.finishLoading(isEmpty() ? failureText(error) : '');
      },
    });
  }

  /** Reloads the applications. The promise resolves when loading has succeeded or failed. */
  refresh() {
    this.showLoading();
    this.fetchUserInfo();
    this.dashboardApps.clearAllFilters();
    this.load();
    return new Promise<void>((ended) => this.list.add(ended));
  }

  /**
   * Loads the applications. Set `keepsPositions` if this happens without an action by the user. The
   * tiles then don't change their order while the user may be about to press one.
   */
  private load(keepsPositions = false) {
    this.list.unsubscribe();
    this.list = this.sso
      .getAppMetrics()
      .pipe(
        catchError(() => of(undefined)),
        tap((metricsData) => (this.hasMetrics = !!metricsData)),
        switchMap((metricsData) =>
          this.sso.getPortalData().pipe(map((apps) => withMetrics(apps, metricsData))),
        ),
      )
      .subscribe({
        next: (apps) => this.show(apps, keepsPositions),
        error: (error: unknown) => this.showFailure(error),
      });
  }

  private show(apps: SsoApp[], keepsPositions: boolean) {
    if (apps.length) this.sharedData.setFlag(2);
    const apple = apps.find(({ Name }) => Name?.includes('Apple'));
    const picture = { SmallImageFileName: 'assets/images/ASSO.png' };
    const shown = apps.map((app) => (app === apple ? { ...app, ...picture } : app));
    this.dashboardApps.setApps(shown, keepsPositions);
    this.finishLoading();
    this.afterLoad();
  }

  private afterLoad() {
    this.tryForward();
    this.applySearchFromUrl();
  }

  /** Shows an error and a retry button in place of the applications. */
  private showFailure(error: unknown) {
    // Clear the applications, so that the next visit to the page loads them again.
    this.dashboardApps.setApps([]);
    this.finishLoading(failureText(error));
  }

  /**
   * Opens the applications that the user has set to launch automatically. This happens only once
   * after each sign-in and each start of the browser, even with several tabs.
   */
  private tryForward() {
    // If the user has left the dashboard, wait until they return.
    if (!this.isOnScreen()) return;
    const currentRun = currentRunId();
    if (this.storage.localGet(StorageKeys.AUTO_SIGN_ON_DONE, false) === currentRun) return;
    this.storage.localSet(StorageKeys.AUTO_SIGN_ON_DONE, currentRun);
    void this.launcher.goToAppSite(
      ...this.dashboardApps.appsData().filter((app) => app.AutoSignOnEnabled),
    );
  }

  private applySearchFromUrl() {
    if (this.searchFromUrl) this.dashboardApps.searchInput.set(this.searchFromUrl);
    this.searchFromUrl = '';
  }

  private fetchUserInfo() {
    this.sso.getUserInfo().subscribe({
      next: (info) => {
        this.sharedData.setPortalViewOption(info?.portalViewOptions);
        this.sharedData.setAddAppOptions(info?.addAppOptions);
      },
      // Errors are ignored, because the dashboard doesn't display this data.
      error: () => undefined,
    });
  }

  private showLoading() {
    this.appsLoading.set(true);
    this.failure.set('');
  }

  private finishLoading(failure = '') {
    this.appsLoading.set(false);
    this.failure.set(failure);
  }

  private stop() {
    this.tokenCheck.unsubscribe();
    this.list.unsubscribe();
  }
}

function withMetrics(apps: SsoApp[], metricsData: { Value?: AppMetrics }[] | undefined) {
  if (!metricsData) return apps.map(withoutMetrics);
  const byId = new Map(metricsData.map(({ Value }) => [Value?.Id, Value] as const).reverse());
  return apps.map((app) => ApplyMetrics(app, byId.get(app.Id)));
}
