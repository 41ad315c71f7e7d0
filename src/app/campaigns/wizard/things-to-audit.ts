import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import type { AuditItem, ThingToAuditNode } from '../campaign';

/**
 * Types of the items that a campaign can audit, with the server's number for each type. In stored
 * items, the type is already a number. Nodes of all other types are folders.
 */
const entitlementTypes: Partial<Record<string, number>> = { ROLE: 1, PRIVILEGE: 2, 1: 1, 2: 2 };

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

/**
 * Returns a key that identifies an item. It's the same whether the type is a name or, as in stored
 * items, a number.
 */
function keyOf(type: string | number, id: string | number) {
  return `${entitlementTypes[type] ?? type}/${id}`;
}
export const keyOfItem = ({ entitlementType, sourceId }: AuditItem) =>
  keyOf(entitlementType, sourceId);
const keyOfNode = ({ type, id }: ThingToAuditNode) => keyOf(type, id);
const isEntitlement = ({ type }: ThingToAuditNode) => !!entitlementTypes[type];

/**
 * Whether all, some or none of the items within a folder are selected. "empty" means that there are
 * no items to select. For a role or privilege, this is the state of the item itself.
 */
export type SelectionState = 'all' | 'some' | 'none' | 'empty';

/**
 * Creates a function that returns the selection state of a node. Selected items count even if the
 * tree doesn't display them.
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
 * Returns the selected items after a click on the checkbox of a node. If only some items within the
 * node are selected, the first click selects all displayed items. The second click restores the
 * partial selection, and the third click deselects all items within the node.
 *
 * `former` contains the selected items within the node before the previous click.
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

/** Returns the selected items within a node, including those that the tree doesn't display. */
export function selectedDescendants(items: readonly AuditItem[], node: ThingToAuditNode) {
  const keys = new Set(withDescendants(node).map(keyOfNode));
  return items.filter((item) => keys.has(keyOfItem(item)));
}

/**
 * Returns a node with its descendants. Without `filter`, those that the tree doesn't display are
 * included.
 */
function withDescendants(node: ThingToAuditNode, filter?: StoreFilter): ThingToAuditNode[] {
  const children = childrenOf(node).filter((child) => !filter || isShown(child, filter));
  return [node, ...children.flatMap((child) => withDescendants(child, filter))];
}

export function childrenOf({ children }: Pick<ThingToAuditNode, 'children'>) {
  return (children ?? []).filter((child) => child);
}

/** Returns whether at least one role or privilege is selected. `items` can also contain folders. */
export function hasEntitlement(items: readonly AuditItem[]) {
  return items.some(({ entitlementType }) => entitlementTypes[entitlementType]);
}

/**
 * Converts the selected items to the server's format. Items that were loaded from the server are
 * returned unchanged, and folders are omitted.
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
