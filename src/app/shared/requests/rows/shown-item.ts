import type { FulfilmentRequest, RequestUser } from '../../../core/api/approver/request-record';
import { plainText } from '../../../core/formats/plain-text';
import { convertToDateAgo } from './request-age';
import { withAction } from './work-item-name';

/** A work item or an assignment with what its row shows. */
export function shownItem(item: FulfilmentRequest, now = Date.now()): FulfilmentRequest {
  return { ...namedItem(item), ...(item.submitDate ? itemAge(item.submitDate, now) : {}) };
}

/** With the words for what is to be done, and for everybody whom it names. */
export function namedItem(item: FulfilmentRequest): FulfilmentRequest {
  return {
    ...withAction(item),
    submittingUser: named(item.submittingUser) ?? { domain: '', userId: '', displayName: 'NA' },
    targetUser: named(item.targetUser),
  };
}

/** For a workbook, which has no use for markup. */
export function exportedItem(item: FulfilmentRequest): FulfilmentRequest {
  const { agData, description } = item;
  return {
    ...item,
    ...(description && { description: plainText(description) }),
    ...(agData?.projectDescription && {
      agData: { ...agData, projectDescription: plainText(agData.projectDescription) },
    }),
  };
}

function named(user: RequestUser | null | undefined) {
  return user ? { ...user, displayName: user.displayName || user.userId } : undefined;
}

/** The colour follows from the words, so that all rows of "6 days ago" are red. */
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
