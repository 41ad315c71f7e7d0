import { iconPathOf, systems } from '../data/accounts.ts';
import { iconSvg } from '../data/icons.ts';
import { findPerson } from '../data/people.ts';
import { portraitOf } from '../data/portraits.ts';
import { openRoute, route } from '../router.ts';

export default [
  route('GET', '/vond/api/domains/:domain/users/:userId/photo', ({ params }) => {
    const person = findPerson(params.userId);
    if (person?.newPicture) return pictureReply(Buffer.from(person.newPicture, 'base64'));
    if (!person || person.photo === 'missing') return new Response(null, { status: 404 });
    if (person.photo === 'unreadable') return new Response(null, { status: 500 });
    return pictureReply(portraitOf(person.number));
  }),

  // Pages load these images by their address, so the requests contain no token.
  ...systems.map(({ connectorId, icon, color }) =>
    openRoute('GET', `/vond${iconPathOf(connectorId)}`, () => iconReply(icon, color)),
  ),
  // Picture of a privilege. "key.svg" returns the icon "key". If there is no icon of this name,
  // returns a general one.
  openRoute('GET', '/vond/Img/:file', ({ params }) =>
    iconReply(/^[a-z0-9-]*/.exec(params.file)![0], '#4a7fb5').catch(() =>
      iconReply('shield-key', '#4a7fb5'),
    ),
  ),
];

function pictureReply(picture: Buffer) {
  return new Response(new Uint8Array(picture), { headers: { 'content-type': 'image/png' } });
}

async function iconReply(icon: string, color: string) {
  return new Response(await iconSvg(icon, color), {
    headers: { 'content-type': 'image/svg+xml' },
  });
}
