import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import type { AuditItem, ThingToAuditNode } from '../campaign';

/** What a campaign can audit, by the numbers that the server takes. All else only holds these together. */
const entitlementTypes: Partial<Record<string, number>> = { ROLE: 1, PRIVILEGE: 2, 1: 1, 2: 2 };

/** Which of the things that are out of use are on show too. */
export interface StoreFilter {
  showDisabled: boolean;
  showHidden: boolean;
  showDeleted: boolean;
}

export const defaultStoreFilter: StoreFilter = {
  showDisabled: false,
  showHidden: false,
  showDeleted: false,
};

export function isShown(node: ThingToAuditNode, filter: StoreFilter) {
  return (
    (node.enabled && node.visible && !node.deleted) ||
    (!node.enabled && filter.showDisabled) ||
    (!node.visible && filter.showHidden) ||
    (node.deleted && filter.showDeleted)
  );
}

/** Stored items may name their type by its number. */
function keyOf(type: string | number, id: string | number) {
  return `${entitlementTypes[type] ?? type}/${id}`;
}
export const keyOfItem = ({ entitlementType, sourceId }: AuditItem) =>
  keyOf(entitlementType, sourceId);
const keyOfNode = ({ type, id }: ThingToAuditNode) => keyOf(type, id);
const isEntitlement = ({ type }: ThingToAuditNode) => !!entitlementTypes[type];

/** How much is chosen of what a node stands for: itself or, for a folder, what lies below it. "empty" has nothing to choose. */
export type SelectionState = 'all' | 'some' | 'none' | 'empty';

/** What is chosen but hidden shows too, in the marks of the folders above it. */
export function selectionStates(items: readonly AuditItem[], filter: StoreFilter) {
  const keys = new Set(items.map(keyOfItem));
  const isChosen = (node: ThingToAuditNode) => keys.has(keyOfNode(node));
  const cachedStates = new Map<ThingToAuditNode, SelectionState>();
  return (node: ThingToAuditNode) => {
    const mark = cachedStates.get(node) ?? calculateState(node);
    cachedStates.set(node, mark);
    return mark;
  };

  function calculateState(node: ThingToAuditNode): SelectionState {
    const displayedEntitlements = withDescendants(node, filter).filter(isEntitlement);
    if (!withDescendants(node).filter(isEntitlement).some(isChosen))
      return displayedEntitlements.length ? 'none' : 'empty';
    return (isEntitlement(node) ? isChosen(node) : displayedEntitlements.every(isChosen))
      ? 'all'
      : 'some';
  }
}

/**
 * Chooses a node and all that is on show below it, or lets it go with all below, hidden or not. `former` is what was
 * chosen of these before the last press on the node, and comes back; the press after that lets go of all.
 */
export function toggleThing(
  items: readonly AuditItem[],
  node: ThingToAuditNode,
  filter: StoreFilter,
  former: readonly AuditItem[] = [],
): AuditItem[] {
  const [mark, formerMark] = [items, former].map((list) => selectionStates(list, filter)(node));
  const below = new Set(selectedDescendants(items, node));
  if (mark === 'some' && formerMark === 'all') return items.filter((item) => !below.has(item));
  const isMarked = mark === 'all';
  const shown = isMarked ? [] : withDescendants(node, filter).map(itemOf);
  const chosen = [...(isMarked ? [] : below), ...former, ...shown];
  const isDuplicate = createDuplicateCheck(keyOfItem);
  const uniqueItems = chosen.filter((item) => !isDuplicate(item));
  return [...items.filter((item) => !below.has(item)), ...uniqueItems];
}

const itemOf = ({ id, type }: ThingToAuditNode): AuditItem => ({
  sourceId: String(id),
  entitlementType: type,
});

/** What is chosen of a node and all below it, hidden or not. */
export function selectedDescendants(items: readonly AuditItem[], node: ThingToAuditNode) {
  const keys = new Set(withDescendants(node).map(keyOfNode));
  return items.filter((item) => keys.has(keyOfItem(item)));
}

/** Without a filter, also what is hidden. */
function withDescendants(node: ThingToAuditNode, filter?: StoreFilter): ThingToAuditNode[] {
  const children = childrenOf(node).filter((child) => !filter || isShown(child, filter));
  return [node, ...children.flatMap((child) => withDescendants(child, filter))];
}

export function childrenOf({ children }: Pick<ThingToAuditNode, 'children'>) {
  return (children ?? []).filter((child) => child);
}

/** Whether there is anything to review among these. */
export function hasEntitlement(items: readonly AuditItem[]) {
  return items.some(({ entitlementType }) => entitlementTypes[entitlementType]);
}

/** The items as the server takes them. Those that it sent itself go back as they came. */
export function buildStoreDtoData(
  items: readonly AuditItem[],
  stored: readonly AuditItem[] = [],
): AuditItem[] {
  const storedItems = new Map(stored.map((item) => [keyOfItem(item), item]));
  return items.flatMap((item) => {
    const storedItem = storedItems.get(keyOfItem(item));
    if (storedItem) return [storedItem];
    const entitlementType = entitlementTypes[item.entitlementType];
    return entitlementType ? [{ ...item, entitlementType }] : [];
  });
}
