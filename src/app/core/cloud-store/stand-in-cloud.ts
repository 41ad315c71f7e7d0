import { Observable } from 'rxjs';
import type { DocumentQuery } from './document-query';

type Query = DocumentQuery & { path: string };

interface Listener {
  query: Query;
  hasData?: boolean;
  next: (result: unknown) => void;
  error: (error: unknown) => void;
}

/**
 * Connection to the stand-in, which replaces the servers during development. The stand-in sends
 * changed documents and push messages through this connection.
 */
class StandInCloud {
  private readonly page = crypto.randomUUID();
  private readonly listeners = new Map<string, Listener>();
  private source?: EventSource;
  private count = 0;
  private sending: Promise<unknown> = Promise.resolve();
  private isSendPending = false;
  private pushToken?: string;
  private onPush?: (message: unknown) => void;

  private readonly url;

  constructor(url: string) {
    this.url = url;
    // Close the connection when the user leaves the page. Browsers may keep the page in memory with
    // its connection, and allow only six connections to a server.
    addEventListener('pagehide', () => {
      this.source?.close();
      this.source = undefined;
    });
    addEventListener('pageshow', ({ persisted }) => persisted && this.sendQueries());
  }

  listen(query: Query) {
    return new Observable<unknown>((observer) => {
      const id = String(++this.count);
      this.listeners.set(id, {
        query,
        next: (result) => observer.next(result),
        error: (error) => observer.error(error),
      });
      this.sendQueries();
      return () => {
        this.listeners.delete(id);
        this.sendQueries();
      };
    });
  }

  receivePush(pushToken: string, onPush: (message: unknown) => void) {
    this.pushToken = pushToken;
    this.onPush = onPush;
    this.sendQueries();
  }

  async write(method: string, path: string, fields?: object) {
    const address = path.split('/').map(encodeURIComponent).join('/');
    await this.send(method, `documents/${address}`, fields);
  }

  /**
   * Tells the stand-in which documents this page needs. Requests are sent one after the other, and
   * again when a lost connection is restored.
   */
  private sendQueries() {
    this.source ??= this.connect();
    if (this.isSendPending || this.source.readyState !== EventSource.OPEN) return;
    this.isSendPending = true;
    this.sending = this.sending
      .then(() => {
        this.isSendPending = false;
        const queries = Object.fromEntries(
          Array.from(this.listeners, ([id, { query }]) => [id, query] as const),
        );
        return this.send('PUT', `live/${this.page}`, { queries, pushToken: this.pushToken });
      })
      .catch((error: unknown) => this.fail(error));
  }

  private connect() {
    const source = new EventSource(`${this.url}/live/${this.page}`);
    source.onopen = () => this.sendQueries();
    source.onmessage = ({ data }) => this.receive(JSON.parse(data as string, revive) as Message);
    source.onerror = () => {
      const isOver = source.readyState === EventSource.CLOSED;
      if (isOver) this.source = undefined;
      // `EventSource` usually reconnects automatically. Until then, report the error only to
      // listeners that haven't received any data yet.
      this.fail(new Error("Couldn't reach the document store."), isOver);
    };
    return source;
  }

  private receive({ query, result, push }: Message) {
    if (push) return this.onPush?.(push);
    const listener = this.listeners.get(query);
    if (!listener) return;
    listener.hasData = true;
    listener.next(result);
  }

  private fail(error: unknown, includesListenersWithData = true) {
    for (const [id, listener] of [...this.listeners]) {
      if (listener.hasData && !includesListenersWithData) continue;
      this.listeners.delete(id);
      listener.error(error);
    }
  }

  private async send(method: string, path: string, body?: object) {
    const reply = await fetch(`${this.url}/${path}`, { method, body: JSON.stringify(body) });
    if (!reply.ok) throw new Error(`The document store returned status ${reply.status}`);
  }
}

interface Message {
  query: string;
  result?: unknown;
  push?: unknown;
}

/** Converts dates back to `Date` objects, because JSON contains them as strings. */
function revive(_key: string, value: unknown) {
  return typeof value === 'string' && /^\d{4}-\d\d-\d\dT[\d:.]+(Z|[+-]\d\d:\d\d)$/.test(value)
    ? new Date(value)
    : value;
}

let cloud: StandInCloud | undefined;

export function standInCloud(url: string) {
  return (cloud ??= new StandInCloud(url));
}
