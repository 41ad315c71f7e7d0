import { loadAnimation, loadPlayer } from './animation';

/**
 * Without a network nothing more can be loaded, so what tells people of it is here before. One part after
 * the other, in the order in which they matter: the person is doing something else meanwhile.
 */
export async function prepareOffline(loadPage: () => Promise<unknown>) {
  const parts = [
    () => import('./feedback-alert.modal'),
    loadPage,
    loadPlayer,
    () => loadAnimation('no-internet'),
  ];
  for (const load of parts) await load().catch(() => undefined);
}
