/*
 * Turns an approver request into the `RowContent` of the shared row template. The layout decides
 * which text becomes the subject, and the order of people and action decides whether the cards go
 * above or below.
 */
import { Component, computed } from '@angular/core';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { isCompletedStatus } from '../../../core/constants/request-status';
import { ageColor, convertToDateAgo } from './request-age';
import { actionIcon, itemHeader, nameOfUser, requestTypeImage, targetName } from './request-kinds';
import { peopleOfRow, RequestRow, rowParts, type RowContent } from './request-row';

/** Row for a request in the inbox. */
@Component({
  selector: 'app-approver-list-item',
  host: { class: 'marked' },
  imports: rowParts,
  templateUrl: './request-row.html',
  styleUrl: './request-row.scss',
})
export class ApproverListItemComponent extends RequestRow<ApproverRequest> {
  protected readonly facts = computed((): RowContent => {
    const request = this.request()!;
    const { submitDate, targetGroup, type } = request;
    const { icon, color } = actionIcon(type);
    const label = itemHeader(request);
    // The "Details" layout falls back to the group's name if the request has none. Other layouts
    // show the name only if `itemHeader` returns a label for it.
    const subject =
      this.viewMode() === 'Details'
        ? request.name || targetGroup?.groupName
        : label && request.name;
    const people = peopleOfRow(request, this.selectedView()).flat();
    // Without a `typeFriendlyName`, the name moves up into the title and the subject is omitted,
    // so a request named "Payroll" doesn't show that name twice. All cards stay together on one
    // side of the action.
    return {
      // A request that is opened from a notification may have no type.
      title: request.typeFriendlyName || request.name || '',
      isRead: request.read,
      isFlagged: request.flagged,
      needsNoDecision: isCompletedStatus(request.status, false),
      icon: { name: icon, color },
      subject: subject && request.typeFriendlyName ? { label, text: subject } : undefined,
      peopleLines: [`By: ${nameOfUser(request.submittingUser)}`, `For: ${targetName(request)}`],
      image: requestTypeImage(type),
      age: submitDate
        ? { text: convertToDateAgo(submitDate), color: ageColor(submitDate) }
        : undefined,
      peopleAbove: this.isPeopleFirst() ? people : [],
      peopleBelow: this.isPeopleFirst() ? [] : people,
    };
  });
}
