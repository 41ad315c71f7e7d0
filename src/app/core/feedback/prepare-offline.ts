import { whenIdle } from '../when-idle';
import { loadAnimation, loadPlayer } from './animation';

/** Without a network nothing more can be loaded, so what tells people of it is here before. */
export function prepareOffline(loadPage: () => Promise<unknown>) {
  whenIdle(() => {
    const parts = [
      loadPage(),
      import('./feedback-alert.modal'),
      loadPlayer(),
      loadAnimation('no-internet'),
    ];
    for (const part of parts) part.catch(() => undefined);
  });
}
