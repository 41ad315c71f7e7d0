import { Service } from '@angular/core';
import { phoneSystem } from './phone-system';

/**
 * Native functions of the phone, such as hiding the keyboard. In browsers, most of them do nothing.
 */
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

  /** Sets the style of the status bar. "dark" means light text for a dark background. */
  async setStatusBarStyle(style: 'dark' | 'light') {
    if (!this.isPhone) return;
    const { StatusBar, Style } = await import('@capacitor/status-bar');
    await StatusBar.setStyle({ style: style === 'dark' ? Style.Dark : Style.Light });
  }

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
