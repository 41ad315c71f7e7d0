import type { UpdateSource } from './update-source';

const loadPlugin = async () => (await import('@capawesome/capacitor-live-update')).LiveUpdate;

/** The live-update service brings newer pages to the phone's shell, without its store. */
export class PhoneUpdates implements UpdateSource {
  private tell?: () => void;

  constructor() {
    // Without this word the shell goes back to the pages that it was installed with.
    void loadPlugin()
      .then((plugin) => plugin.ready())
      .catch((error: unknown) => console.warn(error));
  }

  onReady(tell: () => void) {
    this.tell = tell;
  }

  async check() {
    const plugin = await loadPlugin();
    // Downloads and unpacks it. A build that lies ready already isn't told again.
    const { nextBundleId } = await plugin.sync();
    if (nextBundleId) this.tell?.();
  }

  async activate() {
    await (await loadPlugin()).reload();
  }
}
