/*
 * Checks how tags are listed, searched and edited for several applications at once.
 */
import { expect, it } from 'vitest';
import { addTags, commonTagsOf, compileTags, hasTag, removeTag, tagsOf } from './tags';

it('lists each tag once, without surrounding spaces', () => {
  const apps = [{ Tags: 'B,A' }, { Tags: null }, { Tags: 'A, C, A' }];
  expect(tagsOf(apps, 'Tags')).toEqual(['B', 'A', 'C']);
});

// Descriptions match in any case, but "HR" as a tag doesn't match "hr". Part of a tag is enough,
// as in "chr".
it.each([
  [{ Description: 'HR portal' }, 'hr', true],
  [{ Tags: 'chr,ops' }, 'hr', true],
  [{ Tags: 'HR', Description: null }, 'hr', false],
  [{ EnterpriseTags: 'a+' }, 'a+', true],
  [{ Description: 'x' }, '(x)', false],
])('searches %j for the tag %s: %s', (app, tag, isFound) => {
  expect(hasTag(app, tag)).toBe(isFound);
});

it('changes the common tags and keeps the other tags of each application', () => {
  const apps = [{ Tags: 'a,b,c' }, { Tags: 'c,b' }];
  const commonTags = commonTagsOf(apps);
  expect(commonTags).toEqual(['c', 'b']);
  const changes = addTags(removeTag({ commonTags, removedTags: [] }, 'b'), 'd');
  // The common tags come first, followed by the application's own: "a" survives, "b" is gone.
  expect(apps.map((app) => compileTags(app, changes))).toEqual(['c,d,a', 'c,d']);
  // Adding "b" again cancels its removal.
  expect(compileTags(apps[1], addTags(changes, 'b,e'))).toBe('c,d,b,e');
});
