import type { Identifier } from '@mdn/browser-compat-data';
import type { Page } from '@playwright/test';
import { features, lacks } from '../tools/lowest-systems.ts';
import { test as base, expect } from './fixture';

type System = 'ios' | 'android';
type Options = Record<string, string>;
type Plugins = Record<string, Record<string, (options: Options) => unknown>>;

/**
 * Simulates the native side of a phone. The page runs the real Capacitor library and the real plugin proxies against
 * it. A method that isn't listed here fails like one that a phone doesn't have.
 */
class PlayedPhone {
  private readonly calls: [name: string, options: Options][] = [];
  private readonly page;
  private isRegistered = false;
  readonly system;
  readonly vault = new Map<string, string>();

  /** Results of the plugin methods. A test can replace them. A method that throws simulates a refusal. */
  readonly plugins: Plugins = {
    Bugsee: { launch: done },
    Device: {
      getId: () => ({ identifier: 'device-1' }),
      getInfo: () => ({
        manufacturer: 'Acme',
        model: 'A1',
        platform: this.system,
        osVersion: '17',
      }),
    },
    FCM: {
      getToken: () => ({ token: this.system === 'ios' && !this.isRegistered ? 'deaf' : 'push-1' }),
      subscribeTo: done,
    },
    FileOpener: { open: done },
    Filesystem: { writeFile: ({ path }) => ({ uri: `file:///data/${path}` }) },
    Geolocation: { getCurrentPosition: () => ({ coords: { latitude: 59.9, longitude: 10.7 } }) },
    InAppBrowser: { open: done, executeScript: done, insertCSS: done, close: done },
    Keyboard: { hide: done, getResizeMode: () => ({ mode: 'native' }) },
    LiveUpdate: { ready: done, sync: () => ({ nextBundleId: null }), reload: done },
    NativeBiometric: {
      isAvailable: () => ({ isAvailable: true }),
      verifyIdentity: done,
      isDataSaved: ({ key }) => ({ isSaved: this.vault.has(key) }),
      getData: ({ key }) => ({ value: this.vault.get(key) }),
      setData: ({ key, value }) => void this.vault.set(key, value),
    },
    Network: { getStatus: () => ({ connected: true }) },
    PushNotifications: {
      requestPermissions: () => ({ receive: 'granted' }),
      register: done,
      removeAllDeliveredNotifications: done,
    },
    Share: { share: done },
    SplashScreen: { hide: done },
    StatusBar: { setStyle: done, setOverlaysWebView: done },
  };

  constructor(page: Page, system: System) {
    this.page = page;
    this.system = system;
  }

  async start() {
    await this.page.exposeFunction('toPhone', (plugin: string, name: string, options: Options) => {
      this.calls.push([`${plugin}.${name}`, options]);
      return this.plugins[plugin][name](options);
    });
    const methods = Object.entries(this.plugins).map(
      ([plugin, answers]) => [plugin, Object.keys(answers)] as const,
    );
    await this.page.addInitScript(bridge, { system: this.system, methods });
    await this.page.addInitScript(forget, tooNew(this.system));
  }

  /** Returns the options of all calls so far to a method, such as "Share.share". */
  asked(method: string) {
    return this.calls.filter(([name]) => name === method).map(([, options]) => options);
  }

  /** Waits until the page has called the method with at least these options. */
  async isAsked(method: string, options?: object) {
    const call = options ? expect.objectContaining({ ...options }) : undefined;
    await expect.poll(() => this.asked(method), method).toContainEqual(call);
  }

  /** Sends an event, such as "Network.networkStatusChange", as soon as the page listens for it. */
  async tell(event: string, data: object) {
    await this.page.waitForFunction(
      ([event, data]) => (window as unknown as Bridged).fromPhone(event, data),
      [event, data] as const,
    );
  }

  /**
   * Uses another page as the in-app browser window. `executeScript` returns no result, because the plugin can't
   * return one on sites that forbid `eval`.
   */
  async showSitesIn(site: Page) {
    await site.exposeFunction('toPassgate', (text: string) =>
      this.tell('InAppBrowser.message', { data: JSON.parse(text) as object }),
    );
    await site.addInitScript((system) => {
      const bridge = { postMessage: (window as unknown as { toPassgate: unknown }).toPassgate };
      const ofIphone = { webkit: { messageHandlers: { cordova_iab: bridge } } };
      Object.assign(window, system === 'ios' ? ofIphone : { cordova_iab: bridge });
    }, this.system);
    const session = await site.context().newCDPSession(site);
    this.plugins['InAppBrowser']['executeScript'] = async ({ code }) => {
      // On iPhones, a page counts as used by the user after each script.
      const userGesture = this.system === 'ios';
      const run = session.send('Runtime.evaluate', { expression: code, userGesture });
      // A page that is being left returns no result. On a phone, this isn't an error.
      await run.catch(() => undefined);
    };
  }

