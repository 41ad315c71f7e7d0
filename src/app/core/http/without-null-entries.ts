/**
 * Removes null entries from all lists in a response. Servers may send such entries, and pages must
 * still display the others.
 */
export function withoutNullEntries<Reply>(reply: Reply): Reply {
  if (Array.isArray(reply)) {
    return reply.filter((entry) => entry !== null).map(withoutNullEntries) as Reply;
  }
  if (typeof reply !== 'object' || reply === null) return reply;
  return Object.fromEntries(
    Object.entries(reply).map(([key, value]) => [key, withoutNullEntries(value)]),
  ) as Reply;
}
