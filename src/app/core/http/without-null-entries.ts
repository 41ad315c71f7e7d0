import { isReply } from './outcome';

/**
 * Removes null entries from all lists in a response. Servers may send them, and the other entries
 * must still be displayed.
 */
export function withoutNullEntries<Reply>(reply: Reply): Reply {
  if (Array.isArray(reply)) {
    return reply.filter((entry) => entry !== null).map(withoutNullEntries) as Reply;
  }
  if (!isReply(reply)) return reply;
  return Object.fromEntries(
    Object.entries(reply).map(([key, value]) => [key, withoutNullEntries(value)]),
  ) as Reply;
}
