import { requireResponse, Refusal } from '../core/http/outcome';
import type { AssignmentImport } from './assignment-import';

/**
 * Returns the imports in a response. The server may omit the list if there are no imports, or
 * return a list with empty entries.
 */
export function readAssignmentImports(reply: {
  result?: AssignmentImport[] | null;
  message?: string;
}) {
  const { result, message } = requireResponse(reply);
  if (!result && message) throw new Refusal(message);
  return (result ?? []).filter((each) => each);
}
