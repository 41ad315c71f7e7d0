import type { FulfilmentRequest, RequestUser } from '../../../core/api/approver/request-record';
import { plainText } from '../../../core/formats/plain-text';
import { convertToDateAgo } from './request-age';
import { withAction } from './work-item-name';

/** Returns a work item or assignment with the texts and the color that its row displays. */
export function withDisplayValues(item: FulfilmentRequest, now = Date.now()): FulfilmentRequest {
  return { ...withDisplayNames(item), ...(item.submitDate ? itemAge(item.submitDate, now) : {}) };
}

/** Adds the required action to the item, and ensures that its users have a display name. */
export function withDisplayNames(item: FulfilmentRequest): FulfilmentRequest {
  return {
    ...withAction(item),
    submittingUser: withDisplayName(item.submittingUser) ?? {
      domain: '',
      userId: '',
      displayName: 'NA',
    },
    targetUser: withDisplayName(item.targetUser),
  };
}

/** Removes markup from the descriptions, because a spreadsheet would display the tags. */
export function withPlainDescriptions(item: FulfilmentRequest): FulfilmentRequest {
  const { agData, description } = item;
  return {
    ...item,
    ...(description && { description: plainText(description) }),
    ...(agData?.projectDescription && {
      agData: { ...agData, projectDescription: plainText(agData.projectDescription) },
    }),
  };
}

function withDisplayName(user: RequestUser | null | undefined) {
  return user ? { ...user, displayName: user.displayName || user.userId } : undefined;
}

/**
 * Returns the age as text and as a color. The color is derived from the text, so that two rows with
 * the text "6 days ago" never have different colors.
 */
export function itemAge(submitDate: string, now: number) {
  const displayDate = convertToDateAgo(submitDate, now);
  return { displayDate, color: urgencyOf(displayDate) };
}

function urgencyOf(age: string): FulfilmentRequest['color'] {
  if (/month|year/.test(age)) return 3;
  const days = age.includes('day') ? parseInt(age) : 0;
  if (days < 3) return 1;
  return days < 6 ? 2 : 3;
}
