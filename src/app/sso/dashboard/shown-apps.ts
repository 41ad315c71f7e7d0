import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/vocabulary/storage-keys';
import type { AppId, SsoApp } from '../sso-app';
import { ssoAppsFilter } from '../sso-apps-filter';
import { SsoAppsService } from '../sso-apps.service';
import { hasTag, tagsOf } from '../tags';
import { alphabetically, sortAppsViewBy } from './app-order';
import { SsoFilter, type License, type Unit } from './sso-filter';

export const ALL_TAGS = 'All';

/** The dashboard's applications: which of them show, in which order, and which are open. */
@Injectable()
export class ShownApps {
  private readonly ssoAppsService = inject(SsoAppsService);
  private readonly storage = inject(StorageService);

  /** All of them, by name. */
  readonly appsData = signal<readonly SsoApp[]>([]);
  /** Those of the tag, in the order that was asked for last. A launch moves no tile under the pointer. */
  private readonly filteredPortalData = signal<readonly SsoApp[]>([]);

  readonly ssoFilter = new SsoFilter();
  readonly isAlphaSort = signal(false);
  /** Only those that were launched. */
  readonly isAppView = signal(false);
  readonly searchInput = linkedSignal(() => this.ssoAppsService.searchUpdate());
  /** ">" and the tag in force, by the tab that it was chosen on, when it has found something. */
  readonly myTagName = signal('');
  readonly enterpriseName = signal('');
  private tag = { text: ALL_TAGS, isMine: false };
  readonly panel = signal<'filter' | 'tags' | undefined>(undefined);

  readonly list = computed(() =>
    ssoAppsFilter(this.filteredPortalData(), this.searchInput(), this.isAppView(), true),
  );
  /** Whether some would show without the search and the filters. */
  readonly hasAny = computed(() => this.appsData().some((app) => !app.Hidden));
  readonly myTags = computed(() => tagsOf(this.appsData(), 'Tags'));
  readonly enterpriseTags = computed(() => tagsOf(this.appsData(), 'EnterpriseTags'));
  readonly openedApps = computed(() => this.appsData().filter((app) => app.visited).length);
  readonly isDataFiltered = computed(() => this.ssoFilter.activeLicense !== 'Launched');
  readonly isTagged = computed(() => !!(this.myTagName() || this.enterpriseName()));
  /** Whether a step back has something to undo here. */
  readonly isNarrowed = computed(
    () =>
      !!this.panel() ||
      this.isAppView() ||
      !!this.searchInput() ||
      this.isTagged() ||
      this.isDataFiltered(),
  );

  constructor() {
    // Another tab may have opened or closed some.
    fromEvent<StorageEvent>(window, 'storage')
      .pipe(takeUntilDestroyed())
      .subscribe(({ key }) => key === StorageKeys.OPENED_APPS && this.showOpened());
  }

  /** The person may have gone on with the former list meanwhile: the tag stays, and so do the marks of what is open. */
  take(apps: readonly SsoApp[]) {
    this.appsData.set(alphabetically(apps));
    this.showOpened();
    this.showTagged();
  }

  search(text: string) {
    this.ssoAppsService.OnSearchUpdated(text);
    this.searchInput.set(text);
  }

  sortApplications(isAlphaSort = this.isAlphaSort()) {
    this.isAlphaSort.set(isAlphaSort);
    const { activeLicense, activeUnit } = this.ssoFilter;
    this.filteredPortalData.update((apps) =>
      isAlphaSort ? alphabetically(apps) : sortAppsViewBy(apps, activeLicense, activeUnit),
    );
  }

  orderBy(license: License, unit?: Unit) {
    this.ssoFilter.activeLicense = license;
    if (unit) this.ssoFilter.activeUnit = unit;
    this.panel.set(undefined);
    this.sortApplications();
  }

  sortMyTags(text: string, isMine: boolean) {
    this.tag = { text, isMine };
    this.panel.set(undefined);
    this.search('');
    this.showTagged();
  }

  private showTagged() {
    const { text, isMine } = this.tag;
    const kept = this.appsData().filter((app) => text === ALL_TAGS || hasTag(app, text));
    const label = text !== ALL_TAGS && kept.length ? `>${text}` : '';
    this.filteredPortalData.set(kept);
    this.myTagName.set(isMine ? label : '');
    this.enterpriseName.set(isMine ? '' : label);
    this.sortApplications();
  }

  toggleAppView() {
    if (this.isAppView()) this.clearAllFilters();
    else if (this.openedApps()) this.isAppView.set(true);
  }

  clearAllFilters() {
    this.tag = { text: ALL_TAGS, isMine: false };
    this.myTagName.set('');
    this.enterpriseName.set('');
    this.panel.set(undefined);
    this.ssoFilter.activeLicense = 'Launched';
    this.isAppView.set(false);
    this.search('');
    this.filteredPortalData.set(this.appsData());
  }

  /** Gives the way to take that back. */
  markLaunched(id: AppId) {
    const before = this.appsData().find(({ Id }) => Id === id);
    if (!before) return () => undefined;
    const { visited = false, LastLoginDate, MetricsData } = before;
    this.mark(id, true, {
      LastLoginDate: new Date().toISOString(),
      MetricsData: { ...MetricsData, LastLoginDays: 0 },
    });
    return () => this.mark(id, visited, { LastLoginDate, MetricsData });
  }

  closeApp({ Id }: SsoApp) {
    this.mark(Id, false);
  }

  private mark(id: AppId, isOpen: boolean, fields: Partial<SsoApp> = {}) {
    // After a sign-out there is none, and nothing to keep.
    if (!this.appsData().some(({ Id }) => Id === id)) return;
    this.changeEach((app) => (app.Id === id ? { ...app, ...fields } : app));
    const others = this.openedIds().filter((each) => each !== id);
    this.storage.localSet(StorageKeys.OPENED_APPS, isOpen ? [...others, id] : others);
    this.showOpened();
  }

  private showOpened() {
    const opened = this.openedIds();
    this.changeEach((app) =>
      !!app.visited === opened.includes(app.Id) ? app : { ...app, visited: !app.visited },
    );
    if (this.isAppView() && !this.openedApps()) this.clearAllFilters();
  }

  private changeEach(change: (app: SsoApp) => SsoApp) {
    for (const list of [this.appsData, this.filteredPortalData])
      list.update((apps) => apps.map(change));
  }

  /** Those opened since the sign-in. */
  private openedIds() {
    return this.storage.localGet<AppId[]>(StorageKeys.OPENED_APPS) ?? [];
  }
}
