import { MfaProviderId } from '../../core/constants/mfa-providers';
import { PICK_LIST_ITEMS, type PickListItem } from '../../core/constants/pick-list-items';

/** The server's list of methods: their ids, and whether each is still to be passed. */
export type PickList = Record<string, unknown> | null | undefined;

/** The methods to choose from, by title. */
export function availableMethods(list: PickList): PickListItem[] {
  return PICK_LIST_ITEMS.filter(({ id }) => id !== MfaProviderId.FIDO2_WEB && list?.[id])
    .map((row) => ({ ...row }))
    .sort((one, other) => (one.title < other.title ? -1 : Number(one.title > other.title)));
}

/** Also counts methods that can't be offered. */
export function hasRemainingMethods(list: PickList) {
  return Object.values(list ?? {}).some(Boolean);
}

export function methodPicture({ pic25px }: PickListItem) {
  return `assets/images/svg/password-management/pick-list/${pic25px}`;
}
