import type { ReportData, ReportDataRequest } from '../api/reports/legacy-report';
import { NO_WORKER } from '../http/missing-code';
import { createYieldTimer } from './yield-to-browser';
import type { Order } from './export.worker';
import type { PdfDocument } from './pdf-document';
import type { ExportSheet } from './workbook';

const ROWS_PER_MESSAGE = 250;

export function writePdf({ people = {}, ...pdf }: PdfDocument, signal: AbortSignal) {
  const tables = pdf.content.flatMap(({ table }, at) => (table ? [at] : []));
  const content = pdf.content.map((block) =>
    block.table ? { ...block, table: { ...block.table, body: [] } } : block,
  );
  return write(
    [Object.entries(people), ...tables.map((at) => pdf.content[at].table!.body)],
    {
      pdf: { ...pdf, content },
      tables,
    },
    signal,
  );
}

export function writeWorkbook(sheets: ExportSheet[], arrayMode: boolean, signal: AbortSignal) {
  return write(
    sheets.map(({ values }) => values),
    { sheets: sheets.map(({ wb }) => ({ wb, values: [] })), arrayMode },
    signal,
  );
}

/**
 * Sorts and formats the first table of a report, and writes it to a file. If `pictures` is set, the
 * file is a PDF. Otherwise, it's a workbook.
 */
export function writeReport(
  report: ReportData | ArrayBuffer,
  request: ReportDataRequest,
  pictures: Record<string, string> | undefined,
  signal: AbortSignal,
) {
  return write([], { report, request, pictures }, signal);
}

/**
 * Writes a file in a new worker. When the file is finished or `signal` aborts, the worker ends,
 * which frees its memory.
 */
async function write(lists: (readonly unknown[])[], order: Order, signal: AbortSignal) {
  signal.throwIfAborted();
  const done = new AbortController();
  const worker = new Worker(new URL('./export.worker', import.meta.url), { type: 'module' });
  // Transfer a complete report to the worker instead of copying it, because copying would block the
  // page.
  const send = (message: Order) =>
    worker.postMessage(
      message,
      'report' in message && message.report instanceof ArrayBuffer ? [message.report] : [],
    );
  const written = new Promise<Blob>((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason as Error), { signal: done.signal });
    worker.onmessage = ({ data }: MessageEvent<Blob>) => resolve(data);
    worker.onerror = (event) => {
      // Prevent the browser from reporting the error, because the caller receives it.
      event.preventDefault();
      reject(new Error(event.message || NO_WORKER));
    };
  });
  try {
    const [file] = await Promise.all([written, sendAll(lists, order, send)]);
    return file;
  } finally {
    done.abort();
    worker.terminate();
  }
}

async function sendAll(
  lists: (readonly unknown[])[],
  order: Order,
  send: (message: Order) => void,
) {
  const yieldIfDue = createYieldTimer();
  for (const [list, rows] of lists.entries()) {
    for (let at = 0; at < rows.length; at += ROWS_PER_MESSAGE) {
      await yieldIfDue();
      send({ list, rows: rows.slice(at, at + ROWS_PER_MESSAGE) });
    }
  }
  await yieldIfDue();
  send(order);
}
