/** What the approver's inbox is narrowed to, how it is sorted, and how far it is loaded. */
export class ApproverFilterMetadata {
  requestState = 'request';
  pageNumber = 1;
  searchInput = '';
  sortType = 'SubmitDate';
  sortAsc = false;
  onlyFlagged = false;
  fromFilterDate: string | undefined = undefined;
  toFilterDate: string | undefined = undefined;
  isAdminMode = false;
  type: number | null = null;
  itemType: number | null = null;

  initialize(source: Partial<ApproverFilterMetadata>) {
    Object.assign(this, source);
  }

  resetFilterValues() {
    const { requestState, isAdminMode } = this;
    Object.assign(this, new ApproverFilterMetadata(), { requestState, isAdminMode });
  }

  /** Compares with null, since a category may have the type 0. */
  isDataFiltered() {
    return (
      !!this.searchInput ||
      this.onlyFlagged ||
      !!this.fromFilterDate ||
      !!this.toFilterDate ||
      this.type !== null ||
      this.itemType !== null
    );
  }
}
