import type { RowGroups } from '../shared/requests/lists/work-list';

export interface ItemCategory {
  requestTypeId: string;
  requestTypeName: string;
  count: number;
}

/** Display names of categories for which the server sends the ID instead of a name. */
const names: Partial<Record<string, string>> = {
  updateprofile: 'Update Profile',
  directreports: 'Update Direct Reports',
  addgroupmember: 'Add Group Members',
};

/**
 * Returns the categories for filtering the work queue. The first one covers all requests, and the
 * others come from the server.
 */
export function itemCategories(groups: RowGroups | undefined): ItemCategory[] {
  const serverCategories =
    groups?.distinctRequests.find(({ type }) => type === 1)?.requestTypeItems ?? [];
  return [
    { requestTypeId: '', requestTypeName: 'All Request', count: groups?.uniqueCount ?? 0 },
    ...serverCategories.map((category) => ({
      ...category,
      requestTypeName: names[category.requestTypeId] ?? category.requestTypeName,
    })),
  ];
}

/** Returns the title and file name for an export of the work queue. */
export function exportName(categories: readonly ItemCategory[], filterCategoryId: string) {
  // If the server no longer lists the selected category, use the first one.
  const chosen =
    categories.find(({ requestTypeId }) => requestTypeId === filterCategoryId) ?? categories[0];
  return `Quillon Approve Requests - ${chosen.requestTypeName}s`;
}
