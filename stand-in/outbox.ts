import { state } from './state.ts';

interface Sent {
  to: string;
  channel: string;
  code: string;
  text: string;
  at: string;
}

/** Codes and messages that were sent to users. */
export const outbox = state((): Sent[] => []);
