import { setTimeout } from 'node:timers/promises';
import { findPerson } from '../data/people.ts';
import { state } from '../state.ts';
import { documentsIn } from './documents.ts';
import { pushToPages } from './live.ts';

/** A push message. As in real push services, all values in `data` are strings. */
export interface PushMessage {
  notification?: { title?: string; body?: string; image?: string };
  data?: Record<string, string>;
}

const sentSinceReset = state(() => ({}));

/**
 * Sends a push message to the user's devices. If no device is connected, tries again for 10
 * seconds, because the user may be just signing in.
 */
export async function push(userId: string, message: PushMessage) {
  const person = findPerson(userId);
  const current = sentSinceReset();
  for (let tries = 0; tries < 100 && sentSinceReset() === current; tries++) {
    const tokens = documentsIn('users')
      .filter((device) => device.userGUID === person?.guid)
      .map((device) => device.firebaseToken);
    if (pushToPages(tokens, message)) return;
    await setTimeout(100);
  }
}
