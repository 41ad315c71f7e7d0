import { NO_WORKER } from './missing-code';

/** Reads a list of thousands out of a reply. A worker does it, so that the page keeps answering. */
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
        // The caller gets the error. The page must not report it as well.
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
