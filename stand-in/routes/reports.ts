/*
 * Offers a catalog of reports and generates them in the background. Enqueueing answers at once and
 * leaves the work to finish(), which writes the rows in the chosen format, stores the file under a
 * new ID and announces that ID to the user. The download route then reads the file from the same
 * map, finishedReports().
 */
import { setTimeout } from 'node:timers/promises';
import writeXlsxFile from 'write-excel-file/universal';
import type {
  ReportFilterValue,
  ReportService,
} from '../../src/app/core/api/reports/report.service.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { finishedReports, pdf } from '../data/finished-reports.ts';
import { iconSvg } from '../data/icons.ts';
import { people } from '../data/people.ts';
import { centerReports, reportCategories, type CenterReport } from '../data/report-center.ts';
import { route, type ReplyOf } from '../router.ts';
import { nextId } from '../state.ts';
import { announce } from '../tickets.ts';

const notFound = () => new Response(null, { status: 404 });
const findReport = (id: string) => centerReports.find((report) => report.id === Number(id));

export default [
  route('GET', '/repsrv/ReportCategory', async () => {
    // The icons are prepared at the same time, and Promise.all() keeps the order of the
    // categories. btoa() accepts only characters up to code 255, so the SVG text must not contain
    // others.
    const result = reportCategories.map(async ({ icon, ...category }) => ({
      ...category,
      base64Icon: `data:image/svg+xml;base64,${btoa(await iconSvg(icon, '#2b8cba'))}`,
    }));
    return {
      result: (await Promise.all(result)) satisfies ReplyOf<ReportService['getReportCategories']>,
    };
  }),

  route('GET', '/repsrv/Report/category/:id', ({ params }) => {
    const reports = centerReports.filter(({ categoryId }) => categoryId === Number(params.id));
    return {
      result: reports.map(({ id, name }) => ({ id, name })) satisfies ReplyOf<
        ReportService['getReportsByCategory']
      >,
    };
  }),

  route('GET', '/repsrv/Report/filter/:id', ({ params }) => {
    const report = findReport(params.id);
    // An unknown report gives 404, while a known one without filters gives 500.
    if (!report?.filters) return new Response(null, { status: report ? 500 : 404 });
    return { result: report.filters, message: report.message } satisfies ReplyOf<
      ReportService['getReportFilters']
    >;
  }),

  route('POST', '/repsrv/Report/enqueue/:id', ({ params, query, body, userId }) => {
    const report = findReport(params.id);
    // 0 selects PDF, 1 CSV and 2 XLSX. A missing export type becomes NaN, which at() treats as 0.
    // A number past the end, such as 3, finds nothing and falls back to PDF below.
    const format = formats.at(Number(query.exportType));
    if (!report) return notFound();
    if (report.refusal) return { result: false, message: report.refusal };
    // Not awaited, so that the reply doesn't wait for the report.
    void finish(report, format ?? formats[0], body as ReportFilterValue[], userId);
    return { result: true } satisfies ReplyOf<ReportService['enqueueReportUpload']>;
  }),

  route('GET', '/repsrv/Report/queue/download/:id', ({ params }) => {
    const report = finishedReports().get(Number(params.id));
    return report
      ? new Response(report.content, { headers: { 'content-type': report.type } })
      : notFound();
  }),
];

interface Format {
  ending: string;
  type: string;
  /**
   * May return text directly or bytes later. finish() awaits both alike.
   */
  write: (title: string, rows: string[][]) => string | Promise<Uint8Array<ArrayBuffer>>;
}

/** File formats by export type. */
const formats: Format[] = [
  {
    ending: 'pdf',
    type: 'application/pdf',
    // NFD splits accented letters into a base letter and a mark, and the replacement then drops
    // whatever isn't printable ASCII. "Zoë" becomes "Zoe", but a letter that can't be split is
    // lost: "Søren" becomes "Sren".
    write: (title, rows) =>
      pdf(
        title,
        rows.map((row) =>
          row
            .join('   ')
            .normalize('NFD')
            .replace(/[^ -~]/g, ''),
        ),
      ),
  },
  {
    ending: 'csv',
    type: 'text/csv',
    // Each cell is quoted and its own quotes are doubled, so commas and line breaks can't split
    // it. The cell 5" pipe is written as "5"" pipe".
    write: (_, rows) =>
      rows
        .map((row) => `${row.map((cell) => `"${cell.replaceAll('"', '""')}"`).join()}\r\n`)
        .join(''),
  },
  {
    ending: 'xlsx',
    type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    write: async (_, rows) =>
      new Uint8Array(await (await writeXlsxFile(rows).toBlob()).arrayBuffer()),
  },
];

/**
 * Generates a report and notifies the user. Every report lists the same 12 users, followed by the
 * selected filters.
 */
async function finish(
  report: CenterReport,
  format: Format,
  filters: ReportFilterValue[],
  userId: string,
) {
  // Remembers the current map, so that a reset during the wait can be noticed by comparing it with
  // the new one.
  const queue = finishedReports();
  const rows = [
    ['Name', 'Account', 'Department'],
    ...people()
      .slice(0, 12)
      .map((person) => [
        person.displayName,
        `${person.domain}\\${person.userId}`,
        person.department,
      ]),
    ...filters.map(({ id, value }) => [
      'Filter',
      id,
      typeof value === 'object' ? value.value : value,
    ]),
  ];
  // Takes at least two seconds, and longer if writing the file does.
  const [content] = await Promise.all([format.write(report.name, rows), setTimeout(2000)]);
  // A reset cancels reports that aren't finished.
  if (finishedReports() !== queue) return;
  const vondId = nextId();
  // Must come before the announcement, because the user can download the file as soon as they
  // receive its ID.
  queue.set(vondId, { type: format.type, content });
  announce(userId, {
    jobType: JobType.REPORT_DOWNLOAD,
    title: `Your report "${report.name}" is ready.`,
    body: `${report.name}.${format.ending}`,
    reportId: report.id,
    vondId,
    categoryId: report.categoryId,
  });
}
