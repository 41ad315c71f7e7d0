import type { AssetData, GrantorOptions } from '../../src/app/core/api/approver/request-details.ts';
import type {
  ApproverRequest,
  FulfilmentRequest,
} from '../../src/app/core/api/approver/request-record.ts';
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import { state } from '../state.ts';
import { knownPerson } from './people.ts';

/** A work item: something that a grantor must hand over manually after a request was approved. */
export interface WorkItem {
  row: FulfilmentRequest & { routableItemID: number };
  /** User IDs of the grantors, in order. Each of them can complete the item. */
  grantors: string[];
  /** Fields that the grantor must fill in. */
  options: GrantorOptions;
  /** Account data that the system proposes. */
  account?: { userID: string; password: string; notes: string };
  asset: AssetData;
}

const items = state((): WorkItem[] => []);

const nothingNeeded: GrantorOptions = {
  isNormal: false,
  isVirtual: false,
  isAsset: false,
  userIdIsRequired: false,
  passwordIsRequired: false,
  notesAreRequired: false,
};
const noAsset: AssetData = {
  make: '',
  model: '',
  serialNumber: '',
  makeIsRequired: false,
  modelIsRequired: false,
  serialIsRequired: false,
  allowUpdateOfMake: false,
  allowUpdateOfModel: false,
  allowUpdateOfSerialNumber: false,
};

interface Sample extends Partial<Omit<WorkItem, 'row' | 'options'>> {
  row?: Partial<WorkItem['row']>;
  options?: Partial<GrantorOptions>;
  grantors: string[];
}

/**
 * Adds a work item for an approved request. By default, the item has the same name, dates and users
 * as the request.
 */
export function addWorkItem(
  { row: request }: { row: ApproverRequest },
  { row, options, ...rest }: Sample,
) {
  items().push({
    asset: noAsset,
    ...rest,
    grantors: rest.grantors.map((name) => knownPerson(name).userId),
    options: { ...nothingNeeded, ...options },
    row: {
      requestId: request.id,
      type: RequestType.ADD,
      itemType: RoutableItemType.privilege,
      vondRequestType: RequestKind.Grantor,
      actionType: String(RequestType.ADD),
      requestTypeFriendlyName: 'Grantor Item',
      name: request.name,
      description: request.description,
      justification: request.justification,
      submitDate: request.submitDate,
      approvalDate: new Date().toISOString(),
      effectiveDate: request.effectiveDate,
      accountExpirationDate: request.accountExpirationDate,
      submittingUser: request.submittingUser,
      targetUser: request.targetUser,
      routableItemID: request.routableItemId || request.privilegeId || 0,
      privilegeType: 0,
      isRemove: false,
      isRead: false,
      isFlagged: false,
      ...row,
    },
  });
}

/** Returns the work items of a grantor, or those of all grantors if `isAdminMode` is true. */
export function workItemsOf(userId: string, isAdminMode: boolean) {
  return items().filter(({ grantors }) => isAdminMode || grantors.includes(userId));
}

/** Finds a work item. A request can have several items, each with its own privilege. */
export function findWorkItem(
  requestId: string | number | undefined,
  privilegeId: string | number | null | undefined,
) {
  return items().find(
    ({ row }) =>
      row.requestId === Number(requestId) && row.routableItemID === Number(privilegeId ?? 0),
  );
}

export function removeWorkItem(item: WorkItem) {
  items().splice(items().indexOf(item), 1);
}

export function markWorkItem(item: WorkItem | undefined, status: string) {
  if (!item) return new Response(null, { status: 404 });
  if (status.endsWith('read')) item.row.isRead = status === 'read';
  else item.row.isFlagged = status === 'flag';
  return {};
}
