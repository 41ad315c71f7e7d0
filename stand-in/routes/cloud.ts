/*
 * Serves stored documents, live streams of them and drawn pictures over HTTP. A GET on
 * `/cloud/live/:page` opens the stream of a page, and a PUT on the same path hands over the
 * subscriptions of that page. Whatever `*` matches reaches the document functions as `params[0]`.
 */
import type { Fields } from '../../src/app/core/cloud-store/document-query.ts';
import { addDocument, deleteDocument, documentAt, putDocument } from '../cloud/documents.ts';
import { follow, openStream, type Subscriptions } from '../cloud/live.ts';
import { openRoute } from '../router.ts';

export default [
  openRoute('GET', '/cloud/live/:page', ({ params }) => openStream(params.page)),
  openRoute('PUT', '/cloud/live/:page', ({ params, body }) =>
    follow(params.page, body as Subscriptions) ? {} : new Response(null, { status: 404 }),
  ),

  openRoute('POST', '/cloud/documents/*', ({ params, body }) => ({
    id: addDocument(params[0], body as Fields),
  })),
  openRoute('PUT', '/cloud/documents/*', ({ params, body }) => {
    putDocument(params[0], body as Fields);
  }),
  openRoute('PATCH', '/cloud/documents/*', ({ params, body }) => {
    const fields = documentAt(params[0]);
    if (!fields) return new Response(null, { status: 404 });
    // Merges only the top level: fields that aren't sent survive, while a sent object replaces the
    // stored one whole. With { a: 1, b: 2 } stored, a body of { b: 3 } leaves { a: 1, b: 3 }.
    putDocument(params[0], { ...fields, ...(body as Fields) });
    return {};
  }),
  openRoute('DELETE', '/cloud/documents/*', ({ params }) => {
    deleteDocument(params[0]);
  }),

  openRoute('GET', '/cloud/pictures/:name', ({ params }) =>
    screenshot(params.name.replace('.svg', '')),
  ),
];

/** Returns a drawn screenshot for the release notes. */
function screenshot(name: string) {
  // Varies the bars by row: the upper ones shrink from 150 to 84, and the lower ones grow from 110
  // to 146.
  const rows = [96, 136, 176, 216].map(
    (y, index) => `<circle cx="34" cy="${y}" r="11" fill="#d9dee6"/>
      <rect x="54" y="${y - 9}" width="${150 - index * 22}" height="7" rx="3" fill="#8b95a7"/>
      <rect x="54" y="${y + 3}" width="${110 + index * 12}" height="6" rx="3" fill="#d9dee6"/>`,
  );
  return new Response(
    `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="260" viewBox="0 0 240 260">
      <rect width="240" height="260" fill="#fff"/><rect width="240" height="56" fill="#0081c6"/>
      <text x="120" y="34" text-anchor="middle" font-family="sans-serif" font-size="16" fill="#fff"
        >${name.replace(/[<>&]/g, '')}</text>${rows.join('')}
    </svg>`,
    { headers: { 'content-type': 'image/svg+xml' } },
  );
}
