import { inject, Injectable } from '@angular/core';
import { SharedDataService } from '../../core/cache/shared-data.service';
import { InAppBrowser } from '../../core/device/in-app-browser';
import { PhoneShell } from '../../core/device/phone-shell';
import { onLogout } from '../../core/events/on-logout';
import type { AppId, SsoApp } from '../sso-app';
import { SsoAppsService } from '../sso-apps.service';
import { getScript } from './fill-script';
import type { FormSignatureRecord } from './form-signature';

/** Lets a page that has loaded draw its form. */
const BEFORE_FILL = 300;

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
  private endFilling?: () => void;

  constructor() {
    onLogout(() => this.openedTabs.clear());
  }

  /** Whether a window came. */
  open(address: string, { Id, AccessKey }: SsoApp, record?: FormSignatureRecord) {
    const tab = this.browser.open(this.openedTabs.get(Id) ?? address, '_blank', this.options());
    if (!tab) return false;
    const session = this.untilLogout();
    let rest = record;
    const end = () => (rest = undefined);
    this.endFilling?.();
    this.endFilling = end;

    async function fill() {
      if (!rest || session.aborted) return;
      const script = await getScript(rest, AccessKey);
      // The window may have closed meanwhile, and the plugin refuses an empty script.
      if (rest && script) await tab?.runScript(script);
      rest &&= { ...rest, Signatures: rest.Signatures?.slice(1) };
      console.log('Script runned');
    }

    tab.on('loadstop', (loaded) => {
      if (this.isIos) tab.insertStyle('body { margin-top: 11% !important; }');
      if (loaded && !session.aborted) this.openedTabs.set(Id, loaded);
      setTimeout(() => void fill(), BEFORE_FILL);
    });
    tab.on('loaderror', (failed) => {
      const scheme = this.allowedSchemes.find((each) => failed.includes(each));
      if (!scheme) return;
      tab.close();
      this.browser.open(`${scheme}://`, '_system');
    });
    tab.on('exit', end);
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
