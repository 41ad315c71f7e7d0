import { requireReply, Refusal } from '../core/http/outcome';
import type { AssignmentImport } from './assignment-import';

/** Returns the imports of a response. A server that has none may omit the list, and a list may have empty entries. */
export function importsOf(reply: { result?: AssignmentImport[] | null; message?: string }) {
  const { result, message } = requireReply(reply);
  if (!result && message) throw new Refusal(message);
  return (result ?? []).filter((each) => each);
}
