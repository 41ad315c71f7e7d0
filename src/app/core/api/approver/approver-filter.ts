/** Filter, sort order and page number of the approver's inbox. */
export class ApproverFilterMetadata {
  requestState = 'request';
  pageNumber = 1;
  searchInput = '';
  sortType = 'SubmitDate';
  sortAsc = false;
  onlyFlagged = false;
  fromFilterDate: string | undefined = undefined;
  toFilterDate: string | undefined = undefined;
  /**
   * Whether the user acts as a workflow administrator, not as an approver. Switched with the
   * "Admin" button below the inbox.
   */
  isAdminMode = false;
  type: number | null = null;
  itemType: number | null = null;
  /** Name of the category that `type` and `itemType` select. */
  categoryName = '';

  initialize(source: Partial<ApproverFilterMetadata>) {
    Object.assign(this, source);
  }

  resetFilterValues() {
    const { requestState, isAdminMode } = this;
    Object.assign(this, new ApproverFilterMetadata(), { requestState, isAdminMode });
  }

  /**
   * Returns whether a search text or a filter is active. The types are compared with null, because
   * type 0 exists.
   */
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
