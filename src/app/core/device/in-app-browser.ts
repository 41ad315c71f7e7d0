import { inject, Service } from '@angular/core';
import { PhoneShell } from './phone-shell';
import { WindowOpener } from './window-opener';

type WindowEvent = 'loadstart' | 'loadstop' | 'loaderror' | 'exit';

/** A web page that is displayed inside the phone app. */
export interface InAppWindow {
  /**
   * Calls the listener with the URL of the page that is loading, has loaded, or couldn't be loaded.
   */
  on(event: WindowEvent, listener: (address: string) => void): void;
  /**
   * Runs the expression on the page, and returns its value. May never resolve if the user is
   * leaving the page.
   */
  runScript(code: string): Promise<unknown>;
  insertStyle(code: string): void;
  close(): void;
}

/**
 * A window that the phone's plugin has opened. The native part of the app provides the plugin in
 * `window.cordova`, so there is nothing to import.
 */
interface PluginWindow {
  addEventListener(event: WindowEvent, listener: (event: { url?: string }) => void): void;
  /** Receives the messages that the page posts. */
  addEventListener(event: 'message', listener: (event: { data: Partial<Result> }) => void): void;
  executeScript(script: { code: string }): void;
  insertCSS(style: { code: string }): void;
  close(): void;
}
interface Result {
  run: number;
  result: unknown;
}
interface Shell {
  cordova?: {
    InAppBrowser?: { open(address: string, target: string, options: string): PluginWindow };
  };
}

/**
 * Returns a script that evaluates the expression and posts the value as a message. The plugin can
 * also pass the value to a callback. But it then uses `eval`, which many sites forbid.
 *
 * Android needs `cordova_iab`, because `webkit.messageHandlers` isn't available there until the
 * page has loaded. iOS has only `webkit.messageHandlers`.
 */
const createResultScript = (code: string, run: number) =>
  `(window.cordova_iab || webkit.messageHandlers.cordova_iab).postMessage(JSON.stringify({ run: ${run}, result: ${code} }))`;

/**
 * Result of `open` in browsers. It does nothing, because browsers don't allow access to pages of
 * other sites.
 */
const browserWindow: InAppWindow = {
  on: () => undefined,
  runScript: () => Promise.resolve(undefined),
  insertStyle: () => undefined,
  close: () => undefined,
};

/** Opens other sites: on phones inside the app, and in browsers in a new window. */
@Service()
export class InAppBrowser {
  private readonly isPhone = inject(PhoneShell).isPhone;
  private readonly windows = inject(WindowOpener);

  /** On phones, "_system" opens the URL in another app. Returns undefined if nothing has opened. */
  open(address: string, target: '_blank' | '_system', options = ''): InAppWindow | undefined {
    if (!this.isPhone) return this.windows.open(address) ? browserWindow : undefined;
    const opened = (window as Shell).cordova?.InAppBrowser?.open(address, target, options);
    if (!opened) return undefined;
    const pendingScripts = new Map<unknown, (result: unknown) => void>();
    opened.addEventListener('message', ({ data }) => {
      pendingScripts.get(data.run)?.(data.result);
      pendingScripts.delete(data.run);
    });
    let runs = 0;
    return {
      on: (event, listener) => opened.addEventListener(event, ({ url }) => listener(url ?? '')),
      runScript: (code) =>
        new Promise((done) => {
          pendingScripts.set(++runs, done);
          opened.executeScript({ code: createResultScript(code, runs) });
        }),
      insertStyle: (code) => opened.insertCSS({ code }),
      close: () => opened.close(),
    };
  }
}
