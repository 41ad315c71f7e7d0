import { NO_WORKER } from './missing-code';

/**
 * Reads a list with thousands of rows from a response. A worker parses the JSON, so that the page
 * stays responsive.
 */
export async function parseListInWorker<Row>(json: ArrayBuffer, list: string) {
  const worker = new Worker(new URL('./long-list.worker', import.meta.url), { type: 'module' });
  const rows: Row[] = [];
  try {
    await new Promise<void>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Row[]>) => {
        if (data.length) rows.push(...data);
        else resolve();
      };
      worker.onerror = (event) => {
        // Prevent the browser from reporting the error, because the caller receives it.
        event.preventDefault();
        reject(new Error(event.message || NO_WORKER));
      };
      worker.postMessage({ json, list }, [json]);
    });
    return rows;
  } finally {
    worker.terminate();
  }
}
