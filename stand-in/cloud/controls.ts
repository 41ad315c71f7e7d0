/*
 * Routes that read and change the documents in memory, send push messages and set presence. They
 * write through the functions of the document store, so a changed document also reaches the open
 * pages that query it.
 */
import type { Fields } from '../../src/app/core/cloud-store/document-query.ts';
import { openRoute } from '../router.ts';
import { deleteDocument, documentAt, documentsIn, isCollection, putDocument } from './documents.ts';
import { setPresence } from './presence.ts';
import { push, type PushMessage } from './push.ts';

export default [
  openRoute('GET', '/__standin/documents/*', ({ params }) =>
    isCollection(params[0])
      ? documentsIn(params[0])
      : (documentAt(params[0]) ?? new Response(null, { status: 404 })),
  ),
  openRoute('PUT', '/__standin/documents/*', ({ params, body }) => {
    putDocument(params[0], body as Fields);
  }),
  openRoute('DELETE', '/__standin/documents/*', ({ params }) => {
    deleteDocument(params[0]);
  }),

  openRoute('POST', '/__standin/push', ({ body }) => {
    const { userId, message } = body as { userId: string; message: PushMessage };
    // Not awaited, because it keeps trying while no page has a matching token, and the response
    // would wait that long.
    void push(userId, message);
  }),

  openRoute('POST', '/__standin/presence', ({ body, headers }) => {
    const { requestId, userId, present } = body as {
      requestId: number | string;
      userId: string;
      present: boolean;
    };
    // `hostname` leaves out the port, so the host `localhost:4200` becomes `localhost` in the
    // document's path.
    setPresence(new URL(`http://${headers.host}`).hostname, requestId, userId, present);
  }),
];
