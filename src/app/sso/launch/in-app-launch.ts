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

/** Milliseconds to wait after a page has loaded, so that it can render its form. */
const FILL_DELAY = 300;
/**
 * Milliseconds to wait for a redirect if a page has no sign-in form. If the page doesn't redirect
 * to a sign-in form in this time, the user is already signed in.
 */
const MAX_REDIRECT_TIME = 2000;
const POLL_INTERVAL = 150;
/**
 * Script that returns whether the user has clicked or typed on the page since it was first run
 * there. Always returns false if the page has a password field, because the user still has to sign
 * in.
 *
 * `navigator.userActivation` can't be used, because on iPhones, running a script in a page counts
 * as a click.
 */
const IS_USED_SCRIPT = `(() => {
  if (document.isUsed === undefined) {
    document.isUsed = false;
    for (const press of ['click', 'keydown'])
      document.addEventListener(press, (event) => (document.isUsed ||= event.isTrusted), true);
  }
  return document.isUsed && !document.querySelector('[type=password]');
})()`;
/**
 * URLs that contain an expiring token. They aren't stored as the last URL of an application,
 * because they wouldn't work the next time.
 */
const LAUNCH_URL = /\/SAMLLaunch\?|\/OpenIDConnect\/Launch\?/;
/**
 * Milliseconds to wait after the exit event before opening another window. Android sends the event
 * before it closes the window, and would close the new window too.
 */
const CLOSING_TIME = 500;

/**
 * Opens applications in a window within the phone app, and fills in their sign-in forms with the
 * stored credentials.
 */
@Injectable()
export class InAppLaunch {
  private readonly browser = inject(InAppBrowser);
  private readonly allowedSchemes = inject(SharedDataService).allowedSchemes;
  private readonly isIos = inject(PhoneShell).system === 'ios';
  private readonly untilLogout = inject(SsoAppsService).untilLogout;
  /**
   * Last URL that the user visited in each application. The application opens there the next time.
   */
  private readonly openedTabs = new Map<AppId, string>();
  /**
   * Stops filling in forms for the application in the window. Called when another application opens
   * in the same window, which could otherwise receive the wrong credentials.
   */
  private stopFilling?: () => void;
  private isWindowOpen = false;
  private readonly closed = new Subject<void>();

  constructor() {
    onLogout(() => this.openedTabs.clear());
  }

  /** Waits until the user has closed the window, because a new window would replace it. */
  async waitUntilClosed() {
    while (this.isWindowOpen) await firstValueFrom(this.closed);
  }

  /** Forgets the last URL of an application, so that it opens on its start page again. */
  clearLastUrl({ Id }: SsoApp) {
    this.openedTabs.delete(Id);
  }

  /**
   * Marks the window as closed. Called when the user taps a tile, which is only possible if no
   * window is open. The window's exit event may be missing, for example if the phone opened the URL
   * in another app.
   */
  markClosed() {
    this.isWindowOpen = false;
  }

  /** Opens an application. Returns whether a window has opened. */
  open(address: string, { Id, AccessKey }: SsoApp, record?: FormSignatureRecord) {
    const start = this.openedTabs.get(Id) ?? address;
    const tab = this.browser.open(start, '_blank', this.options());
    if (!tab) return false;
    const isSameHost = (page: string) => new URL(page).host === new URL(address).host;
    // If the user has followed a link, the last URL may be on another site. A form on that site
    // must not receive the password, even if its fields have the same names.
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

    /** Sign-in fields that were found so far on the pages of this window, and filled in. */
    let sent: string[] = [];
    let pageCount = 0;
    /**
     * Whether the current page has no sign-in form. The page may redirect to one, or the user may
     * already be signed in.
     */
    let isWithoutForm = false;
    const createFieldCheck = (form = remainingRecord) => form && getScript(form, AccessKey, null);
    /** Script that returns which fields of the next sign-in form are on the current page. */
    let fieldCheck = createFieldCheck();
    async function fill() {
      if (!remainingRecord || session.aborted) return;
      const page = pageCount;
      const script = await getScript(remainingRecord, AccessKey, sent);
      // Don't run the script if the window has closed, or if the script is empty, because the
      // in-app browser rejects empty scripts.
      const found =
        remainingRecord && script ? ((await tab?.runScript(script)) as string[]) : undefined;
      sent = sent.concat(found ?? []);
      remainingRecord &&= { ...remainingRecord, Signatures: remainingRecord.Signatures?.slice(1) };
      fieldCheck = createFieldCheck();
      console.log('Script runned');
      if (!found || found.length || page !== pageCount) return;
      isWithoutForm = true;
      setTimeout(() => page === pageCount && stop(), MAX_REDIRECT_TIME);
    }

    /**
     * Stops filling in forms when the user clicks or types on a page without a sign-in form.
     * Otherwise, users who sign out of an application would be signed in again.
     *
     * If the page contains fields of the next sign-in form, clicks are ignored, because the user
     * may only have accepted cookies. The page is checked at short intervals, so that a click is
     * noticed even if the user leaves a slow page before it has loaded.
     */
    async function stopWhenUsed() {
      const isControlledByUser = () => !sent.length || isWithoutForm;
      while (remainingRecord && !session.aborted) {
        await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL));
        const fields = await fieldCheck;
        if (!isControlledByUser()) continue;
        const isUsedScript = fields ? `${IS_USED_SCRIPT} && !${fields}.length` : IS_USED_SCRIPT;
        // Don't wait for the result, because a page that the user is leaving may never respond.
        void tab
          ?.runScript(isUsedScript)
          .then((isUsed) => isUsed && isControlledByUser() && stop());
      }
    }

    let fillTimer: ReturnType<typeof setTimeout> | undefined;
    // Count a page when it starts loading, not only when it has loaded. Otherwise, a slow redirect
    // would look as if the page didn't redirect.
    tab.on('loadstart', () => pageCount++);
    tab.on('loadstop', (loaded) => {
      pageCount++;
      isWithoutForm = false;
      if (this.isIos) tab.insertStyle('body { margin-top: 11% !important; }');
      if (loaded && !LAUNCH_URL.test(loaded) && !session.aborted) this.openedTabs.set(Id, loaded);
      // Restart the timer for each page, so that a page that redirects immediately isn't filled in.
      // If the event is repeated for the same page, this also prevents filling in the form twice.
      clearTimeout(fillTimer);
      if (mayFill(loaded)) fillTimer = setTimeout(() => void fill(), FILL_DELAY);
    });
    tab.on('loaderror', (failed) => {
      const scheme = this.allowedSchemes.find((each) => failed.includes(each));
      if (!scheme) return;
      tab.close();
      // Call `exit` here, because the window's exit event may be sent to the next window instead.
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
