/*
 * Builds the queries behind the request lists and passes back the server's replies as observables;
 * nothing is stored here. The inbox methods post a body made by `inboxQuery`, while the work queue
 * and the reviews send their own field sets. Unless the caller passes a filter, the paged methods
 * read the current one from the inherited state at the moment of the call. `isWaiting` reuses the
 * work queue and review loads to look up a single record.
 */
import { map, switchMap } from 'rxjs';
import { requireSuccessfulResponse } from '../../http/outcome';
import { parseListInWorker } from '../../http/parse-list-in-worker';
import { loaderHeader } from '../../http/request-options';
import { ApiPaths } from '../../constants/api-paths';
import { RequestFields } from '../../constants/request-types';
import type { ApproverFilterMetadata } from './approver-filter';
import {
  ApproverState,
  type ApproverListResult,
  type FulfilmentListResult,
} from './approver-state';
import { copyOfFilter } from './grantor-ag-filter';
import {
  requestRecordKey,
  type ApproverRequest,
  type FulfilmentRequest,
  type RequestStatusRow,
} from './request-record';

/**
 * With 45 matching requests, the inbox has three pages: 20, 20 and 5.
 */
const PAGE_SIZE = 20;

/**
 * Loads lists of requests: the inbox, the grantors' work queue, the legacy access reviews, and a
 * user's own requests.
 */
export class RequestLists extends ApproverState {
  /**
   * Gives callers the same number that `inboxQuery` sends, so that their page arithmetic agrees
   * with the server's pages.
   */
  static readonly PAGE_SIZE = PAGE_SIZE;

  /** Loads one page of the inbox. */
  getDistinctRequestsV2(showLoader = false, filter = this.approverFilterMetadata()) {
    const url = this.auth.baseUrl + ApiPaths.GET_APPROVER_REQUEST_LIST;
    const headers = loaderHeader(showLoader);
    return this.http
      .post<ApproverListResult>(url, inboxQuery(filter), { headers })
      .pipe(map(requireSuccessfulResponse));
  }

  /** Loads all requests that match the inbox filter. */
  getAllRequests() {
    const url = this.auth.baseUrl + ApiPaths.GET_APPROVER_REQUEST_LIST;
    // `pageNumber` must come after the spread, or the page of the current filter would win. Here 0
    // asks for all pages, whereas the work queue uses -1. The other criteria still apply.
    const query = { ...inboxQuery(this.approverFilterMetadata()), pageNumber: 0 };
    // As an array buffer, the reply isn't parsed as JSON by `HttpClient`. The worker does this
    // instead, so a long list doesn't block the page.
    return this.http
      .post(url, query, { headers: loaderHeader(true), responseType: 'arraybuffer' })
      .pipe(switchMap((json) => parseListInWorker<ApproverRequest>(json, 'requests')));
  }

  /**
   * Loads the grantors' work queue: granted requests that a grantor must carry out. Page number -1
   * loads all pages, here and in `getAgAssignments`.
   */
  getDistinctGrantsRequests(
    fields: string,
    showLoader = false,
    filter = this.grantorAgFilterMetadata(),
  ) {
    return this.get<FulfilmentListResult>(
      ApiPaths.DISTINCT_REQUESTS,
      {
        adminMode: filter.isAdminMode,
        itemsPerPage: filter.itemsPerPage,
        pageNumber: filter.pageNumber,
        fields,
        hideUnspported: true,
        searchInput: filter.searchInput,
        sortBy: filter.sortType,
        requestType: filter.filterCategoryId,
        onlyFlagged: filter.onlyFlagged,
        to: filter.toFilterDate,
        from: filter.fromFilterDate,
      },
      showLoader,
    );
  }

  /**
   * Takes the same filter as `getDistinctGrantsRequests`, but posts it as a body and adds the
   * review criteria. `itemsPerPage` and `isAdminMode` aren't sent, so they have no effect here.
   */
  getAgAssignments(fields: string, showLoader = false, filter = this.grantorAgFilterMetadata()) {
    return this.http
      .post<FulfilmentListResult>(
        this.auth.baseUrl + ApiPaths.DISTINCT_AGASSIGNMENTS,
        {
          pageNumber: filter.pageNumber,
          fields,
          hideUnspported: true,
          searchInput: filter.searchInput,
          sortBy: filter.sortType,
          onlyFlagged: filter.onlyFlagged,
          agAssignmentType: filter.agTypeFilter,
          campaignsToFilter: filter.filterCampaigns,
          agActionFilter: filter.agActionFilter,
          from: filter.fromFilterDate,
          to: filter.toFilterDate,
        },
        { headers: loaderHeader(showLoader) },
      )
      .pipe(map(requireSuccessfulResponse));
  }

  /**
   * Returns whether the server still lists the request in the work queue or in the legacy access
   * reviews. The request may have been completed since the list was loaded.
   */
  isWaiting(row: FulfilmentRequest, isReview: boolean, isAdminMode: boolean) {
    const fields = RequestFields.JoinedRequiredParams;
    // Page -1 is needed because the record may be on any page of the list.
    const all = copyOfFilter({ isAdminMode, pageNumber: -1 });
    const list = isReview
      ? this.getAgAssignments(fields, false, all)
      : this.getDistinctGrantsRequests(fields, false, all);
    // Compares record keys because a request ID alone is ambiguous. If request 7 has work items 3
    // and 4, their keys end in 7/3 and 7/4, so completing item 3 gives false for it even while
    // item 4 is still listed.
    const { id } = requestRecordKey(row);
    // An empty list gives false. Errors aren't caught, so a failed load isn't mistaken for a
    // completed request.
    return list.pipe(
      map(({ allRequests }) => allRequests.some((each) => requestRecordKey(each).id === id)),
    );
  }

  getInProcessRequests(domain: string, userId: string, submitter = true, showLoader = true) {
    const query = { submitter, domain, userId };
    return this.get<RequestStatusRow[]>(ApiPaths.IN_PROCESS_REQUESTS, query, showLoader);
  }

  getApproverRequestHistory(domain: string, userId: string, submitter = true, showLoader = true) {
    const query = { submitter, domain, userId };
    return this.get<RequestStatusRow[]>(ApiPaths.APPROVER_GET_REQUEST_HISTORY, query, showLoader);
  }

  getApproverAccessHistory(domain: string, userId: string, showLoader = true) {
    const query = { domain, userId };
    return this.get<RequestStatusRow[]>(ApiPaths.APPROVER_ACCESS_HISTORY, query, showLoader);
  }

  /**
   * Queries the same path as `getDistinctGrantsRequests`, but ignores the stored filter: it sends
   * no page, search text or sort order, and asks for access reviews to be included.
   */
  getApproverRequests(adminMode: boolean, fields: string) {
    const query = { adminMode, includeAg: true, fields, hideUnspported: true };
    return this.get<FulfilmentListResult>(ApiPaths.DISTINCT_REQUESTS, query);
  }
}

/**
 * Translates the filter's field names into those of the inbox query, for example `onlyFlagged`
 * into `flaggedOnly`. The page size is fixed, whatever the filter contains.
 */
function inboxQuery(filter: ApproverFilterMetadata) {
  return {
    itemsPerPage: PAGE_SIZE,
    pageNumber: filter.pageNumber,
    searchInput: filter.searchInput,
    sortBy: filter.sortType,
    sortAsc: filter.sortAsc,
    type: filter.type,
    itemType: filter.itemType,
    flaggedOnly: filter.onlyFlagged,
    fromDateTime: filter.fromFilterDate,
    toDateTime: filter.toFilterDate,
    asAdmin: filter.isAdminMode,
  };
}
