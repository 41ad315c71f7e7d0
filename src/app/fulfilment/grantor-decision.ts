import type { DecisionBody, DecisionKey } from '../core/api/approver/request-decisions';
import type { AssetData, GrantorOptions } from '../core/api/approver/request-details';
import { AppMessages } from '../core/constants/app-messages';

/** Data of a work item, including the values entered by the grantor. */
export interface GrantorItemData {
  options?: GrantorOptions;
  asset?: AssetData;
  virtualUserId: string;
  virtualPassword: string;
  notes: string;
  /**
   * Whether the decision dialog had a notes field. If the grantor left that field empty, the
   * comment is also sent as notes. Without the field, the comment was meant for colleagues only.
   */
  hadNotesField?: boolean;
}

export type EnteredField =
  'make' | 'model' | 'serialNumber' | 'virtualUserId' | 'virtualPassword' | 'notes';

/** Reason why a decision can't be sent, and the field that caused it. */
export interface ValidationError {
  message: string;
  field?: EnteredField;
}

/**
 * Returns the reason why a grantor's decision can't be sent, if any. The item's asset, account and
 * notes fields are required only for the decision "done".
 */
export function validateGrantorRequest(
  item: GrantorItemData,
  key: DecisionKey = 'done',
  mayReject = true,
): ValidationError | undefined {
  if (key === 'reject' && !mayReject) return { message: AppMessages.YOU_CAN_NOT_REJECT_REQUEST };
  return key === 'done' ? missingFields(item).at(-1) : undefined;
}

/** Returns errors for missing fields. The user sees only the last one. */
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

/** Returns the additional fields that a grantor's decision sends, depending on the item. */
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
      // Spaces may be part of a password, so a required one isn't trimmed. An optional one is, so
      // that only spaces count as no password.
      VirtualPassword: options.passwordIsRequired ? virtualPassword : virtualPassword.trim(),
    };
  }
  if (needsNotes(options)) {
    // If the grantor didn't fill in the notes field, the comment is also used as notes.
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
