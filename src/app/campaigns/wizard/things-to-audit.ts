import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import type { AuditItem, ThingToAuditNode } from '../campaign';

/**
 * Types that a campaign can audit, with the server's numbers. Nodes of all other types are folders.
 */
const entitlementTypes: Partial<Record<string, number>> = { ROLE: 1, PRIVILEGE: 2, 1: 1, 2: 2 };

/** Options for displaying items that are disabled, hidden or deleted. */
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

/** Returns a key for an item. The type can be a name or, in stored items, a number. */
function keyOf(type: string | number, id: string | number) {
  return `${entitlementTypes[type] ?? type}/${id}`;
}
export const keyOfItem = ({ entitlementType, sourceId }: AuditItem) =>
  keyOf(entitlementType, sourceId);
const keyOfNode = ({ type, id }: ThingToAuditNode) => keyOf(type, id);
const isEntitlement = ({ type }: ThingToAuditNode) => !!entitlementTypes[type];

/**
 * Whether all, some or none of a folder's items are selected. "empty" means that the folder has
 * nothing to select. A role or privilege counts as its own item.
 */
export type SelectionState = 'all' | 'some' | 'none' | 'empty';

/**
 * Creates a function that returns the selection state of a node. Hidden items that are selected
 * also affect the state of their folders.
 */
export function selectionStates(items: readonly AuditItem[], filter: StoreFilter) {
  const keys = new Set(items.map(keyOfItem));
  const isChosen = (node: ThingToAuditNode) => keys.has(keyOfNode(node));
  const cachedStates = new Map<ThingToAuditNode, SelectionState>();
  return (node: ThingToAuditNode) => {
    const state = cachedStates.get(node) ?? calculateState(node);
    cachedStates.set(node, state);
    return state;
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
 * Selects a node with its displayed descendants, or deselects it with all its descendants. `former`
 * contains the items that were selected before the node was last toggled. Deselecting the node
 * restores them. The next toggle then deselects them too.
 */
export function toggleThing(
  items: readonly AuditItem[],
  node: ThingToAuditNode,
  filter: StoreFilter,
  former: readonly AuditItem[] = [],
): AuditItem[] {
  const [state, formerState] = [items, former].map((list) => selectionStates(list, filter)(node));
  const below = new Set(selectedDescendants(items, node));
  if (state === 'some' && formerState === 'all') return items.filter((item) => !below.has(item));
  const isSelected = state === 'all';
  const shown = isSelected ? [] : withDescendants(node, filter).map(itemOf);
  const chosen = [...(isSelected ? [] : below), ...former, ...shown];
  const isDuplicate = createDuplicateCheck(keyOfItem);
  const uniqueItems = chosen.filter((item) => !isDuplicate(item));
  return [...items.filter((item) => !below.has(item)), ...uniqueItems];
}

const itemOf = ({ id, type }: ThingToAuditNode): AuditItem => ({
  sourceId: String(id),
  entitlementType: type,
});

/** Returns the selected items among a node and its descendants, including hidden ones. */
export function selectedDescendants(items: readonly AuditItem[], node: ThingToAuditNode) {
  const keys = new Set(withDescendants(node).map(keyOfNode));
  return items.filter((item) => keys.has(keyOfItem(item)));
}

/** Returns a node with its descendants. Omit `filter` to include hidden ones. */
function withDescendants(node: ThingToAuditNode, filter?: StoreFilter): ThingToAuditNode[] {
  const children = childrenOf(node).filter((child) => !filter || isShown(child, filter));
  return [node, ...children.flatMap((child) => withDescendants(child, filter))];
}

export function childrenOf({ children }: Pick<ThingToAuditNode, 'children'>) {
  return (children ?? []).filter((child) => child);
}

/** Returns whether the items include a role or privilege. */
export function hasEntitlement(items: readonly AuditItem[]) {
  return items.some(({ entitlementType }) => entitlementTypes[entitlementType]);
}

/**
 * Converts the selected items to the server's format. Items that came from the server are returned
 * unchanged.
 */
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
