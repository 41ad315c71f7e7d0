import { loadAnimation, loadPlayer } from './animation';

/**
 * Loads the animation for the message about a missing network in advance, because it can't be
 * loaded later.
 */
export async function prepareOffline() {
  const parts = [loadPlayer, () => loadAnimation('no-internet')];
  for (const load of parts) await load().catch(() => undefined);
}
