import {
  catchError,
  concat,
  EMPTY,
  map,
  of,
  switchMap,
  throwError,
  throwIfEmpty,
  type Observable,
} from 'rxjs';
import type { ApproverService } from '../core/api/approver/approver.service';
import type { AssetData, Grantor, GrantorOptions } from '../core/api/approver/request-details';
import type { FulfilmentRequest } from '../core/api/approver/request-record';
import { requireResponse, Refusal } from '../core/http/outcome';
import { RequestKind } from '../core/constants/request-types';

/** Data that a grantor needs to complete a work item. It is loaded in several steps. */
export interface ItemParts {
  grantors: readonly Grantor[];
  options: GrantorOptions;
  /** Account proposed for the user who receives the access. Empty if the server proposes none. */
  account: { userID?: string; password?: string; notes?: string };
  asset: AssetData;
}

/**
 * Request that failed while the data was loading. The error message contains its number (`call`),
 * so that the support team can identify the request.
 */
export interface FailedStep {
  call: number;
  cause: unknown;
}

type GrantorApi = Pick<
  ApproverService,
  | 'getGrantorSummary'
  | 'getGrantorRequestOption'
  | 'getGrantorRequestOptionForNormalAndVirtual'
  | 'getGrantorAssetSummary'
  | 'getGrantorRecipientOption'
  | 'isWaiting'
>;

/** Thrown if a colleague has completed the item since the list was loaded. */
export class ItemAlreadyDone extends Refusal {}

const optionFields = ['isNormal', 'isVirtual', 'isAsset'] as const;
const assetFields = ['make', 'makeIsRequired', 'allowUpdateOfMake'] as const;

/**
 * Loads the data of a work item. Each step starts when the previous one has received its response.
 * If a step fails, the observable fails with a `FailedStep`.
 */
export function itemLoadSteps(
  api: GrantorApi,
  item: FulfilmentRequest,
  isAdminMode: boolean,
): Observable<Partial<ItemParts>> {
  const { requestId, routableItemID = 0, vondRequestType } = item;
  /**
   * Throws `ItemAlreadyDone` if a colleague has completed the item. The server then sends an empty
   * response. But the response is also empty after an internal failure, so this checks whether the
   * item is still in the work queue.
   */
  const throwIfDone = <Reply>(request: Observable<Reply>) =>
    request.pipe(
      switchMap((reply) =>
        reply
          ? of(reply)
          : api.isWaiting(item, false, isAdminMode).pipe(
              map((isWaiting) => {
                if (isWaiting) return requireResponse(reply);
                throw new ItemAlreadyDone('This item has already been taken care of.');
              }),
            ),
      ),
    );
  const asset = (isNeeded: boolean) =>
    step(8, api.getGrantorAssetSummary(requestId, isAdminMode, routableItemID), (reply) => ({
      asset: (isNeeded ? requireFields(reply, assetFields) : reply) ?? undefined,
    }));
  if (vondRequestType !== RequestKind.Grantor) {
    const options = throwIfDone(api.getGrantorRecipientOption(requestId, routableItemID));
    return concat(
      asset(false),
      step(9, options, (reply) => ({ options: reply })),
    );
  }

  const grantors = api.getGrantorSummary(requestId, isAdminMode, routableItemID);
  const account = api.getGrantorRequestOptionForNormalAndVirtual(
    requestId,
    routableItemID,
    isAdminMode,
  );
  const optionsRequest = throwIfDone(api.getGrantorRequestOption(requestId, routableItemID));
  const options = step(6, optionsRequest, (reply) => ({
    options: requireFields(reply, optionFields),
  }));
  return concat(
    step(5, grantors, (reply) => ({
      grantors: (reply.grantors ?? []).map(withLowerCaseAccount),
    })),
    options.pipe(
      switchMap((part) => {
        const { isNormal, isVirtual, isAsset } = part.options;
        return concat(
          of(part),
          isNormal || isVirtual ? step(7, account, (reply) => ({ account: reply ?? {} })) : EMPTY,
          asset(isAsset),
        );
      }),
    ),
  );
}

function step<Reply, Part>(
  call: number,
  request: Observable<Reply>,
  toPart: (reply: Reply) => Part,
) {
  return request.pipe(
    // If the user signs out, the request completes without a response. Throw an error in this case,
    // so that the next step doesn't start.
    throwIfEmpty(),
    map(toPart),
    catchError((cause: unknown) => throwError((): FailedStep => ({ call, cause }))),
  );
}

/**
 * Throws an error if the response has none of the given fields. Without this check, an unrelated
 * response would look as if the item required no data.
 */
function requireFields<Reply extends object>(reply: Reply, fields: readonly (keyof Reply)[]) {
  if (!fields.some((field) => field in reply)) throw new Error('The answer lacks its fields.');
  return reply;
}

/**
 * Converts the grantor's domain and user ID to lowercase. The page shows the domains and user IDs
 * of the approvers in lowercase too.
 */
function withLowerCaseAccount(grantor: Grantor): Grantor {
  return {
    ...grantor,
    grantorDomain: (grantor.grantorDomain ?? '').toLowerCase(),
    grantorUserId: (grantor.grantorUserId ?? '').toLowerCase(),
  };
}
