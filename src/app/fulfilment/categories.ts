import type { RowGroups } from '../shared/requests/lists/work-list';

export interface ItemCategory {
  requestTypeId: string;
  requestTypeName: string;
  count: number;
}

/** Those that the server names after their kind. */
const names: Partial<Record<string, string>> = {
  updateprofile: 'Update Profile',
  directreports: 'Update Direct Reports',
  addgroupmember: 'Add Group Members',
};

/** What the queue can be filtered by: all together first, then the server's. */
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

/** What the exported queue is called, also as a file. */
export function exportName(categories: readonly ItemCategory[], filterCategoryId: string) {
  // A category may be gone since it was chosen.
  const chosen =
    categories.find(({ requestTypeId }) => requestTypeId === filterCategoryId) ?? categories[0];
  return `Quillon Approve Requests - ${chosen.requestTypeName}s`;
}