  /** Delivers the phone's own token, which arrives some time after the page has asked to register. */
  async register() {
    await this.isAsked('PushNotifications.register');
    this.isRegistered = true;
    await this.tell('PushNotifications.registration', { value: 'of-the-phone' });
  }
}

function done() {}

interface Bridged {
  toPhone: (plugin: string, method: string, options: unknown) => Promise<unknown>;
  /** Returns whether the page listens for the event. */
  fromPhone: (event: string, data: object) => boolean;
}

/** Runs in the page, and adds what the native side of a phone adds before the application starts. */
function bridge(phone: { system: System; methods: (readonly [string, string[]])[] }) {
  const page = window as unknown as Bridged;
  const listeners = new Map<string, { event: string; callback: (data: object) => void }>();
  page.fromPhone = (event, data) => {
    const found = [...listeners.values()].filter((listener) => listener.event === event);
    for (const { callback } of found) callback(data);
    return found.length > 0;
  };
  const Capacitor = {
    Plugins: {},
    PluginHeaders: phone.methods.map(([name, methods]) => ({
      name,
      methods: [
        ...methods.map((name) => ({ name, rtype: 'promise' })),
        { name: 'addListener' },
        { name: 'removeListener' },
      ],
    })),
    // A page may call this method before the Capacitor library has loaded.
    isPluginAvailable: (plugin: string) => phone.methods.some(([name]) => name === plugin),
    nativePromise: (...call: Parameters<Bridged['toPhone']>) => page.toPhone(...call),
    nativeCallback(plugin: string, method: string, options: Options, callback: () => void) {
      if (method === 'removeListener') return listeners.delete(options['callbackId']);
      const id = crypto.randomUUID();
      listeners.set(id, { event: `${plugin}.${options['eventName']}`, callback });
      return id;
    },
  };
  // This plugin has no proxy, because the native side adds its function to the page.
  function open(address: string, target: string, options: string) {
    const ask = (method: string, details?: object) => page.toPhone('InAppBrowser', method, details);
    void ask('open', { address, target, options });
    return {
      // There is only one window, so only the last one opened receives events.
      addEventListener(name: string, callback: (data: object) => void) {
        const event = `InAppBrowser.${name}`;
        listeners.set(event, { event, callback });
      },
      executeScript: (script: object) => ask('executeScript', script),
      insertCSS: (style: object) => ask('insertCSS', style),
      close: () => ask('close'),
    };
  }
  const mark =
    phone.system === 'ios'
      ? { webkit: { messageHandlers: { bridge: {} } } }
      : { androidBridge: {} };
  Object.assign(window, mark, { Capacitor, cordova: { InAppBrowser: { open } } });
}

/**
 * Returns the methods that the oldest supported system lacks. They are removed so that libraries can't use them
 * either.
 */
function tooNew(system: System) {
  const browser = system === 'ios' ? 'safari_ios' : 'chrome';
  const owners = Object.entries({ ...features.api, ...features.javascript.builtins }) as [
    string,
    Identifier,
  ][];
  return owners
    .filter(([, owner]) => !lacks(browser, owner))
    .flatMap(([name, owner]) =>
      Object.keys(owner)
        .filter((member) => lacks(browser, owner[member]))
        .map((member) => [name, member.replace('_static', '')]),
    );
}

/** Runs in the page, and removes the methods. */
function forget(methods: string[][]) {
  for (const [name, method] of methods) {
    const owner = Reflect.get(window, name) as { prototype?: object } | undefined;
    for (const holder of [owner, owner?.prototype, name === 'Window' && window]) {
      const found = holder && Object.getOwnPropertyDescriptor(holder, method);
      if (holder && typeof (found || {}).value === 'function')
        Reflect.deleteProperty(holder, method);
    }
  }
}

/**
 * Simulates an iPad in the desktop project, and an Android phone in the phone project. Uncaught errors fail the test.
 */
export const test = base.extend<{ phone: PlayedPhone }>({
  hasTouch: true,
  phone: [
    async ({ page, isMobile }, use) => {
      const uncaught: string[] = [];
      page.on('pageerror', ({ message }) => uncaught.push(message));
      page.on('console', (line) => line.text().startsWith('ERROR') && uncaught.push(line.text()));
      const phone = new PlayedPhone(page, isMobile ? 'android' : 'ios');
      await phone.start();
      await use(phone);
      expect(uncaught).toEqual([]);
    },
    { auto: true },
  ],
});
