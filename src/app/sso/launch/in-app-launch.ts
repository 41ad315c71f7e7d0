import { inject, Injectable } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';
import { SharedDataService } from '../../core/cache/shared-data.service';
import { InAppBrowser } from '../../core/device/in-app-browser';
import { PhoneShell } from '../../core/device/phone-shell';
import { onLogout } from '../../core/events/on-logout';
import type { AppId, SsoApp } from '../sso-app';
import { SsoAppsService } from '../sso-apps.service';
import { getScript } from './fill-script';
import type { FormSignatureRecord } from './form-signature';

/** Lets a page that has loaded draw its form. */
const FILL_DELAY = 300;
/** After so long a page without the form leads on by itself, if at all. Whoever stays there is signed in. */
const MAX_REDIRECT_TIME = 2000;
const POLL_INTERVAL = 150;
/**
 * Whether somebody has used the page: what comes next is their own doing. Not so where they have yet to sign in.
 * `navigator.userActivation` can't tell: on iPhones, a script that is run in a page counts as a press there.
 */
const IS_USED_SCRIPT = `(() => {
  if (document.isUsed === undefined) {
    document.isUsed = false;
    for (const press of ['click', 'keydown'])
      document.addEventListener(press, (event) => (document.isUsed ||= event.isTrusted), true);
  }
  return document.isUsed && !document.querySelector('[type=password]');
})()`;
/** These carry a token, which is old by the next time. */
const LAUNCH_URL = /\/SAMLLaunch\?|\/OpenIDConnect\/Launch\?/;
/** Android tells of the exit before it takes the window away, and would take a new one with it. */
const CLOSING_TIME = 500;

/** Opens applications on a phone, and types the stored credentials into their pages. */
@Injectable()
export class InAppLaunch {
  private readonly browser = inject(InAppBrowser);
  private readonly allowedSchemes = inject(SharedDataService).allowedSchemes;
  private readonly isIos = inject(PhoneShell).system === 'ios';
  private readonly untilLogout = inject(SsoAppsService).untilLogout;
  /** Where each application's window was last. It opens there again. */
  private readonly openedTabs = new Map<AppId, string>();
  /** Phones have one such window: a fill that is still waiting must not reach the next application. */
  private stopFilling?: () => void;
  private isWindowOpen = false;
  private readonly closed = new Subject<void>();

  constructor() {
    onLogout(() => this.openedTabs.clear());
  }

  /** A window that opened sooner would take the place of the one that is showing. */
  async waitUntilClosed() {
    while (this.isWindowOpen) await firstValueFrom(this.closed);
  }

  /** The application opens at its beginning again. */
  clearLastUrl({ Id }: SsoApp) {
    this.openedTabs.delete(Id);
  }

  /** Whoever can tap a tile sees no window. An address that the phone hands to another application tells no exit. */
  markClosed() {
    this.isWindowOpen = false;
  }

  /** Whether a window came. */
  open(address: string, { Id, AccessKey }: SsoApp, record?: FormSignatureRecord) {
    const start = this.openedTabs.get(Id) ?? address;
    const tab = this.browser.open(start, '_blank', this.options());
    if (!tab) return false;
    /** Whoever has followed a link comes back to another site, where a form of the same names must get no password. */
    const isSameHost = (page: string) => new URL(page).host === new URL(address).host;
    const mayFill = isSameHost(start) ? () => true : isSameHost;
    const session = this.untilLogout();
    let remainingRecord = record;
    const stop = () => (remainingRecord = undefined);
    this.stopFilling?.();
    this.stopFilling = stop;
    this.isWindowOpen = true;
    const exit = () => {
      stop();
      setTimeout(() => {
        if (this.stopFilling !== stop) return;
        this.isWindowOpen = false;
        this.closed.next();
      }, CLOSING_TIME);
    };

    /** The fields that this window's pages had. */
    let sent: string[] = [];
    let pages = 0;
    /** Such a page may lead on to the form by itself, or somebody is signed in there. */
    let isWithoutForm = false;
    const createFieldCheck = (form = remainingRecord) => form && getScript(form, AccessKey, null);
    /** Gives those fields of the form that is next which the page has. */
    let fieldsHere = createFieldCheck();
    async function fill() {
      if (!remainingRecord || session.aborted) return;
      const page = pages;
      const script = await getScript(remainingRecord, AccessKey, sent);
      // The window may have closed meanwhile, and the plugin refuses an empty script.
      const found =
        remainingRecord && script ? ((await tab?.runScript(script)) as string[]) : undefined;
      sent = sent.concat(found ?? []);
      remainingRecord &&= { ...remainingRecord, Signatures: remainingRecord.Signatures?.slice(1) };
      fieldsHere = createFieldCheck();
      console.log('Script runned');
      if (!found || found.length || page !== pages) return;
      isWithoutForm = true;
      setTimeout(() => page === pages && stop(), MAX_REDIRECT_TIME);
    }

    /**
     * Somebody who is signed in there may sign out, and must not be signed in again by that. A slow page can be left
     * before it has loaded. Whoever has only allowed cookies on the way to the form has yet to sign in.
     */
    async function stopWhenUsed() {
      const isControlledByUser = () => !sent.length || isWithoutForm;
      while (remainingRecord && !session.aborted) {
        await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL));
        const fields = await fieldsHere;
        if (!isControlledByUser()) continue;
        const isUsedScript = fields ? `${IS_USED_SCRIPT} && !${fields}.length` : IS_USED_SCRIPT;
        // Not awaited: a page that is being left gives no answer.
        void tab
          ?.runScript(isUsedScript)
          .then((isUsed) => isUsed && isControlledByUser() && stop());
      }
    }

    let beforeFill: ReturnType<typeof setTimeout> | undefined;
    // On a slow network the next page takes its time.
    tab.on('loadstart', () => pages++);
    tab.on('loadstop', (loaded) => {
      pages++;
      isWithoutForm = false;
      if (this.isIos) tab.insertStyle('body { margin-top: 11% !important; }');
      if (loaded && !LAUNCH_URL.test(loaded) && !session.aborted) this.openedTabs.set(Id, loaded);
      // A page that leads on at once, or is told of twice, is filled once.
      clearTimeout(beforeFill);
      if (mayFill(loaded)) beforeFill = setTimeout(() => void fill(), FILL_DELAY);
    });
    tab.on('loaderror', (failed) => {
      const scheme = this.allowedSchemes.find((each) => failed.includes(each));
      if (!scheme) return;
      tab.close();
      // Its own exit may go to the address that is opened next.
      exit();
      this.browser.open(`${scheme}://`, '_system');
    });
    tab.on('exit', exit);
    void stopWhenUsed();
    return true;
  }

  private options() {
    const isDark = matchMedia('(prefers-color-scheme: dark)').matches;
    const [buttons, bar] = isDark ? ['#dadde4', '#172129'] : ['#8a8c94', '#ececec'];
    return [
      'closebuttoncaption=X,toolbarposition=top',
      `closebuttoncolor=${buttons},navigationbuttoncolor=${buttons},toolbarcolor=${bar}`,
      this.isIos ? 'usewkwebview=yes,location=no' : 'location=yes,hideurlbar=yes',
    ].join(',');
  }
}
