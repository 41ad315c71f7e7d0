import type { Identifier } from '@mdn/browser-compat-data';
import type { Page } from '@playwright/test';
import { features, lacks } from '../tools/lowest-systems.ts';
import { test as base, expect } from './fixture';

type System = 'ios' | 'android';
type Options = Record<string, string>;
type Plugins = Record<string, Record<string, (options: Options) => unknown>>;

/**
 * Simulates the native side of a phone. The page runs the real Capacitor library and the real
 * plugin proxies against it. A method that isn't listed here fails like one that a phone doesn't
 * have.
 */
class SimulatedPhone {
  private readonly calls: [name: string, options: Options][] = [];
  private readonly page;
  private isRegistered = false;
  readonly system;
  readonly vault = new Map<string, string>();

  /**
   * Results of the plugin methods. A test can replace them. A method that throws simulates a
   * refusal.
   */
  readonly plugins: Plugins = {
    Bugsee: { launch: doNothing },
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
      subscribeTo: doNothing,
    },
    FileOpener: { open: doNothing },
    Filesystem: { writeFile: ({ path }) => ({ uri: `file:///data/${path}` }) },
    Geolocation: { getCurrentPosition: () => ({ coords: { latitude: 59.9, longitude: 10.7 } }) },
    InAppBrowser: {
      open: doNothing,
      executeScript: doNothing,
      insertCSS: doNothing,
      close: doNothing,
    },
    Keyboard: { hide: doNothing, getResizeMode: () => ({ mode: 'native' }) },
    LiveUpdate: { ready: doNothing, sync: () => ({ nextBundleId: null }), reload: doNothing },
    NativeBiometric: {
      isAvailable: () => ({ isAvailable: true }),
      verifyIdentity: doNothing,
      isDataSaved: ({ key }) => ({ isSaved: this.vault.has(key) }),
      getData: ({ key }) => ({ value: this.vault.get(key) }),
      setData: ({ key, value }) => void this.vault.set(key, value),
    },
    Network: { getStatus: () => ({ connected: true }) },
    PushNotifications: {
      requestPermissions: () => ({ receive: 'granted' }),
      register: doNothing,
      removeAllDeliveredNotifications: doNothing,
    },
    Share: { share: doNothing },
    SplashScreen: { hide: doNothing },
    StatusBar: { setStyle: doNothing, setOverlaysWebView: doNothing },
  };

  constructor(page: Page, system: System) {
    this.page = page;
    this.system = system;
  }

  async start() {
    await this.page.exposeFunction(
      'callPhone',
      (plugin: string, name: string, options: Options) => {
        this.calls.push([`${plugin}.${name}`, options]);
        return this.plugins[plugin][name](options);
      },
    );
    const methods = Object.entries(this.plugins).map(
      ([plugin, methods]) => [plugin, Object.keys(methods)] as const,
    );
    await this.page.addInitScript(addNativeBridge, { system: this.system, methods });
    await this.page.addInitScript(removeMethods, unsupportedMethods(this.system));
  }

  /** Returns the options of all calls so far to a method, such as "Share.share". */
  callsOf(method: string) {
    return this.calls.filter(([name]) => name === method).map(([, options]) => options);
  }

  /** Waits until the page has called the method with at least these options. */
  async waitForCall(method: string, options?: object) {
    const call = options ? expect.objectContaining({ ...options }) : undefined;
    await expect.poll(() => this.callsOf(method), method).toContainEqual(call);
  }

  /** Sends an event, such as "Network.networkStatusChange", as soon as the page listens for it. */
  async sendEvent(event: string, data: object) {
    await this.page.waitForFunction(
      ([event, data]) => (window as unknown as NativeBridge).receiveEvent(event, data),
      [event, data] as const,
    );
  }

  /**
   * Uses another page as the in-app browser window. `executeScript` returns no result, because the
   * plugin can't return one on sites that forbid `eval`.
   */
  async useAsInAppBrowser(site: Page) {
    await site.exposeFunction('toPassgate', (text: string) =>
      this.sendEvent('InAppBrowser.message', { data: JSON.parse(text) as object }),
    );
    await site.addInitScript((system) => {
      const bridge = { postMessage: (window as unknown as { toPassgate: unknown }).toPassgate };
      const iosGlobals = { webkit: { messageHandlers: { cordova_iab: bridge } } };
      Object.assign(window, system === 'ios' ? iosGlobals : { cordova_iab: bridge });
    }, this.system);
    const session = await site.context().newCDPSession(site);
    this.plugins['InAppBrowser']['executeScript'] = async ({ code }) => {
      // On iPhones, a page counts as used by the user after each script.
      const userGesture = this.system === 'ios';
      const evaluation = session.send('Runtime.evaluate', { expression: code, userGesture });
      // If the browser leaves the page before the script ends, there is no result. On a phone, this
      // isn't an error.
      await evaluation.catch(() => undefined);
    };
  }

  /**
   * Delivers the phone's own token, which arrives some time after the page has asked to register.
   */
  async deliverPushToken() {
    await this.waitForCall('PushNotifications.register');
    this.isRegistered = true;
    await this.sendEvent('PushNotifications.registration', { value: 'of-the-phone' });
  }
}

