import { setTimeout } from 'node:timers/promises';
import { findPerson } from '../data/people.ts';
import { state } from '../state.ts';
import { documentsIn } from './documents.ts';
import { pushToPages } from './live.ts';

/** As push services send it: the values of `data` are texts. */
export interface PushMessage {
  notification?: { title?: string; body?: string; image?: string };
  data?: Record<string, string>;
}

const sentSinceReset = state(() => ({}));

/** Reaches the person's devices, also one that is only just signing in. */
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
