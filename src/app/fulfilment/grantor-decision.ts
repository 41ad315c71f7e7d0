import type { DecisionBody } from '../core/api/approver/request-decisions';
import type { AssetData, GrantorOptions } from '../core/api/approver/request-details';
import { AppMessages } from '../core/vocabulary/app-messages';

/** What is known of an item, and what the grantor has entered for it. */
export interface HandedOver {
  options?: GrantorOptions;
  asset?: AssetData;
  virtualUserId: string;
  virtualPassword: string;
  notes: string;
  /** Whether the dialog of the decision could ask for the notes. Its comment is for colleagues. */
  hadNotesField?: boolean;
}

export type EnteredField =
  'make' | 'model' | 'serialNumber' | 'virtualUserId' | 'virtualPassword' | 'notes';

/** Why a decision can't be sent, and the field that is to blame. */
export interface Objection {
  message: string;
  field?: EnteredField;
}

/** The checks of a grantor's decision, whichever it is. Of several objections the last one counts. */
export function validateGrantorRequest(item: HandedOver, mayTakeIt = true): Objection | undefined {
  const { options, asset, virtualUserId, virtualPassword } = item;
  const objections: Objection[] = [];
  if (!mayTakeIt) objections.push({ message: AppMessages.YOU_CAN_NOT_REJECT_REQUEST });
  if (options?.isAsset) {
    objections.push(...missingOfAsset(asset).slice(0, 1));
  } else if (options?.isVirtual) {
    if (options.userIdIsRequired && isBlank(virtualUserId)) {
      const message = AppMessages.VIRTUAL_USER_ID_REQUIRED_ERROR;
      objections.push({ message, field: 'virtualUserId' });
    }
    if (options.passwordIsRequired && isBlank(virtualPassword)) {
      const message = AppMessages.VIRTUAL_PASSWORD_REQUIRED_ERROR;
      objections.push({ message, field: 'virtualPassword' });
    }
  } else if (needsNotes(options) && isBlank(item.notes) && !item.hadNotesField) {
    objections.push({ message: 'Please add notes.', field: 'notes' });
  }
  return objections.at(-1);
}

/** What such a decision carries beside the fields that all have. */
export function grantorFields(item: HandedOver, comment: string): Partial<DecisionBody> {
  const { options, asset, virtualUserId, virtualPassword, notes } = item;
  if (options?.isAsset) {
    return {
      AssetMake: asset?.make || '',
      AssetModel: asset?.model || '',
      AssetSerialNumber: asset?.serialNumber || '',
    };
  }
  if (options?.isVirtual) {
    return {
      VirtualUserId: virtualUserId.trim(),
      // Blanks may belong to a password that has to be there.
      VirtualPassword: options.passwordIsRequired ? virtualPassword : virtualPassword.trim(),
    };
  }
  if (needsNotes(options)) {
    // Whoever sees the field and leaves it blank lets the comment stand for both.
    return { Notes: isBlank(notes) ? comment : notes };
  }
  return {};
}

function needsNotes(options: GrantorOptions | undefined) {
  return !!options?.isNormal && options.notesAreRequired;
}

function missingOfAsset(asset: AssetData | undefined): Objection[] {
  if (!asset) return [];
  const checks = [
    ['make', asset.makeIsRequired, AppMessages.ASSET_MAKE_REQUIRED_ERROR],
    ['model', asset.modelIsRequired, AppMessages.ASSET_MODEL_NUMBER_REQUIRED_ERROR],
    ['serialNumber', asset.serialIsRequired, AppMessages.ASSET_SERIAL_NUMBER_REQUIRED_ERROR],
  ] as const;
  return checks
    .filter(([field, isRequired]) => isRequired && isBlank(asset[field]))
    .map(([field, , message]) => ({ message, field }));
}

function isBlank(text: string | null | undefined) {
  return !text?.trim();
}
