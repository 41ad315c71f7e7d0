/*
 * Computes the rows, filters and drill-down links of sample reports from the users and a made-up
 * list of applications. Each entry of `legacyReports` has functions that receive the requested
 * filters. License usage and usage by user both read `launches` through `launchesOf`, so their
 * numbers agree. Cells have no names: their order in a row must match the order of `columns`, so
 * change both together.
 */
import {
  ChildFilterType,
  LegacyDataType,
  ParentValueSource,
  type ChildFilterMapping,
  type DrillDowns,
  type LegacyReportFilter,
  type ReportCell,
  type ReportTableFilter,
} from '../../src/app/core/api/reports/legacy-report.ts';
import { state } from '../state.ts';
import { daysFromNow } from './dates.ts';
import { people } from './people.ts';

const { BOOLEAN, DATE, TEXT } = LegacyDataType;
const NUMBER = 'System.Int32';

/** Filters of a request, by name. */
export type RequestedFilters = Partial<Record<string, ReportTableFilter>>;

export interface LegacyReport {
  keyId: string;
  localizedName: string;
  /** Data type of each column, by the column's symbolic name. */
  columns: Record<string, string>;
  /**
   * Receives the current filters, because the choices in one filter can depend on the value of
   * another.
   */
  filters: (asked: RequestedFilters) => LegacyReportFilter[];
  rows: (asked: RequestedFilters) => ReportCell[][];
  /**
   * Drill-downs by the symbolic name of the column whose cells have the link.
   */
  links?: (asked: RequestedFilters) => DrillDowns;
}

/** Converts "LicensesOwned" to "Licenses Owned". */
export const inWords = (name: string) => name.replace(/(?<=[a-z])(?=[A-Z])/g, ' ');

/**
 * Nine subjects times five kinds give 45 applications with the IDs 7001 to 7045. Licenses owned
 * range from 5 to 40 in steps of 5: "Berth Ledger" is at index 1, so it has ID 7002 and 5 + 7 * 5
 * = 40 licenses.
 */
const applications = [
  'Berth',
  'Cargo',
  'Crane',
  'Crew',
  'Customs',
  'Fleet',
  'Gate',
  'Pilot',
  'Tide',
]
  .flatMap((thing) =>
    ['Desk', 'Ledger', 'Map', 'Planner', 'Watch'].map((kind) => `${thing} ${kind}`),
  )
  .map((name, at) => ({ id: String(7001 + at), name, owned: 5 + ((at * 7) % 8) * 5 }));

/** A sample of users from both domains, small enough to check results by hand. */
const users = () => people().filter(({ number }) => number % 41 === 1);

/** Last launch of each application by each user. Every ninth application was never launched. */
const launches = state(() =>
  applications.flatMap((application, at) =>
    users()
      .filter(({ number }) => at % 9 !== 4 && (number * 7 + at) % (3 + (at % 5)) === 0)
      .map((person) => ({
        application,
        person,
        ou: `${person.domain}/${person.department}`,
        time: daysFromNow(-((at * 11 + person.number * 17) % 500) - person.number / 200),
      })),
  ),
);

/**
 * A missing filter, an empty text and both spellings of "all" match every value. Otherwise, the
 * text must be equal, including case.
 */
function matchesFilter(filter: ReportTableFilter | undefined, value: string) {
  return ['', '(All)', 'All_All', value].includes(filter?.textValue ?? '');
}

function isWithin(range: ReportTableFilter | undefined, time: string) {
  const [moment, from, to] = [time, range?.minDateValue, range?.maxDateValue].map((text) =>
    Date.parse(text ?? ''),
  );
  // A missing or unreadable date is NaN, and comparisons with NaN are false. So a missing limit
  // leaves that side open, and this must stay a negated test: `moment >= from` would reject
  // everything without a limit. Both limits are inclusive.
  return !(moment < from || moment > to);
}

/**
 * Filters left out don't restrict the result, so `{ Domain }` alone gives the launches of that
 * domain in all units and periods.
 */
function launchesOf({ Domain, Ou, Period, WebAppId }: RequestedFilters) {
  return launches().filter(
    ({ application, person, ou, time }) =>
      matchesFilter(Domain, person.domain) &&
      matchesFilter(Ou, ou) &&
      matchesFilter(WebAppId, application.id) &&
      isWithin(Period, time),
  );
}

