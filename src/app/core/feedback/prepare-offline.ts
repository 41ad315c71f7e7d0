import { loadAnimation, loadPlayer } from './animation';

/**
 * Loads the animation for the message about a missing network. This must happen in advance, because
 * nothing can be loaded without a network.
 */
export async function prepareOffline() {
  const parts = [loadPlayer, () => loadAnimation('no-internet')];
  for (const load of parts) await load().catch(() => undefined);
}
