import { inject, Service } from '@angular/core';
import { PhoneShell } from './phone-shell';
import { WindowOpener } from './window-opener';

type WindowEvent = 'loadstop' | 'loaderror' | 'exit';

/** A page that is shown within the application. */
export interface InAppWindow {
  /** `address` is that of the page which was loaded, or wasn't. */
  on(event: WindowEvent, listener: (address: string) => void): void;
  /** Gives what the script's last expression gives, when it has run. */
  runScript(code: string): Promise<unknown>;
  insertStyle(code: string): void;
  close(): void;
}

/** What the plugin gives. The shell puts it on the page, so there is nothing to import. */
interface PluginWindow {
  addEventListener(event: WindowEvent, listener: (event: { url?: string }) => void): void;
  /** The result comes in a list of its own. */
  executeScript(script: { code: string }, done: (results: unknown[]) => void): void;
  insertCSS(style: { code: string }): void;
  close(): void;
}
interface Shell {
  cordova?: {
    InAppBrowser?: { open(address: string, target: string, options: string): PluginWindow };
  };
}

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
    return (
      opened && {
        on: (event, listener) => opened.addEventListener(event, ({ url }) => listener(url ?? '')),
        runScript: (code) =>
          new Promise((done) => opened.executeScript({ code }, ([result]) => done(result))),
        insertStyle: (code) => opened.insertCSS({ code }),
        close: () => opened.close(),
      }
    );
  }
}