/**
 * Cuts an ISO time after the minutes and puts a space between date and time.
 */
const readable = (time: string) => time.slice(0, 16).replace('T', ' ');

function filter(
  symbolicName: string,
  dataTypeName: string,
  items: string[][] = [],
  impactedBy = '',
) {
  // An item with one element uses it as both value and text: `['Today']` is sent and shown as
  // "Today", but `['All_All', 'All']` is shown as "All".
  const dropDownListData = items.map(([value, text = value]) => ({ text, value }));
  return {
    symbolicName,
    localizedName: inWords(symbolicName),
    dataTypeName,
    dropDownListData,
    impactedBy,
  };
}

const domain = filter('Domain', TEXT, [['(All)'], ['HARBOR'], ['DOCKS']]);
/**
 * The nested lists yield pairs such as "ThisWeek" with the text "This Week", then "LastWeek", and
 * so on up to "LastYear".
 */
const period = filter('Period', DATE, [
  ['All_All', 'All'],
  ['Today'],
  ['Yesterday'],
  ...['Week', 'Month', 'Quarter', 'Year'].flatMap((span) =>
    ['This', 'Last'].map((which) => [which + span, `${which} ${span}`]),
  ),
]);
const timeZone = filter('TimeZone', TEXT, [
  ['Pacific/Honolulu', '(UTC-10:00) Hawaii'],
  ['Europe/London', '(UTC+00:00) London'],
  ['Europe/Athens', '(UTC+02:00) Athens'],
  ['Asia/Kolkata', '(UTC+05:30) Mumbai'],
]);

/**
 * Returns a list with one mapping, or an empty list without a value, so that callers can spread
 * the result and inactive filters add nothing.
 */
function filterMapping(
  childFilterSymbolicName: string,
  value: string | undefined,
  childFilterTypeName: ChildFilterMapping['childFilterTypeName'] = ChildFilterType.string,
  parentValueSourceName: ChildFilterMapping['parentValueSourceName'] = ParentValueSource.literal,
): ChildFilterMapping[] {
  return value
    ? [{ parentValueSourceName, value, childFilterTypeName, childFilterSymbolicName }]
    : [];
}
/**
 * Here the value is the name of a column in the parent report, which is also the name of the
 * child's filter.
 */
const fromCell = (name: string) =>
  filterMapping(name, name, ChildFilterType.string, ParentValueSource.fromCell);

/** Returns a report of events, such as password resets, with one event for each user. */
function events(keyId: string, localizedName: string, hasFilters = true): LegacyReport {
  return {
    keyId,
    localizedName,
    columns: { Date: DATE, User: TEXT, Domain: TEXT },
    filters: () => (hasFilters ? [domain, period] : []),
    // The event is three days back per user number: user 42 has one from 126 days ago. Filters
    // apply to the finished rows, whose first cell is the time and third the domain.
    rows: ({ Domain, Period }) =>
      users()
        .map((person) => [daysFromNow(-person.number * 3), person.displayName, person.domain])
        .filter(([time, , name]) => matchesFilter(Domain, name) && isWithin(Period, time)),
  };
}

