/*
 * Checks that a short name stays whole, that a long one splits at a separator, and that one
 * without separators is cut 20 characters from its end.
 */
import { expect, it } from 'vitest';
import { divideName } from './divide-name';

it.each([
  ['Dock Workers', '', 'Dock Workers'],
  ['SEC_GLB_Sales_Team_West_ReadWrite', 'SEC_GLB_Sales_', 'Team_West_ReadWrite'],
  ['Warehouse Safety Inspection (HARBOR)', 'Warehouse Safety ', 'Inspection (HARBOR)'],
  ['Supercalifragilisticexpialidocious', 'Supercalifragi', 'listicexpialidocious'],
])('divides %s before its last words', (name, ...texts) => {
  // Both parts can contain zero-width spaces, which are removed so that the expected texts stay
  // readable.
  expect(divideName(name).map((text) => text.replaceAll('\u200b', ''))).toEqual(texts);
});
