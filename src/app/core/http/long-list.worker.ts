/**
 * Parses the JSON of a long list outside the page's thread and posts its rows, without null
 * entries, in batches of at most 250.
 */
const ROWS_PER_MESSAGE = 250;

addEventListener('message', ({ data }: MessageEvent<{ json: ArrayBuffer; list: string }>) => {
  void send(data.json, data.list).catch(reportError);
});

async function send(json: ArrayBuffer, list: string) {
  const reply = (await new Response(json).json()) as Record<string, unknown[]>;
  const rows = reply[list].filter((row) => row !== null);
  for (let at = 0; at < rows.length; at += ROWS_PER_MESSAGE)
    postMessage(rows.slice(at, at + ROWS_PER_MESSAGE));
  // An empty message marks the end of the list.
  postMessage([]);
}
