import type { SsoApp } from './sso-app';

const SEARCHED = ['Name', 'Description', 'Tags', 'EnterpriseTags'] as const;

type Searchable = Partial<Pick<SsoApp, (typeof SEARCHED)[number] | 'Hidden' | 'visited'>>;

/**
 * Returns the applications that match the search and the filters. Matches in the name come first,
 * followed by matches in the description and the tags.
 */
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
