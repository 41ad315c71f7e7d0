import type { ReportIdentifier } from '../../core/api/reports/legacy-report';
import { isReply } from '../../core/http/outcome';
import { compareNames } from '../sections';
import { modules, type LegacyReportModule } from './legacy-modules';
import { moduleReports } from './module-reports';

/** A report that the user may run. Requests must include all the fields that the server sent. */
export type DelegatedReport = ReportIdentifier;

/** Lists of items by module ID. */
export type ItemsByModule<Item> = Partial<Record<string, readonly Item[]>>;

/** Groups the reports by module, and removes the module's name from the names of its reports. */
export function toReportCatalogue(records: DelegatedReport[]) {
  const delegatedReports = records.map((record) => ({ ...record }));
  const sections = modules.map((module) => {
    const reports = reportsWithIds(delegatedReports, moduleReports[module.id]);
    for (const report of reports)
      report.localizedName = withoutModulePrefix(report.localizedName, module);
    return [module.id, reports] as const;
  });
  // Sort only after this loop, because a report in two modules is renamed for each of them.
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

/** Returns the modules that have reports whose names contain the text. */
export function catalogueSections(lists: ItemsByModule<DelegatedReport>, text = '') {
  const matchesText = ({ localizedName }: DelegatedReport) =>
    localizedName.toUpperCase().includes(text.toUpperCase());
  return modules
    .map((module) => ({ module, reports: lists[module.id]?.filter(matchesText) ?? [] }))
    .filter(({ reports }) => reports.length);
}

/** The user's own selection of reports. */
export interface CustomReportList {
  /**
   * IDs that are stored in the browser. They may include reports that the server currently doesn't
   * return.
   */
  customReports: ItemsByModule<string>;
  /** Reports that are displayed. */
  customReportStrucutre: ItemsByModule<DelegatedReport>;
}

/** Reads the user's selection from the stored value. Returns undefined if the value isn't valid. */
export function toCustomList(stored: unknown, allReports: ItemsByModule<DelegatedReport>) {
  const lists = Object.entries(isReply(stored) && !Array.isArray(stored) ? stored : {}).filter(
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

/** Adds a report to the end of its module, or removes it if it was selected. */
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
