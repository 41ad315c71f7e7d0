import type { AuditItem, ThingToAuditNode } from '../campaign';

/** What a campaign can audit, by the numbers that the server takes. All else only holds these together. */
const entitlementTypes: Partial<Record<string, number>> = { ROLE: 1, PRIVILEGE: 2, 1: 1, 2: 2 };

/** Which of the things that are out of use are on show too. */
export interface StoreFilter {
  showDisabled: boolean;
  showHidden: boolean;
  showDeleted: boolean;
}

export const nothingMore: StoreFilter = {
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
const keyOfItem = ({ entitlementType, sourceId }: AuditItem) => keyOf(entitlementType, sourceId);
const keyOfNode = ({ type, id }: ThingToAuditNode) => keyOf(type, id);

export function chosenThings(items: readonly AuditItem[]) {
  const keys = new Set(items.map(keyOfItem));
  return (node: ThingToAuditNode) => keys.has(keyOfNode(node));
}

/** Chooses a node or lets it go, and with it all that is on show below it. */
export function toggleThing(
  items: readonly AuditItem[],
  node: ThingToAuditNode,
  filter: StoreFilter,
): AuditItem[] {
  const nodes = withShownBelow(node, filter);
  const isChosen = chosenThings(items);
  if (isChosen(node)) {
    const gone = new Set(nodes.map(keyOfNode));
    return items.filter((item) => !gone.has(keyOfItem(item)));
  }
  const added = nodes.filter((each) => !isChosen(each));
  return [
    ...items,
    ...added.map(({ id, type }) => ({ sourceId: String(id), entitlementType: type })),
  ];
}

function withShownBelow(node: ThingToAuditNode, filter: StoreFilter): ThingToAuditNode[] {
  const shown = childrenOf(node).filter((child) => isShown(child, filter));
  return [node, ...shown.flatMap((child) => withShownBelow(child, filter))];
}

export function childrenOf({ children }: Pick<ThingToAuditNode, 'children'>) {
  return (children ?? []).filter((child) => child);
}

/** Whether there is anything to review among these. */
export function hasReviewable(items: readonly AuditItem[]) {
  return items.some(({ entitlementType }) => entitlementTypes[entitlementType]);
}

/** The items as the server takes them. Those that it sent itself go back as they came. */
export function buildStoreDtoData(
  items: readonly AuditItem[],
  stored: readonly AuditItem[] = [],
): AuditItem[] {
  return items.flatMap((item) => {
    if (stored.includes(item)) return [item];
    const entitlementType = entitlementTypes[item.entitlementType];
    return entitlementType ? [{ ...item, entitlementType }] : [];
  });
}
