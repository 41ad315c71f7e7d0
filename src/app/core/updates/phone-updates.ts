import type { UpdateProvider } from './update-provider';

/**
 * Loads the module that contains the plugin. Don't resolve a promise with the plugin itself. The
 * plugin has a method for every name, even `then`, so JavaScript would treat it as another promise
 * and wait forever.
 */
const loadPlugin = () => import('@capawesome/capacitor-live-update');

/**
 * Downloads new versions of the pages from the live-update service, without the phone's app store.
 */
export class PhoneUpdates implements UpdateProvider {
  private notifyReady?: () => void;

  constructor() {
    // Confirm that the current version works. Otherwise, the phone returns to the version that was
    // installed from the app store.
    void loadPlugin()
      .then(({ LiveUpdate }) => LiveUpdate.ready())
      .catch((error: unknown) => console.warn(error));
  }

  onReady(listener: () => void) {
    this.notifyReady = listener;
  }

  async check() {
    const { LiveUpdate } = await loadPlugin();
    // Downloads and unpacks a new version. If the new version is already on the device,
    // `nextBundleId` is empty.
    const { nextBundleId } = await LiveUpdate.sync();
    if (nextBundleId) this.notifyReady?.();
  }

  async activate() {
    const { LiveUpdate } = await loadPlugin();
    await LiveUpdate.reload();
  }
}
