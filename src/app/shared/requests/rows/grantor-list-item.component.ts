/*
 * Adapts the inherited row to a list that mixes many types of request. It looks up the picture in
 * a map from type to file name, and doubles the number of placeholders during loading. Everything
 * else comes from the base class and the shared row template.
 */
import { Component, computed } from '@angular/core';
import { RequestKind } from '../../../core/constants/request-types';
import { AgListItem } from './ag-list-item.component';
import { rowParts } from './request-row';

/**
 * Partial, because a type may have no picture of its own. Several types share one file.
 */
const images: Partial<Record<RequestKind, string>> = {
  [RequestKind.AgAssignment]: 'review-campaigns.svg',
  [RequestKind.CreateGroup]: 'request-new-group.svg',
  [RequestKind.RenameGroup]: 'rename-group.svg',
  [RequestKind.AddGroupOwner]: 'certify-group-owners.svg',
  [RequestKind.RemoveGroupOwner]: 'certify-group-owners.svg',
  [RequestKind.AddGroupMember]: 'certify-group-members.svg',
  [RequestKind.RemoveGroupMember]: 'certify-group-members.svg',
  [RequestKind.DeleteGroup]: 'gss.svg',
  [RequestKind.ChangeGroupExp]: 'gss.svg',
  [RequestKind.DeleteAccount]: 'delete.svg',
  [RequestKind.DisableAccount]: 'disable.svg',
  [RequestKind.Privilege]: 'request-access.svg',
  [RequestKind.Role]: 'request-access.svg',
  [RequestKind.UpdateProfile]: 'update-profile.svg',
  [RequestKind.DirectReports]: 'direct-reports.svg',
  [RequestKind.MoveOU]: 'move-ou.svg',
};

/** Row for an item of the work queue, with an icon for the type of request. */
@Component({
  selector: 'app-grantor-list-item',
  host: { class: 'marked' },
  imports: rowParts,
  templateUrl: './request-row.html',
  styleUrl: './request-row.scss',
})
export class GrantorListItem extends AgListItem {
  /**
   * Two placeholders for each loading item: the default `loadingItems` of 1 gives 2.
   */
  protected override readonly placeholders = computed(() =>
    Array.from({ length: 2 * this.loadingItems() }),
  );

  /**
   * The fallback ensures that a type without an entry still gets a file name.
   */
  protected override readonly getRequestTypeImage = (kind: RequestKind) =>
    images[kind] ?? 'approve-request.svg';
}
