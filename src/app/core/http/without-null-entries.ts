import { isReply } from './outcome';

/** Servers may send null among the entries of a list, at any depth. Without it nothing else is hidden or broken. */
export function withoutNullEntries<Reply>(reply: Reply): Reply {
  if (Array.isArray(reply)) {
    return reply.filter((entry) => entry !== null).map(withoutNullEntries) as Reply;
  }
  if (!isReply(reply)) return reply;
  return Object.fromEntries(
    Object.entries(reply).map(([key, value]) => [key, withoutNullEntries(value)]),
  ) as Reply;
}
