import type { SsoApp } from './sso-app';

const SEARCHED = ['Name', 'Description', 'Tags', 'EnterpriseTags'] as const;

type Searchable = Partial<Pick<SsoApp, (typeof SEARCHED)[number] | 'Hidden' | 'visited'>>;

/** What a page shows of a list. Those found by name come first, then by description, then by their tags. */
export function ssoAppsFilter<App extends Searchable>(
  apps: readonly App[] = [],
  search = '',
  onlyOpened = false,
  applyHidden = false,
) {
  const visibleApps = apps.filter((app) =>
    onlyOpened ? app.visited : !(applyHidden && app.Hidden),
  );
  if (!search) return visibleApps;
  const text = search.toLowerCase();
  const found = SEARCHED.flatMap((field) =>
    visibleApps.filter((app) => app[field]?.toLowerCase().includes(text)),
  );
  return [...new Set(found)];
}
