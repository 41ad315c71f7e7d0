/**
 * Filter, sort order and page number of the grantors' work queue and of the legacy access reviews.
 */
export class GrantorAgFilterMetadata {
  /**
   * "ag" if this is the filter of the legacy access reviews, "grantor" for the grantors' work
   * queue, and "request" until the user has opened one of these lists.
   */
  requestState = 'request';
  pageNumber = 1;
  itemsPerPage = 20;
  searchInput = '';
  sortType: 'Most Recent' | 'Oldest' = 'Most Recent';
  onlyFlagged = false;
  hasPeriod = false;
  fromFilterDate = '';
  toFilterDate = '';
  agTypeFilter = 'All';
  filterCampaigns: string[] = [];
  agActionFilter: string[] = [];
  /**
   * Whether the user acts as a workflow administrator, who sees the work items of all grantors.
   * Switched with the "Admin" button below the work queue.
   */
  isAdminMode = false;
  filterCategoryId = '';

  initialize(source: Partial<GrantorAgFilterMetadata>) {
    const { itemsPerPage } = this;
    Object.assign(this, source, { itemsPerPage });
    this.filterCampaigns = [...this.filterCampaigns];
    this.agActionFilter = [...this.agActionFilter];
  }

  resetFilterValues() {
    const { requestState, isAdminMode, itemsPerPage } = this;
    Object.assign(this, new GrantorAgFilterMetadata(), { requestState, isAdminMode, itemsPerPage });
  }

  /**
   * Returns whether a search text or a filter is active. All fields count as filters, except for
   * page numbers and the fields in `otherFields`.
   */
  isDataFiltered() {
    const { requestState, sortType, isAdminMode } = this;
    const otherFields = { requestState, sortType, isAdminMode };
    return !isSameFilter(this, otherFields);
  }
}

export function copyOfFilter(
  filter: Partial<GrantorAgFilterMetadata>,
  changes: Partial<GrantorAgFilterMetadata> = {},
) {
  const copy = new GrantorAgFilterMetadata();
  copy.initialize({ ...filter, ...changes });
  return copy;
}

/**
 * Returns whether both filters produce the same rows in the same order. Page numbers are ignored.
 */
export function isSameFilter(
  one: Partial<GrantorAgFilterMetadata> | undefined,
  other: Partial<GrantorAgFilterMetadata>,
) {
  const [first, second] = [one, other].map((filter) =>
    JSON.stringify(copyOfFilter({ ...filter, pageNumber: 1 })),
  );
  return !!one && first === second;
}
