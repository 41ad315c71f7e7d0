/*
 * Turns a work item or access review into the `RowContent` that the shared row template displays.
 * `facts` is a computed signal, so the row follows changes of the record, the selected view and
 * the order of people and action. Records with `agData` show the auditor's decision as their icon,
 * while others show an icon for their action type.
 */
import { Component, computed } from '@angular/core';
import {
  getActionTypeIcon,
  getActionTypeIconColor,
} from '../../../core/api/approver/request-pictures';
import type { FulfilmentRequest } from '../../../core/api/approver/request-record';
import { decisionIcon } from '../../../core/constants/assignment-decisions';
import { RequestKind } from '../../../core/constants/request-types';
import { hasNoTask, holderOfItem, nameOfUser } from './request-kinds';
import { isolateDirection } from '../../people/person-name';
import { peopleOfRow, RequestRow, rowParts, type RowContent } from './request-row';

const ageColors = { 1: 'success', 2: 'warning', 3: 'danger' };
const campaignKinds: RequestKind[] = [RequestKind.Recipient, RequestKind.AgAssignment];

/**
 * Used when the people come first. Kinds that aren't listed, such as `Recipient`, fall back to
 * `approve-request.svg`.
 */
const actionImages: Partial<Record<RequestKind, string>> = {
  [RequestKind.AgAssignment]: 'review-campaigns.svg',
  [RequestKind.CreateGroup]: 'request-new-group.svg',
  [RequestKind.DeleteAccount]: 'delete.svg',
  [RequestKind.DisableAccount]: 'request-new-group.svg',
  [RequestKind.Privilege]: 'request-access.svg',
  [RequestKind.Role]: 'request-access.svg',
};

/**
 * Row for a work item or for a legacy access review. The page must set `displayDate` and `color` on
 * the record.
 */
@Component({
  selector: 'app-ag-list-item',
  host: { class: 'marked' },
  imports: rowParts,
  templateUrl: './request-row.html',
  styleUrl: './request-row.scss',
})
export class AgListItem extends RequestRow<FulfilmentRequest> {
  /**
   * Reads `getRequestTypeImage`, a field that is initialized after this one. That works because a
   * computed signal runs only when it is first read, so don't read `facts` during construction.
   */
  protected readonly facts = computed((): RowContent => {
    const request = this.request()!;
    const { agData, displayDate, name, submittingUser, targetGroup } = request;
    const kind = request.vondRequestType;
    const isCampaign = !!agData && campaignKinds.includes(kind);
    const [first, second] = peopleOfRow(request, this.selectedView(), this.isPeopleFirst());
    const who = [
      ['By', kind === RequestKind.Recipient ? '' : nameOfUser(submittingUser)],
      ['For', holderOfItem(request)],
      ['For', targetGroup?.groupName ? `${isolateDirection(targetGroup.groupName)} (Group)` : ''],
    ];
    // A missing `isRead` counts as read, whereas a missing `isFlagged` counts as not flagged.
    // Lines in `who` without a name are dropped, so a record with both a holder and a group has
    // two "For" lines. The age needs a `displayDate`; its color comes from `ageColors`, so 2 gives
    // `warning` and a missing color gives `success`. If the people come first, the two groups of
    // cards are split around the action, otherwise both are below it.
    return {
      title: name ?? '',
      hidesAction: !name && !this.isPeopleFirst(),
      isRead: request.isRead !== false,
      isFlagged: !!request.isFlagged,
      icon: agData
        ? decisionIcon(agData.auditorDecision)
        : { name: getActionTypeIcon(request), color: getActionTypeIconColor(request) },
      decision: agData?.auditorDecision,
      subject: isCampaign ? { label: 'Campaign:', text: agData.projectName ?? '' } : undefined,
      peopleLines: who.filter(([, name]) => name).map((line) => line.join(': ')),
      image: this.isPeopleFirst()
        ? (actionImages[kind] ?? 'approve-request.svg')
        : this.getRequestTypeImage(kind),
      age: displayDate ? { text: displayDate, color: ageColors[request.color ?? 1] } : undefined,
      needsNoDecision: hasNoTask(request),
      peopleAbove: this.isPeopleFirst() ? first : [],
      peopleBelow: this.isPeopleFirst() ? second : [...first, ...second],
    };
  });

  /**
   * Returns the picture for the required action. Only used if the action is displayed above the
   * users' cards.
   */
  protected readonly getRequestTypeImage: (kind: RequestKind) => string = () =>
    'review-campaigns.svg';
}
