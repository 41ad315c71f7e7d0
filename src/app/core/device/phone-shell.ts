import { Service } from '@angular/core';
import { phoneSystem } from './phone-system';

/** The phone's own side of the application. In a browser there is none, and what only it can do does nothing. */
@Service()
export class PhoneShell {
  readonly isPhone = phoneSystem !== 'web';
  readonly system = phoneSystem;

  async device() {
    const { Device } = await import('@capacitor/device');
    const [{ identifier }, { manufacturer, model, platform, osVersion, webViewVersion }] =
      await Promise.all([Device.getId(), Device.getInfo()]);
    return { identifier, manufacturer, model, platform, osVersion, webViewVersion };
  }

  /** "Dark" has light letters, to stand on a dark bar. */
  async setStatusBarStyle(style: 'dark' | 'light') {
    if (!this.isPhone) return;
    const { StatusBar, Style } = await import('@capacitor/status-bar');
    await StatusBar.setStyle({ style: style === 'dark' ? Style.Dark : Style.Light });
  }

  /** Lets the pages reach under the status bar. */
  async extendUnderStatusBar() {
    if (!this.isPhone) return;
    const { StatusBar } = await import('@capacitor/status-bar');
    await StatusBar.setOverlaysWebView({ overlay: true });
  }

  async hideSplashScreen() {
    if (!this.isPhone) return;
    const { SplashScreen } = await import('@capacitor/splash-screen');
    await SplashScreen.hide();
  }

  async hideKeyboard() {
    if (!this.isPhone) return;
    const { Keyboard } = await import('@capacitor/keyboard');
    await Keyboard.hide();
  }
}
