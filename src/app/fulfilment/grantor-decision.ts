import type { DecisionBody, DecisionKey } from '../core/api/approver/request-decisions';
import type { AssetData, GrantorOptions } from '../core/api/approver/request-details';
import { AppMessages } from '../core/constants/app-messages';

/** What is known of an item, and what the grantor has entered for it. */
export interface GrantorItemData {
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
export interface ValidationError {
  message: string;
  field?: EnteredField;
}

/** Why a grantor's decision can't be taken. Only what is done needs all that is handed over with it. */
export function validateGrantorRequest(
  item: GrantorItemData,
  key: DecisionKey = 'done',
  mayReject = true,
): ValidationError | undefined {
  if (key === 'reject' && !mayReject) return { message: AppMessages.YOU_CAN_NOT_REJECT_REQUEST };
  return key === 'done' ? missingFields(item).at(-1) : undefined;
}

/** Of several things the last one is told. */
function missingFields({
  options,
  asset,
  virtualUserId,
  virtualPassword,
  ...item
}: GrantorItemData) {
  if (options?.isAsset) return missingAssetFields(asset).slice(0, 1);
  const missing: ValidationError[] = [];
  if (options?.isVirtual) {
    if (options.userIdIsRequired && isBlank(virtualUserId)) {
      const message = AppMessages.VIRTUAL_USER_ID_REQUIRED_ERROR;
      missing.push({ message, field: 'virtualUserId' });
    }
    if (options.passwordIsRequired && isBlank(virtualPassword)) {
      const message = AppMessages.VIRTUAL_PASSWORD_REQUIRED_ERROR;
      missing.push({ message, field: 'virtualPassword' });
    }
  } else if (needsNotes(options) && isBlank(item.notes) && !item.hadNotesField) {
    missing.push({ message: 'Please add notes.', field: 'notes' });
  }
  return missing;
}

/** What such a decision carries beside the fields that all have. */
export function grantorFields(item: GrantorItemData, comment: string): Partial<DecisionBody> {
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
    return { Notes: item.hadNotesField && isBlank(notes) ? comment : notes };
  }
  return {};
}

function needsNotes(options: GrantorOptions | undefined) {
  return !!options?.isNormal && options.notesAreRequired;
}

function missingAssetFields(asset: AssetData | undefined): ValidationError[] {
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
