import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { PICK_LIST_ITEMS, type PickListItem } from '../../core/constants/pick-list-items';
import { mfaKinds } from './mfa-step';

/**
 * The server's list of methods. The keys are the IDs, and the values show whether the user still
 * has to complete the method.
 */
export type PickList = Record<string, unknown> | null | undefined;

/** Returns the methods from which the user can select, sorted by title. */
export function availableMethods(list: PickList): PickListItem[] {
  return PICK_LIST_ITEMS.filter(({ id }) => mfaKinds[id] && list?.[id])
    .map((row) => ({ ...row }))
    .sort((one, other) => (one.title < other.title ? -1 : Number(one.title > other.title)));
}

/**
 * Returns whether the user has to complete more methods, including methods that this application
 * doesn't support.
 */
export function hasRemainingMethods(list: PickList) {
  return Object.values(list ?? {}).some(Boolean);
}

/**
 * Returns a message that `method` is complete, and how many others are still required. Empty if no
 * other method is required, or if the user still has to complete `method` itself.
 */
export function progressMessage(method: MfaProviderId, list: PickList) {
  const count = Object.values(list ?? {}).filter(Boolean).length;
  if (!count || list?.[method]) return '';
  const { title } = PICK_LIST_ITEMS.find(({ id }) => id === method)!;
  return `${title} is done. ${count === 1 ? 'One more check is' : `${count} more checks are`} needed.`;
}

export function methodPicture({ pic25px }: PickListItem) {
  return `assets/images/svg/password-management/pick-list/${pic25px}`;
}
