import type { ReportData, ReportDataRequest } from '../api/reports/legacy-report';
import { NO_WORKER } from '../http/missing-code';
import { createYieldTimer } from './yield-to-browser';
import type { Order } from './export.worker';
import type { PdfDocument } from './pdf-document';
import type { ExportSheet } from './workbook';

/** So many rows are copied to the worker at once. */
const PORTION = 250;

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

/** Sorts and shapes the report's first table as well. With pictures it becomes a document, else a workbook. */
export function writeReport(
  report: ReportData | ArrayBuffer,
  request: ReportDataRequest,
  pictures: Record<string, string> | undefined,
  signal: AbortSignal,
) {
  return write([], { report, request, pictures }, signal);
}

/** A worker for each file: its memory goes with it, and the signal ends it. */
async function write(lists: (readonly unknown[])[], order: Order, signal: AbortSignal) {
  signal.throwIfAborted();
  const done = new AbortController();
  const worker = new Worker(new URL('./export.worker', import.meta.url), { type: 'module' });
  // A whole report is handed over, for a copy of it would hold the page up.
  const send = (message: Order) =>
    worker.postMessage(
      message,
      'report' in message && message.report instanceof ArrayBuffer ? [message.report] : [],
    );
  const written = new Promise<Blob>((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason as Error), { signal: done.signal });
    worker.onmessage = ({ data }: MessageEvent<Blob>) => resolve(data);
    worker.onerror = (event) => {
      // The caller gets the error. The page must not report it as well.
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
    for (let at = 0; at < rows.length; at += PORTION) {
      await yieldIfDue();
      send({ list, rows: rows.slice(at, at + PORTION) });
    }
  }
  await yieldIfDue();
  send(order);
}
