import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { currentRunId } from '../../core/device/current-run';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';
import { createRecentMoveCheck } from '../../shared/list/recent-move-check';
import type { AppId, SsoApp } from '../sso-app';
import { ssoAppsFilter } from '../sso-apps-filter';
import { SsoAppsService } from '../sso-apps.service';
import { hasTag, tagsOf } from '../tags';
import { sortByName, sortAppsViewBy } from './app-order';
import { SsoFilter, type License, type Unit } from './sso-filter';

export const ALL_TAGS = 'All';

interface OpenedApps {
  run: string;
  ids: AppId[];
}

/**
 * Manages the applications on the dashboard: which ones are displayed, in which order, and which
 * ones are open.
 */
@Injectable()
export class DashboardApps {
  private readonly ssoAppsService = inject(SsoAppsService);
  private readonly storage = inject(StorageService);

  private readonly apps = signal<readonly SsoApp[]>([]);
  /**
   * IDs of the applications that the user has opened since signing in or starting the browser, in
   * any tab.
   */
  private readonly openedIds = signal<readonly AppId[]>([]);
  private readonly tag = signal({ text: ALL_TAGS, isMine: false });
  /**
   * IDs of all applications in the order of their tiles. Launching an application doesn't update
   * this order, because its tile would then move under the pointer.
   */
  private readonly order = signal<readonly AppId[]>([]);

  /** All applications, sorted by name. */
  readonly appsData = computed(() => {
    const opened = new Set(this.openedIds());
    return this.apps().map((app) => (opened.has(app.Id) ? { ...app, visited: true } : app));
  });
  /** Applications with the active tag, in their current order. */
  private readonly filteredPortalData = computed(() => {
    const { text } = this.tag();
    const positions = new Map(this.order().map((id, place) => [id, place]));
    const positionOf = ({ Id }: SsoApp) => positions.get(Id) ?? positions.size;
    return this.appsData()
      .filter((app) => text === ALL_TAGS || hasTag(app, text))
      .sort((one, other) => positionOf(one) - positionOf(other));
  });

  /**
   * Whether tiles have just moved, for example because the user has hidden an application. A tap
   * may then be meant for another tile.
   */
  readonly haveTilesMoved = createRecentMoveCheck(
    computed(() =>
      this.filteredPortalData()
        .flatMap(({ Hidden, Id }) => (Hidden ? [] : Id))
        .join(),
    ),
  );

  readonly ssoFilter = new SsoFilter();
  readonly isAlphaSort = signal(false);
  /** Whether to show only opened applications. */
  readonly isAppView = signal(false);
  readonly searchInput = linkedSignal(() => this.ssoAppsService.searchUpdate());
  /**
   * Active tag with a leading ">", such as ">Finance". Empty if the user didn't select the tag
   * under "My Tags", or if no application has it.
   */
  readonly myTagName = computed(() => (this.tag().isMine ? this.tagName() : ''));
  readonly enterpriseName = computed(() => (this.tag().isMine ? '' : this.tagName()));
  readonly panel = signal<'filter' | 'tags' | undefined>(undefined);

  readonly list = computed(() =>
    ssoAppsFilter(this.filteredPortalData(), this.searchInput(), this.isAppView(), true),
  );
  /** Whether the user has any visible applications, regardless of the search and the filters. */
  readonly hasAppsWithoutFilters = computed(() => this.appsData().some((app) => !app.Hidden));
  readonly myTags = computed(() => tagsOf(this.appsData(), 'Tags'));
  readonly enterpriseTags = computed(() => tagsOf(this.appsData(), 'EnterpriseTags'));
  readonly openedApps = computed(() => this.appsData().filter((app) => app.visited).length);
  /**
   * Whether the user has selected a metric to sort by in the "Filter" panel. This panel doesn't
   * hide any applications.
   */
  readonly isDataFiltered = computed(() => this.ssoFilter.activeLicense !== 'Launched');
  readonly isTagged = computed(() => !!this.tagName());
  /** Whether the back button clears the filters instead of leaving the page. */
  readonly hasActiveFilter = computed(
    () =>
      !!this.panel() ||
      this.isAppView() ||
      !!this.searchInput() ||
      this.isTagged() ||
      this.isDataFiltered(),
  );

