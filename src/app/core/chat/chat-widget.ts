import { Service } from '@angular/core';
import { loadOnce } from '../events/load-once';
import { environment } from '../../../settings/environment';
import { cleanRawHtml } from '../../../trusted-types';

export interface Chat {
  token: string;
  userId: string;
  /** Language in which the bot responds. */
  language: string;
  styleOptions: object;
  /** CSS properties of the message text. */
  text: object;
  /** Called after the bot's first message, when the ID of the conversation is known. */
  onConversation: (conversationId: string) => void;
  /** Called if the chat service rejects or ends the conversation. */
  onFailure: () => void;
}

/**
 * The functions of the chat widget that are used here. The widget is a large script that defines
 * `window.WebChat`.
 */
interface WebChat {
  createDirectLine(options: object): DirectLine;
  createStore(this: void, initial: object, middleware: Middleware): Store;
  createStyleSet(options: object): { textContent: object };
  renderWebChat(props: object, element: HTMLElement): void;
}
interface DirectLine {
  activity$: { catch(instead: () => never[]): DirectLine['activity$'] };
  connectionStatus$: { subscribe(follow: (status: number) => void): void };
  services: { ajax(this: void, request: { url: string }): Answer };
  end(): void;
}
interface Answer {
  do(observer: { error?(): void; next?(failure: { status: number }): void }): Answer;
  delay(time: number): Answer;
  retryWhen(again: (failures: Answer) => Answer): Answer;
}
interface Store {
  getState(): { activities: { conversation?: { id?: string } }[] };
  subscribe(listener: () => void): () => void;
}
/**
 * The widget has no function to remove itself from the page, but the React library inside it does.
 * React stores this function in the widget's container element.
 */
interface WidgetElement extends HTMLElement {
  _reactRootContainer?: { unmount(): void };
}
type Middleware = (store: {
  dispatch(this: void, action: object): void;
}) => (next: (action: object) => unknown) => (action: { type: string }) => unknown;

declare global {
  interface Window {
    WebChat?: WebChat;
  }
}

/**
 * Time in ms for which a conversation waits for the network before it ends, and time between two
 * attempts.
 */
const NETWORK_TIMEOUT = 60_000;
const RETRY_DELAY = 2000;

/**
 * Final states of a connection: the token has expired, connecting has failed, or the connection has
 * ended.
 */
const FINAL_STATES = [3, 4, 5];

@Service()
export class ChatWidget {
  private readonly load = loadOnce(loadWidget);

  /** Returns a function that ends the conversation and removes it from the page. */
  async render(
    element: HTMLElement,
    { token, userId, language, styleOptions, text, ...chat }: Chat,
  ) {
    const webChat = await this.load();
    const store = webChat.createStore({}, ({ dispatch }) => (next) => (action) => {
      if (action.type === 'DIRECT_LINE/CONNECT_FULFILLED') {
        const payload = { name: 'webchat/join', value: { language } };
        dispatch({ type: 'WEB_CHAT/SEND_EVENT', payload });
      }
      return next(action);
    });
    const unsubscribe = store.subscribe(() => {
      const conversationId = store.getState().activities[1]?.conversation?.id;
      if (!conversationId) return;
      unsubscribe();
      chat.onConversation(conversationId);
    });
    const domain = environment.chatUrl;
    const directLine = webChat.createDirectLine({ token, domain, webSocket: !domain });
    let isOver = false;
    const fail = () => {
      if (!isOver) chat.onFailure();
      isOver = true;
    };
    directLine.connectionStatus$.subscribe((status) => {
      if (FINAL_STATES.includes(status)) fail();
    });
    // The widget doesn't handle errors of the message stream, so handle them here.
    directLine.activity$ = directLine.activity$.catch(() => {
      fail();
      return [];
    });
    // If the widget polls for messages, it stops silently after one failed request. So retry until
    // the network is back, and report any other failure.
    const { ajax } = directLine.services;
    directLine.services.ajax = (request) =>
      request.url.includes('/activities?')
        ? retryWithoutNetwork(ajax(request)).do({ error: fail })
        : ajax(request);
    const styleSet = webChat.createStyleSet(styleOptions);
    styleSet.textContent = { ...styleSet.textContent, ...text };
    const container: WidgetElement = document.createElement('div');
    container.style.height = '100%';
    element.append(container);
    webChat.renderWebChat(
      { directLine, userID: userId, store, locale: 'en-US', styleOptions, styleSet },
      container,
    );
    return () => {
      isOver = true;
      directLine.end();
      container._reactRootContainer?.unmount();
      container.remove();
    };
  }
}

/** Repeats a failed request while there is no network, for up to a minute. */
function retryWithoutNetwork(answer: Answer) {
  const startTime = Date.now();
  return answer.retryWhen((failures) =>
    failures
      .do({
        next(failure) {
          if (failure.status || Date.now() - startTime > NETWORK_TIMEOUT)
            throw failure as unknown as Error;
        },
      })
      .delay(RETRY_DELAY),
  );
}

/** Loads the widget, and makes sure that the HTML of the bot's messages is sanitized. */
async function loadWidget() {
  const [{ default: purify }] = await Promise.all([
    import('dompurify'),
    loadScript('webchat/webchat.js'),
  ]);
  cleanRawHtml((html) => purify.sanitize(html));
  return window.WebChat!;
}

function loadScript(src: string) {
  return new Promise<void>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = src;
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`Couldn't load ${src}.`));
    document.head.append(script);
  });
}
