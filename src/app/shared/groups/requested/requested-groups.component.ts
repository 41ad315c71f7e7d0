import { Component, input } from '@angular/core';
import type { GroupRecord } from '../../../core/api/groups/group-record';
import { ListEndComponent } from '../../list/list-end.component';
import type { PagedList } from '../../list/paged-list';
import { GroupMembershipListComponent } from '../group-membership-list.component';

/**
 * Shows the list from `requestedGroups`, including its loading, empty and error states. A tap on a
 * managed group opens its page in a dialog.
 */
@Component({
  selector: 'app-requested-groups',
  imports: [GroupMembershipListComponent, ListEndComponent],
  template: `
    <app-group-membership-list
      fromPage="approver"
      nested="false"
      [groupMembershipList]="list().rows()"
      [lines]="linesOf"
    />
    <app-list-end [list]="list()" [emptyText]="emptyText()" />
  `,
})
export class RequestedGroupsComponent {
  readonly list = input.required<PagedList<GroupRecord>>();
  readonly emptyText = input.required<string>();

  protected readonly linesOf = (group: GroupRecord) => [
    { label: 'Domain:', text: group.domain },
    { label: 'Created:', text: group.isGssManagedGroup && group.createdDate },
    {
      label: 'Expires:',
      text: group.isGssManagedGroup && group.hasExpiration && group.expirationDateTime,
    },
    { label: 'Email:', text: group.email },
    { label: 'Info:', text: group.description },
    { label: 'Type:', text: group.groupTypeFriendlyName },
  ];
}
