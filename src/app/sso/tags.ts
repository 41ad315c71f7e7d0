import type { PortalRecord } from './sso-app';

type Tagged = Pick<PortalRecord, 'Tags' | 'EnterpriseTags' | 'Description'>;

/** Splits a text into tags, without duplicates and surrounding spaces. */
export function stringToList(text: string | null | undefined, separator = ',') {
  return [...new Set(text?.split(separator).map((tag) => tag.trim()))].filter(Boolean);
}

export function tagsOf(apps: readonly Tagged[], field: 'Tags' | 'EnterpriseTags') {
  return stringToList(apps.map((app) => app[field] ?? '').join(','));
}

/**
 * Returns whether the tags or the description of an application contain the given tag. Partial
 * matches count too.
 */
export function hasTag({ Tags, EnterpriseTags, Description }: Tagged, tag: string) {
  return (
    !!Tags?.includes(tag) ||
    !!EnterpriseTags?.includes(tag) ||
    !!Description?.toLowerCase().includes(tag.toLowerCase())
  );
}

/** Returns the tags that all applications have in common, in the order of the last application. */
export function commonTagsOf(apps: readonly Tagged[]) {
  const lists = apps.map(({ Tags }) => stringToList(Tags));
  return (lists.at(-1) ?? []).filter((tag) => lists.every((tags) => tags.includes(tag)));
}

export interface TagChanges {
  commonTags: readonly string[];
  removedTags: readonly string[];
}

export function addTags({ commonTags, removedTags }: TagChanges, text: string): TagChanges {
  const added = stringToList(text);
  return {
    commonTags: [...new Set([...commonTags, ...added])],
    removedTags: removedTags.filter((tag) => !added.includes(tag)),
  };
}

export function removeTag({ commonTags, removedTags }: TagChanges, tag: string): TagChanges {
  return {
    commonTags: commonTags.filter((each) => each !== tag),
    removedTags: [...removedTags, tag],
  };
}

/**
 * Returns an application's tags after the changes. The common tags come first, followed by the
 * application's other tags.
 */
export function compileTags({ Tags }: Tagged, { commonTags, removedTags }: TagChanges) {
  return stringToList([...commonTags, Tags ?? ''].join(','))
    .filter((tag) => !removedTags.includes(tag))
    .join(',');
}
