/*
 * Runs the filter dialog against a fake server and checks which requests it sends, which rows it
 * shows and which errors it reports. `open` creates the dialog and answers the metadata request;
 * after that, each test answers the requests for rows and filter options itself, in the order it
 * wants to examine. This makes it possible to leave a request pending while the user changes
 * something. The returned helpers read the parameters of a request from the table "T", which is
 * the name used by all fixtures.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { LegacyDataType, type ReportDataRequest } from '../../core/api/reports/legacy-report';
import { UtilityService } from '../../core/feedback/utility.service';
import { AppMessages } from '../../core/constants/app-messages';
import { openView } from '../../shared/people/people.fixture';
import { modules } from './legacy-modules';
import { LegacyReportsFilterModal } from './legacy-reports-filter.modal';

beforeEach(() => localStorage.setItem('baseUrl', 'https://main.test'));

/**
 * The link on the "Name" column is essential: without a link, the dialog never requests rows and
 * `rows` would have nothing to answer.
 */
const table = {
  tableName: 'T',
  columns: [{ symbolicName: 'Name', localizedName: 'Name', dataTypeName: LegacyDataType.TEXT }],
  drillDownReportIdAndFilterMappingsByColumnSymbolicName: { Name: { childReportId: '2' } },
};
/**
 * Each argument becomes a row with one cell. Three pages are announced, so more can be loaded
 * after the first.
 */
const pageWith = (...cells: unknown[]) => ({
  tables: [{ ...table, rowData: cells.map((cell) => [cell]), maxPageNumber: 3 }],
});
const filter = (symbolicName: string, dataTypeName: string, more = {}) => ({
  symbolicName,
  localizedName: symbolicName,
  dataTypeName,
  ...more,
});
/**
 * A filter with one option that depends on "Domain", which makes the dialog request new options
 * when the text of "Domain" changes.
 */
const unit = (value: string) =>
  filter('Unit', LegacyDataType.TEXT, {
    impactedBy: 'Domain',
    dropDownListData: [{ text: value, value }],
  });

async function open(metadata: unknown, filterParams: object[] = []) {
  const page = openView(LegacyReportsFilterModal, {
    reportIdentifier: { keyId: '1', localizedName: 'Logins' },
    module: modules[0],
    filterParams,
  });
  // Close each message immediately, because the next one is shown only after that.
  const errorMessages = vi
    .spyOn(TestBed.inject(UtilityService), 'displayErrorAlert')
    .mockImplementation((_, onClosed) => Promise.resolve(void onClosed?.()));
  await page.settle();
  await page.respond('/metadata', metadata);
  const element = page.fixture.nativeElement as HTMLElement;
  return {
    ...page,
    errorMessages: () => errorMessages.mock.calls.map(([text]) => text),
    cells: (within = '') =>
      [...element.querySelectorAll(`td ${within}`)].map((cell) => cell.textContent.trim()),
    // Takes a pending request without answering it, so that a test can check later whether it was
    // cancelled.
    waiting: (path: string) => page.http.expectOne(({ url }) => url.endsWith(path)),
    /** Responds to the request for rows, and returns the parameters of that request. */
    rows: async (body: unknown, status?: number) => {
      const request = await page.respond('/data', body, status);
      return (request.body as ReportDataRequest).reportTableQueryParameters['T'];
    },
    // The index counts the inputs of all filters together, including date inputs. `ionInput`
    // stands for typing, `ionChange` for a finished entry.
    enter: async (at: number, event: 'ionInput' | 'ionChange', value: string) => {
      element
        .querySelectorAll('ion-input')
        .item(at)
        .dispatchEvent(new CustomEvent(event, { detail: { value } }));
      await page.settle();
    },
  };
}

const openWith = (filters: object[], handed?: object[]) =>
  open([{ tables: [{ ...table, filters }] }], handed);

// None of these bodies contains a table, so the dialog must report that and close instead of
// staying open empty.
it.each([[null], [[]], [[{ tables: [] }]], ['<html>']])(
  'closes if the metadata is %j',
  async (metadata) => {
    const { errorMessages, dismiss } = await open(metadata);
    expect(errorMessages()).toEqual(['This report is still not implemented.']);
    expect(dismiss).toHaveBeenCalledOnce();
  },
);

it('shows cells as text, and the number 0 without a link', async () => {
  const { rows, cells } = await openWith([]);
  await rows(pageWith(0, '0', '<b>bold</b>'));
  expect(cells()).toEqual(['0', '0', '<b>bold</b>']);
  expect(cells('button')).toEqual(['0', '<b>bold</b>']);
});

