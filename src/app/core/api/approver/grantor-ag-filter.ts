/** The same for the queue of manual fulfilment and the assignments of the main server. */
export class GrantorAgFilterMetadata {
  /** Which list it serves: "ag" for the assignments. */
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

  isDataFiltered() {
    return (
      !!this.searchInput ||
      this.onlyFlagged ||
      this.hasPeriod ||
      !!this.fromFilterDate ||
      !!this.toFilterDate ||
      this.agTypeFilter !== 'All' ||
      this.filterCampaigns.length > 0 ||
      this.agActionFilter.length > 0 ||
      this.filterCategoryId !== ''
    );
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

/** Whether both let the same rows through, in the same order. */
export function isSameFilter(
  one: Partial<GrantorAgFilterMetadata> | undefined,
  other: Partial<GrantorAgFilterMetadata>,
) {
  const [first, second] = [one, other].map((filter) =>
    JSON.stringify(copyOfFilter({ ...filter, pageNumber: 1 })),
  );
  return !!one && first === second;
}