export const legacyReports: LegacyReport[] = [
  events('2700001', 'Executive Summary', false),
  events('400013', 'Governance: Spring 2021 Overdue'),
  events('14', 'Help Desk Password Resets'),
  events('4', 'Password Resets'),
  {
    keyId: '3000001',
    localizedName: 'SSO: License Usage',
    columns: {
      WebApplication: TEXT,
      WebAppId: TEXT,
      LicensesOwned: NUMBER,
      LicensesConsumed: NUMBER,
      LicensesUnused: NUMBER,
      LicensesComplianceNeed: NUMBER,
      DelegationsAssigned: NUMBER,
      DelegationsUsed: NUMBER,
      DelegationsUnused: NUMBER,
    },
    // The first two filters have no choices to list: one takes a search text, the other is a
    // yes/no value.
    filters: () => [
      filter('WebApplication', TEXT),
      filter('OnlyOverused', BOOLEAN),
      domain,
      period,
      timeZone,
    ],
    rows: (asked) => {
      const found = launchesOf(asked);
      const search = asked.WebApplication?.textValue?.toLowerCase() ?? '';
      return applications.flatMap(({ id, name, owned }) => {
        // Counts launches after filtering by domain and period, so this number can be smaller than
        // the application's total.
        const used = found.filter(({ application }) => application.id === id).length;
        // At most one of the two is above 0: with 5 owned and 8 used, none are unused and 3 are
        // lacking.
        const [unused, lacking] = [Math.max(owned - used, 0), Math.max(used - owned, 0)];
        // Counts launches without filters. As `used` can't exceed that count, at least 3
        // delegations remain unused.
        const assigned = launches().filter(({ application }) => application.id === id).length + 3;
        const isWanted =
          name.toLowerCase().includes(search) &&
          (lacking || asked.OnlyOverused?.textValue !== 'true');
        // An application without a shortage is left out if only overused ones are wanted.
        return isWanted
          ? [[name, id, owned, used, unused, lacking, assigned, used, assigned - used]]
          : [];
      });
    },
    // Passes on the active filters, so that the linked report has as many rows as the number in the
    // cell.
    links: ({ Domain, Period }) => ({
      LicensesConsumed: {
        childReportId: '3700001',
        parentReportValueToChildFilterMappings: [
          ...fromCell('WebAppId'),
          ...filterMapping('Domain', Domain?.textValue),
          ...filterMapping('Period', Period?.minDateValue, ChildFilterType.minDate),
          ...filterMapping('Period', Period?.maxDateValue, ChildFilterType.maxDate),
        ],
      },
    }),
  },
  {
    keyId: '3700001',
    localizedName: 'SSO: Application Usage by User',
    columns: {
      User: TEXT,
      Domain: TEXT,
      Unit: TEXT,
      WebApplication: TEXT,
      WebAppId: TEXT,
      LastLaunch: DATE,
      Launches: NUMBER,
    },
    filters: ({ Domain }) => {
      // Offers only units with launches in the chosen domain, each once. Other filters are ignored
      // here, so choosing a unit or period doesn't shorten the list.
      const units = [...new Set(launchesOf({ Domain }).map(({ ou }) => ou))];
      return [
        domain,
        {
          ...filter('Ou', TEXT, [...units.map((ou) => [ou]), ['All_All', 'All']], 'Domain'),
          localizedName: 'Organizational Unit',
        },
        filter(
          'WebAppId',
          TEXT,
          applications.map(({ id, name }) => [id, name]),
          'Domain',
        ),
        period,
      ];
    },
    // One row for each launch found, which is what `LicensesConsumed` counts for an application
    // under the same filters. The number of launches is made up but stable, from 1 to 40: user 1
    // and application 7001 give 1 + 7001 % 40 = 2.
    rows: (asked) =>
      launchesOf(asked).map(({ application, person, ou, time }) => [
        person.displayName,
        person.domain,
        ou,
        application.name,
        application.id,
        readable(time),
        1 + ((person.number * Number(application.id)) % 40),
      ]),
    links: () => ({
      Launches: {
        childReportId: '1152',
        parentReportValueToChildFilterMappings: fromCell('WebAppId'),
      },
    }),
  },
  {
    keyId: '3600001',
    localizedName: 'SSO: Application Usage',
    columns: {
      WebApplication: TEXT,
      EnterpriseApplication: TEXT,
      User: TEXT,
      Domain: TEXT,
      Launches: NUMBER,
    },
    filters: () => [domain],
    // Creates 50,000 rows by cycling through applications and users, and filters them afterwards,
    // so a row has the same content with or without a domain filter.
    rows: ({ Domain }) =>
      Array.from({ length: 50_000 }, (_, at) => {
        const { name } = applications[at % applications.length];
        const person = people()[at % people().length];
        // Fills one of the first two columns and leaves the other empty. Every tenth row, starting
        // with row 0, names a suite, such as "Berth Desk Suite". The domain is therefore always
        // the cell at index 3, which the filter below reads.
        const kinds = at % 10 ? [name, ''] : ['', `${name} Suite`];
        return [...kinds, person.displayName, person.domain, 1 + (at % 97)];
      }).filter((row) => matchesFilter(Domain, String(row[3]))),
  },
];
