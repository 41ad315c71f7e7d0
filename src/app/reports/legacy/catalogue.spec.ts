/*
 * Checks how report names are shortened, grouped by module, sorted, searched and selected. A
 * catalogue is built with `catalogueOf` and read back through `catalogueSections`, so sections are
 * expected in the order of `modules`. The later tests share one catalogue and only read it.
 */
import { expect, it } from 'vitest';
import { catalogueSections, toCustomList, toReportCatalogue, withReportToggled } from './catalogue';

const catalogueOf = (...reports: [keyId: string | number, name: string][]) =>
  toReportCatalogue(
    reports.map(([keyId, localizedName]) => ({
      keyId: keyId as string,
      localizedName,
      symbolicName: '',
    })),
  );

// Report 4 is renamed twice: `selfservice` comes first and leaves "Help Desk: Resets", then
// `helpdesk` leaves "Resets".
it.each([
  ['400013', 'Governance: Spring 2021 Overdue', 'Overdue', ['ag']],
  ['400013', 'Spring 2021: Access Governance: Spring 2021: Open', 'Open', ['ag']],
  ['2700001', 'Executive Summary', 'Executive Summary', ['executivesummary']],
  ['4', 'Help Desk: Self-Service: Resets', 'Resets', ['selfservice', 'helpdesk']],
  ['14', 'SSO: Resets', 'SSO: Resets', []],
  ['34', 'Created', 'Created', []],
  [4100008, 'A number', 'A number', []],
])('displays the report %j "%s" as "%s" in the modules %j', (keyId, name, shown, moduleIds) => {
  const { delegatedReports, allReports } = catalogueOf([keyId, name]);
  expect(delegatedReports[0].localizedName).toBe(shown);
  expect(catalogueSections(allReports).map(({ module }) => module.id)).toEqual(moduleIds);
});

const { allReports } = catalogueOf(['5', 'b'], ['7', 'a sso'], ['4', 'Z SSO']);
const names = (lists: typeof allReports, text?: string) =>
  catalogueSections(lists, text).map(({ reports }) =>
    reports.map(({ localizedName }) => localizedName),
  );

it('sorts uppercase letters first, and ignores the case in searches', () => {
  expect(names(allReports)).toEqual([['Z SSO', 'a sso', 'b'], ['Z SSO']]);
  expect(names(allReports, 'Sso')).toEqual([['Z SSO', 'a sso'], ['Z SSO']]);
});

// The nested array must be rejected as a whole, because its entry "0" is itself an array and would
// pass as a module.
it.each([[undefined], [{}], ['text'], [[['4']]], [{ sso: 4 }]])(
  'ignores the invalid stored selection %j',
  (stored) => {
    expect(toCustomList(stored, allReports)).toBeUndefined();
  },
);

it("keeps the order of the user's selection, and the IDs of missing reports", () => {
  // No report 15 is in the catalogue, so its ID is stored but nothing is displayed for it.
  const own = toCustomList({ selfservice: ['5', '15', '4'], helpdesk: ['4'] }, allReports)!;
  expect(names(own.customReportStrucutre)).toEqual([['b', 'Z SSO'], ['Z SSO']]);
  // Report 4 was the only one in `helpdesk`, so removing it must also remove the module's key.
  const less = withReportToggled(own, 'helpdesk', allReports['helpdesk']![0]);
  expect(less.customReports).toStrictEqual({ selfservice: ['5', '15', '4'] });
  expect(names(less.customReportStrucutre)).toEqual([['b', 'Z SSO']]);
});
