import type { DocumentQuery } from '../../src/app/core/cloud-store/document-query.ts';
import { documentAt, documentEvents, documentsIn, isCollection } from './documents.ts';

/** Live queries of an open page, and the token for its push messages. */
export interface Subscriptions {
  queries: Record<string, DocumentQuery & { path: string }>;
  pushToken?: string;
}

interface OpenPage {
  subscriptions: Subscriptions;
  send: (message: object) => void;
  /** Last result that was sent for each query, as JSON. */
  sent: Map<string, string>;
}

/**
 * Open connections by page ID. They aren't kept with `state`, because a reset must not close them.
 */
const pages = new Map<string, OpenPage>();
documentEvents.on('change', sendChangedResults);

/**
 * Opens the event stream of a page. Its queries share one connection, because browsers allow only
 * six connections to a server.
 */
export function openStream(id: string) {
  const stream = new ReadableStream({
    start(controller) {
      const write = (text: string) => controller.enqueue(new TextEncoder().encode(text));
      write(': open\n\n');
      pages.set(id, {
        subscriptions: { queries: {} },
        send: (message) => write(`data: ${JSON.stringify(message)}\n\n`),
        sent: new Map(),
      });
    },
    cancel: () => void pages.delete(id),
  });
  return new Response(stream, { headers: { 'content-type': 'text/event-stream' } });
}

/** Replaces the subscriptions of a page. Returns false if the page has no connection. */
export function follow(id: string, subscriptions: Subscriptions) {
  const page = pages.get(id);
  if (page) page.subscriptions = subscriptions;
  sendChangedResults();
  return !!page;
}

/** Sends each page the query results that have changed. */
export function sendChangedResults() {
  for (const { subscriptions, send, sent } of pages.values()) {
    for (const query of sent.keys()) if (!(query in subscriptions.queries)) sent.delete(query);
    for (const [query, { path, ...conditions }] of Object.entries(subscriptions.queries)) {
      const result = isCollection(path) ? documentsIn(path, conditions) : documentAt(path);
      const text = JSON.stringify(result) ?? '';
      if (sent.get(query) !== text) {
        sent.set(query, text);
        send({ query, result });
      }
    }
  }
}

/**
 * Sends a push message to the open pages that have one of these tokens. Returns false if there is
 * no such page.
 */
export function pushToPages(tokens: unknown[], push: object) {
  const reached = Array.from(pages.values()).filter(
    ({ subscriptions }) => subscriptions.pushToken && tokens.includes(subscriptions.pushToken),
  );
  for (const { send } of reached) send({ push });
  return reached.length > 0;
}
