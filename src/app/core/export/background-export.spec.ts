/*
 * Runs complete exports against a faked HTTP backend and a replaced FileDelivery, while the export
 * services, the worker and the toasts are real. A test calls start() before it injects anything,
 * then answers the requests by hand and presses the buttons on the page as a user would. The first
 * tests go from the first rows to the saved file; the later ones call handleAction directly to
 * check a bad response and a sign-out.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { afterEach, expect, it, vi } from 'vitest';
import type { ReportDataRequest } from '../api/reports/legacy-report';
import { FileDelivery } from '../device/file-delivery';
import { EventService } from '../events/event.service';
import { eventually } from '../testing/eventually.fixture';
import { BackgroundExport } from './background-export';
import { ExportService } from './export.service';

/**
 * The filters differ so that the names can be checked: the domain DOCKS belongs in them, the
 * currency USD doesn't. The slash in symbolicName must not reach a file name.
 */
const request: ReportDataRequest = {
  reportIdentifier: { keyId: '1', symbolicName: 'Lab / R&D', localizedName: 'Logins' },
  reportTableQueryParameters: {
    Logins: {
      filters: [
        { symbolicName: 'Domain', textValue: 'DOCKS' },
        { symbolicName: 'Currency', textValue: 'USD' },
      ],
      dataViewSort: null,
      dataViewRowFilter: null,
    },
  },
  locale: 'en-US',
};
const column = {
  localizedName: 'Name',
  symbolicName: 'Name',
  dataTypeName: 'System.String',
  locale: null,
};
/**
 * No maxPageNumber is set, so the report counts as a single page and the button reads "Preview",
 * without a number of rows.
 */
const report = { originalRequest: request, tables: [{ columns: [column], rowData: [['Zoë']] }] };
/**
 * The complete report is answered as bytes, unlike the first rows, which are flushed as an object.
 */
const whole = () => new TextEncoder().encode(JSON.stringify(report)).buffer;

// The test server provides the worker's code at its root. It rewrites the code's imports to use a
// helper that only exists on pages.
vi.stubGlobal(
  'Worker',
  class extends Worker {
    constructor({ origin, pathname }: URL, options: WorkerOptions) {
      // An import statement runs before the rest of its module, so the helper is there for code
      // that the worker loads later with import(), not while the worker's own file starts.
      const code = `import '${origin}${pathname.slice(pathname.lastIndexOf('/'))}';
        self.__vitest_browser_runner__ = { wrapDynamicImport: (load) => load() };`;
      super(URL.createObjectURL(new Blob([code], { type: 'text/javascript' })), options);
    }
  },
);

function start() {
  localStorage.setItem('baseUrl', 'https://main.test');
  const save = vi.fn<FileDelivery['save']>().mockResolvedValue();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular({ animated: false, useSetInputAPI: true }),
      { provide: FileDelivery, useValue: { save } },
    ],
  });
  const http = TestBed.inject(HttpTestingController);
  return {
    // expectOne throws while no request matches, and takes a matching one off the open requests. A
    // second call therefore gets the next request.
    asked: () => eventually(() => http.expectOne(({ url }) => url.endsWith('/api/reports/data'))),
    saved: (count: number) =>
      eventually(() => {
        expect(save).toHaveBeenCalledTimes(count);
        return save.mock.lastCall!;
      }),
    save,
  };
}

const toasts = () => [...document.querySelectorAll<HTMLIonToastElement>('ion-toast')];
const messages = () => toasts().map(({ message }) => message);
/**
 * querySelectorAll doesn't look into shadow roots, so the root of each toast is searched as well
 * as the document.
 */
const buttons = () =>
  [document, ...toasts().map(({ shadowRoot }) => shadowRoot)].flatMap((root) => [
    ...(root?.querySelectorAll('button') ?? []),
  ]);
// For a few frames after a button is added, it's invisible and doesn't react to clicks.
const named = (text: string) =>
  buttons().find((each) => each.textContent.trim() === text && each.checkVisibility());
const press = async (text: string) =>
  (await eventually(() => named(text) ?? expect.fail(text))).click();

// Signing out ends what a test has left running. The wait keeps its messages from being found by
// the next test.
afterEach(async () => {
  TestBed.inject(EventService).loggedOut();
  await eventually(() => expect(document.querySelector('ion-toast, ion-modal')).toBeNull());
});

it.each([
  ['Reports (Excel)', 'Lab _ R&D DOCKS.xlsx', 'PK'],
  ['Download PDF', 'Lab _ R&D DOCKS.pdf', '%PDF-'],
])(
  'loads the first rows, then all rows, and offers the file: %s',
  async (way, name, firstBytes) => {
    const { asked, saved } = start();
    const pages = async () => {
      const reading = await asked();
      const { Logins } = (reading.request.body as ReportDataRequest).reportTableQueryParameters;
      return [reading, [Logins.pageNumber, Logins.pageSize]] as const;
    };
    // Not awaited, because the promise stays pending until a format is chosen, which happens
    // further down.
    void TestBed.inject(ExportService).openExportSheet(request);
    const [first, firstPages] = await pages();
    first.flush(report);
    await press(way);
    const [all, allPages] = await pages();
    expect([firstPages, allPages]).toEqual([
      [1, 100],
      [undefined, undefined],
    ]);

    const hasPreview = way === 'Download PDF';
    expect(messages()).toEqual(['Generating export file...\nLogins, DOCKS']);
    expect(!!named('Preview')).toBe(hasPreview);
    if (hasPreview) {
      await press('Preview');
      expect((await saved(1))[1]).toBe('Lab _ R&D DOCKS_preview.pdf');
    }

    all.flush(whole());
    await eventually(() =>
      expect(messages()).toEqual(['Report successfully generated\nLogins, DOCKS']),
    );
    await press('Download');
    const [file, fileName] = await saved(hasPreview ? 2 : 1);
    // A workbook is a ZIP archive and begins with PK, so two bytes are compared; for a PDF it's
    // the five of %PDF-.
    expect([fileName, await file.slice(0, firstBytes.length).text()]).toEqual([name, firstBytes]);
  },
);

const run = () =>
  TestBed.inject(BackgroundExport).handleAction({
    state: 'report',
    reportDataRequest: request,
    prevReportData: report,
  });

it.each([
  ['has an error status', new ArrayBuffer(0), 500],
  ["isn't a report", new TextEncoder().encode('<html>').buffer, 200],
])('shows an error if the response %s', async (_, body, status) => {
  const { asked } = start();
  const job = run();
  (await asked()).flush(body, { status, statusText: 'Answer' });
  // handleAction catches the error itself, so the job resolves although the export failed.
  await job;
  await eventually(() => expect(document.body.innerText).toContain('Something went wrong.'));
  expect(messages()).toEqual([]);
});

it('shows neither the file nor a message after the user has signed out', async () => {
  const { asked } = start();
  const job = run();
  (await asked()).flush(whole());
  // No await separates this from the flush, so the sign-out comes before handleAction can continue
  // with the response.
  TestBed.inject(EventService).loggedOut();
  await job;
  await eventually(() => expect(document.querySelector('ion-toast, ion-modal')).toBeNull());
});
