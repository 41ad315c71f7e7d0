import type { ReportIdentifier } from '../../core/api/reports/legacy-report';
import { isObject } from '../../core/http/outcome';
import { compareNames } from '../sections';
import { modules, type LegacyReportModule } from './legacy-modules';
import { moduleReports } from './module-reports';

/**
 * A report that the user may run. Requests must contain all its fields as the server returned them.
 */
export type DelegatedReport = ReportIdentifier;

/** Lists of items by module ID. */
export type ItemsByModule<Item> = Partial<Record<string, readonly Item[]>>;

/**
 * Groups the reports by module. If the name of a report starts with the module's name, that part is
 * removed.
 */
export function toReportCatalogue(records: DelegatedReport[]) {
  const delegatedReports = records.map((record) => ({ ...record }));
  const sections = modules.map((module) => {
    const reports = reportsWithIds(delegatedReports, moduleReports[module.id]);
    for (const report of reports)
      report.localizedName = withoutModulePrefix(report.localizedName, module);
    return [module.id, reports] as const;
  });
  // Sort the reports only after all of them are renamed. A report that belongs to two modules is
  // the same object in both lists, so the second module can still change its name.
  for (const [, reports] of sections)
    reports.sort((a, b) => compareNames(a.localizedName, b.localizedName));
  return { delegatedReports, allReports: withoutEmpty(Object.fromEntries(sections)) };
}

function withoutModulePrefix(
  localizedName: string | null,
  { name, shortName }: LegacyReportModule,
) {
  const prefixes = localizedName === name ? [] : [`${name}: `, `${shortName}: `];
  return [...prefixes, 'Spring 2021: ', 'Spring 2021: ', 'Spring 2021 '].reduce(
    (rest, words) => rest.replace(words, ''),
    localizedName ?? '',
  );
}

function reportsWithIds(reports: readonly DelegatedReport[] = [], keyIds: readonly string[]) {
  return keyIds.flatMap((id) => reports.find(({ keyId }) => keyId === id) ?? []);
}

function withoutEmpty<Item>(lists: ItemsByModule<Item>): ItemsByModule<Item> {
  return Object.fromEntries(Object.entries(lists).filter(([, list]) => list?.length));
}

/**
 * Returns each module with its reports whose names contain the text. Modules without such reports
 * are omitted.
 */
export function catalogueSections(lists: ItemsByModule<DelegatedReport>, text = '') {
  const matchesText = ({ localizedName }: DelegatedReport) =>
    localizedName.toUpperCase().includes(text.toUpperCase());
  return modules
    .map((module) => ({ module, reports: lists[module.id]?.filter(matchesText) ?? [] }))
    .filter(({ reports }) => reports.length);
}

/** The reports that the user has selected for the "List" tab. */
export interface CustomReportList {
  /**
   * IDs of the selected reports, as stored in the browser. The server may currently not return all
   * of these reports.
   */
  customReports: ItemsByModule<string>;
  /** The selected reports that the server returned. Only these are displayed. */
  customReportStrucutre: ItemsByModule<DelegatedReport>;
}

/**
 * Converts the stored value to the user's selection of reports. Returns undefined if the value
 * isn't valid.
 */
export function toCustomList(stored: unknown, allReports: ItemsByModule<DelegatedReport>) {
  const lists = Object.entries(isObject(stored) && !Array.isArray(stored) ? stored : {}).filter(
    (entry): entry is [string, string[]] => Array.isArray(entry[1]),
  );
  if (!lists.length) return undefined;
  const shown = lists.map(([id, keyIds]) => [id, reportsWithIds(allReports[id], keyIds)] as const);
  return {
    customReports: Object.fromEntries(lists),
    customReportStrucutre: withoutEmpty(Object.fromEntries(shown)),
  } satisfies CustomReportList;
}

export function defaultCustomList(allReports: ItemsByModule<DelegatedReport>): CustomReportList {
  return { customReports: withoutEmpty(moduleReports), customReportStrucutre: allReports };
}

/** Replaces the selected reports of a module. If there are none, the module is removed. */
export function withModuleReports(
  customList: CustomReportList,
  moduleId: string,
  keyIds: readonly string[],
  reports: readonly DelegatedReport[],
): CustomReportList {
  const customReports: ItemsByModule<string> = { ...customList.customReports, [moduleId]: keyIds };
  if (!keyIds.length) delete customReports[moduleId];
  const shown = { ...customList.customReportStrucutre, [moduleId]: reports };
  return { customReports, customReportStrucutre: withoutEmpty(shown) };
}

/** Adds a report to the user's selection. If it's already selected, removes it. */
export function withReportToggled(
  customList: CustomReportList,
  moduleId: string,
  report: DelegatedReport,
) {
  const keyIds = customList.customReports[moduleId] ?? [];
  const reports = customList.customReportStrucutre[moduleId] ?? [];
  return keyIds.includes(report.keyId)
    ? withModuleReports(
        customList,
        moduleId,
        keyIds.filter((keyId) => keyId !== report.keyId),
        reports.filter(({ keyId }) => keyId !== report.keyId),
      )
    : withModuleReports(customList, moduleId, [...keyIds, report.keyId], [...reports, report]);
}