function doNothing() {}

interface NativeBridge {
  callPhone: (plugin: string, method: string, options: unknown) => Promise<unknown>;
  /** Returns whether the page listens for the event. */
  receiveEvent: (event: string, data: object) => boolean;
}

/**
 * Runs in the page before the application starts, and adds the objects that the native side of a
 * phone provides.
 */
function addNativeBridge(phone: { system: System; methods: (readonly [string, string[]])[] }) {
  const page = window as unknown as NativeBridge;
  const listeners = new Map<string, { event: string; callback: (data: object) => void }>();
  page.receiveEvent = (event, data) => {
    const matching = [...listeners.values()].filter((listener) => listener.event === event);
    for (const { callback } of matching) callback(data);
    return matching.length > 0;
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
    nativePromise: (...call: Parameters<NativeBridge['callPhone']>) => page.callPhone(...call),
    nativeCallback(plugin: string, method: string, options: Options, callback: () => void) {
      if (method === 'removeListener') return listeners.delete(options['callbackId']);
      const id = crypto.randomUUID();
      listeners.set(id, { event: `${plugin}.${options['eventName']}`, callback });
      return id;
    },
  };
  // This plugin has no proxy, because the native side adds its function to the page.
  function open(address: string, target: string, options: string) {
    const callPlugin = (method: string, details?: object) =>
      page.callPhone('InAppBrowser', method, details);
    void callPlugin('open', { address, target, options });
    return {
      // There is only one window, so only the last one opened receives events.
      addEventListener(name: string, callback: (data: object) => void) {
        const event = `InAppBrowser.${name}`;
        listeners.set(event, { event, callback });
      },
      executeScript: (script: object) => callPlugin('executeScript', script),
      insertCSS: (style: object) => callPlugin('insertCSS', style),
      close: () => callPlugin('close'),
    };
  }
  const systemGlobals =
    phone.system === 'ios'
      ? { webkit: { messageHandlers: { bridge: {} } } }
      : { androidBridge: {} };
  Object.assign(window, systemGlobals, { Capacitor, cordova: { InAppBrowser: { open } } });
}

/**
 * Returns the methods that the oldest supported system lacks. They are removed so that libraries
 * can't use them either.
 */
function unsupportedMethods(system: System) {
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
function removeMethods(methods: string[][]) {
  for (const [name, method] of methods) {
    const owner = Reflect.get(window, name) as { prototype?: object } | undefined;
    for (const holder of [owner, owner?.prototype, name === 'Window' && window]) {
      const property = holder && Object.getOwnPropertyDescriptor(holder, method);
      if (holder && typeof (property || {}).value === 'function')
        Reflect.deleteProperty(holder, method);
    }
  }
}

/**
 * Simulates an iPad in the desktop project, and an Android phone in the phone project. Uncaught
 * errors fail the test.
 */
export const test = base.extend<{ phone: SimulatedPhone }>({
  hasTouch: true,
  phone: [
    async ({ page, isMobile }, use) => {
      const uncaughtErrors: string[] = [];
      page.on('pageerror', ({ message }) => uncaughtErrors.push(message));
      page.on(
        'console',
        (line) => line.text().startsWith('ERROR') && uncaughtErrors.push(line.text()),
      );
      const phone = new SimulatedPhone(page, isMobile ? 'android' : 'ios');
      await phone.start();
      await use(phone);
      expect(uncaughtErrors).toEqual([]);
    },
    { auto: true },
  ],
});
