import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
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
  readonly panel = signal<'filter' | 'tags' | undefined>(undefined);

  readonly list = computed(() =>
    ssoAppsFilter(this.filteredPortalData(), this.searchInput(), this.isAppView(), true),
  );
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

  take(apps: readonly SsoApp[]) {
    this.appsData.set(alphabetically(apps));
    this.filteredPortalData.set(this.appsData());
    this.sortApplications();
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

  sortMyTags(tag: string, isMine: boolean) {
    const kept = this.appsData().filter((app) => tag === ALL_TAGS || hasTag(app, tag));
    const label = tag !== ALL_TAGS && kept.length ? `>${tag}` : '';
    this.filteredPortalData.set(kept);
    this.myTagName.set(isMine ? label : '');
    this.enterpriseName.set(isMine ? '' : label);
    this.panel.set(undefined);
    this.search('');
    this.sortApplications();
  }

  toggleAppView() {
    if (this.isAppView()) this.clearAllFilters();
    else if (this.openedApps()) this.isAppView.set(true);
  }

  clearAllFilters() {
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
    const marked = {
      ...before,
      visited: true,
      LastLoginDate: new Date().toISOString(),
      MetricsData: { ...before.MetricsData, LastLoginDays: 0 },
    };
    this.replace(before, marked);
    return () => this.replace(marked, before);
  }

  closeApp(app: SsoApp) {
    this.replace(app, { ...app, visited: false });
  }

  private replace(app: SsoApp, by: SsoApp) {
    for (const list of [this.appsData, this.filteredPortalData])
      list.update((apps) => apps.map((each) => (each === app ? by : each)));
    if (this.isAppView() && !this.openedApps()) this.clearAllFilters();
  }
}
