import { loadAnimation, loadPlayer } from './animation';

/** Without a network nothing more can be loaded, so the picture that tells of it is here before. */
export async function prepareOffline() {
  const parts = [loadPlayer, () => loadAnimation('no-internet')];
  for (const load of parts) await load().catch(() => undefined);
}
