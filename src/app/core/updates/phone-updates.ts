import type { UpdateProvider } from './update-provider';

/**
 * Returns the module of the plugin, not the plugin itself. The plugin has a function for every
 * name, even for `then`, so a promise of the plugin would never resolve.
 */
const loadPlugin = () => import('@capawesome/capacitor-live-update');

/**
 * Downloads new versions of the pages from the live-update service, without the phone's app store.
 */
export class PhoneUpdates implements UpdateProvider {
  private notifyReady?: () => void;

  constructor() {
    // Confirms that the current version works. Otherwise, the phone returns to the version that was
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