// The refusal of the second page has its own message, which must be shown instead of the general
// error text.
it('keeps empty cells, and shows why the server refuses the rows', async () => {
  const { rows, cells, tap, errorMessages } = await openWith([]);
  const columns = [table.columns[0], { ...table.columns[0], symbolicName: 'City' }];
  await rows({ tables: [{ ...table, columns, rowData: [[null, 'Oslo']], maxPageNumber: 2 }] });
  expect(cells()).toEqual(['', 'Oslo']);
  await tap('Load more...');
  await rows({ responseCode: -1, message: 'Not today.' });
  expect(errorMessages()).toEqual(['Not today.']);
});

it('requests a failed page again, and removes the rows if the first page fails', async () => {
  const { rows, cells, tap, errorMessages } = await openWith([]);
  await rows(pageWith('a'));
  await tap('Load more...');
  await rows(null, 500);
  expect([cells(), errorMessages()]).toEqual([['a'], [AppMessages.SOMETHING_WENT_WRONG]]);
  await tap('Load more...');
  // The failed page wasn't counted, so the next attempt asks for page 2 again and not for page 3.
  expect(await rows(pageWith('b'))).toMatchObject({ pageNumber: 2 });
  expect(cells()).toEqual(['a', 'b']);

  // The rows are already sorted by "Name" in ascending order, so this reverses the order. The new
  // order must survive the failure and be sent again by "Try again".
  await tap('Name');
  await rows({ tables: [] });
  expect([cells(), errorMessages().length]).toEqual([[], 2]);
  await tap('Try again');
  expect(await rows(pageWith('z'))).toEqual({
    dataViewSort: 'Name DESC',
    filters: [],
    pageSize: 20,
    pageNumber: 1,
  });
});

// If the slow second page still arrived after the filter changed, its rows would be added to those
// of the new filter, so it must be cancelled.
it('never mixes rows of different filters', async () => {
  const { rows, cells, tap, enter, waiting, http } = await openWith([
    filter('Name', LegacyDataType.TEXT),
    filter('Period', LegacyDataType.DATE),
  ]);
  await rows(pageWith('a'));
  await tap('Load more...');
  const slow = waiting('/data');
  await enter(0, 'ionChange', 'b');
  expect(slow.cancelled).toBe(true);
  await rows({ tables: [{ ...table, rowData: [['b']], maxPageNumber: 1 }] });

  // Input 1 is the start date of "Period", after the text input of "Name". Editing a date removes
  // the rows without a request, and "Load more..." then starts again at page 1, although the last
  // response announced no further page.
  await enter(1, 'ionInput', '2024-05-01');
  expect(cells()).toEqual([]);
  http.expectNone(({ url }) => url.endsWith('/data'));
  await tap('Load more...');
  expect(await rows(pageWith('c'))).toMatchObject({
    pageNumber: 1,
    filters: [{ textValue: 'b' }, { minDateValue: '2024-05-01T00:00' }],
  });
  expect(cells()).toEqual(['c']);
});

// While "about 5" is in the field, neither finishing the entry nor the export button may request
// rows, since the report would then ignore what the user typed.
it("doesn't treat an invalid number as an empty filter", async () => {
  const { rows, enter, tap, texts, http } = await openWith([filter('Count', 'System.Int32')]);
  await rows(pageWith('a'));
  await enter(0, 'ionInput', 'about 5');
  await enter(0, 'ionChange', 'about 5');
  await tap('Generate report');
  http.expectNone(({ url }) => url.endsWith('/data'));
  expect(texts('[role=alert]')).toEqual(['Whole numbers only']);
  await enter(0, 'ionInput', '5 ');
  await enter(0, 'ionChange', '5 ');
  expect(await rows(pageWith('b'))).toMatchObject({ filters: [{ textValue: '5' }] });
});

it('reloads the rows if new options have changed the value of a dependent filter', async () => {
  const handed = [{ symbolicName: 'Unit', textValue: 'north' }];
  const shift = (value: string) => ({ ...unit(value), symbolicName: 'Shift' });
  const { rows, enter, waiting, respond } = await openWith(
    [filter('Domain', LegacyDataType.TEXT), unit('north'), shift('early')],
    handed,
  );
  // The options for the initial values are still pending when "Domain" changes, so this request is
  // outdated and has to be cancelled.
  const slow = waiting('/metadata/filters');
  await rows(pageWith('a'));
  await enter(0, 'ionChange', 'DOCKS');
  expect(slow.cancelled).toBe(true);
  await rows(pageWith('b'));
  // "Shift" loses its option "early" and takes "late", so the rows just loaded no longer fit the
  // filters and a third request follows. "Unit" keeps "north", "Domain" isn't in the response and
  // stays as typed, and "Unknown" is ignored because the form has no such field.
  await respond('/metadata/filters', [unit('north'), shift('late'), filter('Unknown', '')]);
  const { filters } = await rows(pageWith('c'));
  expect(filters.map((each) => each?.textValue)).toEqual(['DOCKS', 'north', 'late']);
});
