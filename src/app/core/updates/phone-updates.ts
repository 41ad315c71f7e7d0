import type { UpdateProvider } from './update-provider';

/** Gives the module. The plugin itself answers to any name, also to `then`, so a promise of it never ends. */
const loadPlugin = () => import('@capawesome/capacitor-live-update');

/** The live-update service brings newer pages to the phone's shell, without its store. */
export class PhoneUpdates implements UpdateProvider {
  private tell?: () => void;

  constructor() {
    // Without this word the shell goes back to the pages that it was installed with.
    void loadPlugin()
      .then(({ LiveUpdate }) => LiveUpdate.ready())
      .catch((error: unknown) => console.warn(error));
  }

  onReady(tell: () => void) {
    this.tell = tell;
  }

  async check() {
    const { LiveUpdate } = await loadPlugin();
    // Downloads and unpacks it. A build that lies ready already isn't told again.
    const { nextBundleId } = await LiveUpdate.sync();
    if (nextBundleId) this.tell?.();
  }

  async activate() {
    const { LiveUpdate } = await loadPlugin();
    await LiveUpdate.reload();
  }
}
