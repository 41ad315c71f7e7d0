import { inject, Service } from '@angular/core';
import { PhoneShell } from './phone-shell';
import { WindowOpener } from './window-opener';

type WindowEvent = 'loadstart' | 'loadstop' | 'loaderror' | 'exit';

/** A page that is shown within the application. */
export interface InAppWindow {
  /** `address` is that of the page which is being loaded, was loaded, or wasn't. */
  on(event: WindowEvent, listener: (address: string) => void): void;
  /** Gives what the expression gives, when it has run. A page that is being left may never answer. */
  runScript(code: string): Promise<unknown>;
  insertStyle(code: string): void;
  close(): void;
}

/** What the plugin gives. The shell puts it on the page, so there is nothing to import. */
interface PluginWindow {
  addEventListener(event: WindowEvent, listener: (event: { url?: string }) => void): void;
  /** What a page posts. */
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
 * With a callback the plugin would give the result itself, but runs the script by `eval`, which many sites forbid. Only
 * Android has the first name, and the second one not before the page has loaded.
 */
const scriptOf = (code: string, run: number) =>
  `(window.cordova_iab || webkit.messageHandlers.cordova_iab).postMessage(JSON.stringify({ run: ${run}, result: ${code} }))`;

/** A browser's own window tells nothing of its pages, and lets nothing into them. */
const outOfReach: InAppWindow = {
  on: () => undefined,
  runScript: () => Promise.resolve(undefined),
  insertStyle: () => undefined,
  close: () => undefined,
};

/** Shows other sites on a phone. */
@Service()
export class InAppBrowser {
  private readonly isPhone = inject(PhoneShell).isPhone;
  private readonly windows = inject(WindowOpener);

  /** "_system" hands the address to the phone's other applications. Undefined when nothing opened. */
  open(address: string, target: '_blank' | '_system', options = ''): InAppWindow | undefined {
    if (!this.isPhone) return this.windows.open(address) ? outOfReach : undefined;
    const opened = (window as Shell).cordova?.InAppBrowser?.open(address, target, options);
    if (!opened) return undefined;
    const waiting = new Map<unknown, (result: unknown) => void>();
    opened.addEventListener('message', ({ data }) => {
      waiting.get(data.run)?.(data.result);
      waiting.delete(data.run);
    });
    let runs = 0;
    return {
      on: (event, listener) => opened.addEventListener(event, ({ url }) => listener(url ?? '')),
      runScript: (code) =>
        new Promise((done) => {
          waiting.set(++runs, done);
          opened.executeScript({ code: scriptOf(code, runs) });
        }),
      insertStyle: (code) => opened.insertCSS({ code }),
      close: () => opened.close(),
    };
  }
}
