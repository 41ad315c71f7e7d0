import { findPerson } from '../data/people.ts';
import { route } from '../router.ts';

export default [
  route('GET', '/vond/api/domains/:domain/users/:userId/photo', ({ params }) => {
    const person = findPerson(params.userId);
    return person ? portrait(person.displayName) : new Response(null, { status: 404 });
  }),
];

/** A drawn head and shoulders, with colours of its own for each name. */
function portrait(name: string) {
  const hue = Array.from(name).reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7);
  const [ground, skin, hair, coat] = [
    `hsl(${hue} 45% 82%)`,
    `hsl(${20 + (hue % 15)} 45% ${45 + (hue % 35)}%)`,
    `hsl(${hue % 50} 35% ${15 + (hue % 30)}%)`,
    `hsl(${(hue + 160) % 360} 40% 42%)`,
  ];
  return new Response(
    `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96">
      <rect width="96" height="96" fill="${ground}"/>
      <circle cx="48" cy="38" r="21" fill="${hair}"/>
      <circle cx="48" cy="43" r="17" fill="${skin}"/>
      <path d="M12 96c2-24 18-31 36-31s34 7 36 31z" fill="${coat}"/>
    </svg>`,
    { headers: { 'content-type': 'image/svg+xml' } },
  );
}
