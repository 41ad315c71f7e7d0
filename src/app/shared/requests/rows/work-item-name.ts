import { isWorkItem, type FulfilmentRequest } from '../../../core/api/approver/request-record';
import { AppMessages } from '../../../core/constants/app-messages';

type WorkItem = Pick<
  FulfilmentRequest,
  'name' | 'actionDisplayText' | 'vondRequestType' | 'isRemove'
>;

/**
 * Adds a text for the required action to the item, and also puts it in front of the item's name.
 * For example, "Locker" becomes "Grant- Locker".
 */
export function withAction<Item extends WorkItem>(item: Item): Item & { name: string } {
  if (!item.name) return { ...item, name: item.actionDisplayText ?? '' };
  const ownText = isWorkItem(item) ? AppMessages[item.isRemove ? 'REMOVE' : 'GRANT'] : '';
  const actionDisplayText = item.actionDisplayText || ownText;
  const isNamed = !actionDisplayText || item.name.includes(actionDisplayText);
  const name = isNamed ? item.name : `${actionDisplayText}- ${item.name}`;
  return { ...item, actionDisplayText, name };
}
