import { findPerson } from '../data/people.ts';
import { deleteDocument, documentAt, putDocument } from './documents.ts';

/**
 * Records that a user has opened or left the page of a request, in the same way as the user's
 * browser.
 */
export function setPresence(
  host: string,
  requestId: number | string,
  userId: string,
  isPresent: boolean,
) {
  const path = `approver-viewers/${host}/requestid/${requestId}`;
  const person = findPerson(userId);
  const name = `${person?.domain}\\${person?.userId}\\${person?.guid}\\`;
  const others = ((documentAt(path)?.views ?? []) as string[]).filter(
    (view) => !view.startsWith(name),
  );
  const views = isPresent ? [...others, `${name}${Date.now()}`] : others;
  if (!views.length) return deleteDocument(path);
  putDocument(path, { id: String(requestId), lastViewed: new Date().toISOString(), views });
}