  constructor() {
    // Update the opened applications when the user opens or closes one in another tab.
    fromEvent<StorageEvent>(window, 'storage')
      .pipe(takeUntilDestroyed())
      .subscribe(({ key }) => key === StorageKeys.OPENED_APPS && this.showOpened());
  }

  /**
   * Replaces the applications. The active tag and the opened applications are kept, because the
   * user may have changed them while the list was loading.
   */
  setApps(apps: readonly SsoApp[], keepsPositions = false) {
    this.apps.set(sortByName(apps));
    this.showOpened();
    if (!keepsPositions) this.sortApplications();
  }

  search(text: string) {
    this.ssoAppsService.OnSearchUpdated(text);
    this.searchInput.set(text);
  }

  sortApplications(isAlphaSort = this.isAlphaSort()) {
    this.isAlphaSort.set(isAlphaSort);
    const { activeLicense, activeUnit } = this.ssoFilter;
    this.setOrder(
      isAlphaSort ? this.apps() : sortAppsViewBy(this.apps(), activeLicense, activeUnit),
    );
  }

  private setOrder(apps: readonly SsoApp[]) {
    this.order.set(apps.map(({ Id }) => Id));
  }

  /**
   * Sorts the applications by a license metric, such as their costs, and highlights it on the
   * tiles. "Launched" is the default: the applications that the user opened last come first.
   */
  sortByLicenseMetric(license: License, unit?: Unit) {
    this.ssoFilter.activeLicense = license;
    if (unit) this.ssoFilter.activeUnit = unit;
    this.panel.set(undefined);
    this.sortApplications();
  }

  sortMyTags(text: string, isMine: boolean) {
    this.tag.set({ text, isMine });
    this.panel.set(undefined);
    this.search('');
    this.sortApplications();
  }

  private tagName() {
    const { text } = this.tag();
    return text !== ALL_TAGS && this.filteredPortalData().length ? `>${text}` : '';
  }

  toggleAppView() {
    if (this.isAppView()) this.clearAllFilters();
    else if (this.openedApps()) this.isAppView.set(true);
  }

  /**
   * Clears the search and all filters. Set `keepsPositions` if this happens without an action by
   * the user. The tiles then don't change their order while the user may be about to press one.
   */
  clearAllFilters(keepsPositions = false) {
    this.tag.set({ text: ALL_TAGS, isMine: false });
    this.panel.set(undefined);
    this.ssoFilter.activeLicense = 'Launched';
    this.isAppView.set(false);
    this.search('');
    if (!keepsPositions) this.setOrder(this.apps());
  }

  /** Marks an application as open. Returns a function that undoes this if the launch fails. */
  markLaunched(id: AppId) {
    const previous = this.apps().find(({ Id }) => Id === id);
    if (!previous) return () => undefined;
    const { LastLoginDate, MetricsData } = previous;
    const wasOpen = this.openedIds().includes(id);
    this.setOpened(id, true, {
      LastLoginDate: new Date().toISOString(),
      MetricsData: { ...MetricsData, LastLoginDays: 0 },
    });
    return () => this.setOpened(id, wasOpen, { LastLoginDate, MetricsData });
  }

  /** Removes the mark of an opened application. Doesn't close its window. */
  closeApp({ Id }: SsoApp) {
    this.setOpened(Id, false);
  }

  private setOpened(id: AppId, isOpen: boolean, fields: Partial<SsoApp> = {}) {
    // After a logout, the list is empty. Don't store anything then, because the next user would see
    // it.
    if (!this.apps().some(({ Id }) => Id === id)) return;
    this.apps.update((apps) => apps.map((app) => (app.Id === id ? { ...app, ...fields } : app)));
    const others = this.storedIds().filter((each) => each !== id);
    const ids = isOpen ? [...others, id] : others;
    this.storage.localSet(StorageKeys.OPENED_APPS, {
      run: currentRunId(),
      ids,
    } satisfies OpenedApps);
    this.showOpened();
  }

  private showOpened() {
    this.openedIds.set(this.storedIds());
    if (this.isAppView() && !this.openedApps()) this.clearAllFilters();
  }

  private storedIds() {
    const opened = this.storage.localGet<OpenedApps>(StorageKeys.OPENED_APPS);
    return opened?.run === currentRunId() ? opened.ids : [];
  }
}
