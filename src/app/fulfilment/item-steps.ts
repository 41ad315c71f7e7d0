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
import { isReply, requireReply, Refusal } from '../core/http/outcome';
import { RequestKind } from '../core/constants/request-types';

/** What the server knows of handing an item over. It comes in parts, one after the other. */
export interface ItemParts {
  grantors: readonly Grantor[];
  options: GrantorOptions;
  /** Proposed for the person who gets it, if at all. */
  account: { userID?: string; password?: string; notes?: string };
  asset: AssetData;
}

/** A call that ended the loading. Its number tells support which one. */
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

/** A colleague may have done it since the list was loaded. */
export class ItemAlreadyDone extends Refusal {}

const optionFields = ['isNormal', 'isVirtual', 'isAsset'] as const;
const assetFields = ['make', 'makeIsRequired', 'allowUpdateOfMake'] as const;

/** Each step begins when the one before has answered, and fails with a `FailedStep`. */
export function itemLoadSteps(
  api: GrantorApi,
  item: FulfilmentRequest,
  isAdminMode: boolean,
): Observable<Partial<ItemParts>> {
  const { requestId, routableItemID = 0, vondRequestType } = item;
  /** Of an item that is done the server says nothing, as in a failure. The queue knows which it is. */
  const throwIfDone = <Reply>(request: Observable<Reply>) =>
    request.pipe(
      switchMap((reply) =>
        reply
          ? of(reply)
          : api.isWaiting(item, false, isAdminMode).pipe(
              map((isWaiting) => {
                if (isWaiting) return reply;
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
      step(9, options, (reply) => ({ options: requireReply(reply) })),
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
      grantors: (requireReply(reply).grantors ?? []).filter(isReply).map(withLowerCaseAccount),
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
    // A sign-out cuts the call off, and the next step must not go out.
    throwIfEmpty(),
    map(toPart),
    catchError((cause: unknown) => throwError((): FailedStep => ({ call, cause }))),
  );
}

/** A record that says nothing of the matter must not pass for "nothing is needed". */
function requireFields<Reply extends object>(reply: Reply, fields: readonly (keyof Reply)[]) {
  requireReply(reply);
  if (!fields.some((field) => field in reply)) throw new Error('The answer lacks its fields.');
  return reply;
}

/** Domain and user id in the form in which people are known elsewhere. */
function withLowerCaseAccount(grantor: Grantor): Grantor {
  return {
    ...grantor,
    grantorDomain: (grantor.grantorDomain ?? '').toLowerCase(),
    grantorUserId: (grantor.grantorUserId ?? '').toLowerCase(),
  };
}
