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
   * Returns whether a search text or a filter is active. All fields count as filters, except for
   * `otherFields`.
   */
  isDataFiltered() {
    const { requestState, pageNumber, sortType, sortAsc, isAdminMode, categoryName } = this;
    const otherFields = { requestState, pageNumber, sortType, sortAsc, isAdminMode, categoryName };
    const unfiltered = Object.assign(new ApproverFilterMetadata(), otherFields);
    // A date is undefined until the user sets it, and an empty text after the user has cleared it.
    const textOf = (value: unknown = '') => JSON.stringify(value);
    return Object.entries(unfiltered).some(
      ([field, value]) => textOf(this[field as keyof this]) !== textOf(value),
    );
  }
}
