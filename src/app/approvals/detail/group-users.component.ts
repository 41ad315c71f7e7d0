import { Component, input } from '@angular/core';
import { RequestType } from '../../core/constants/request-types';
import { ApproverGroupListComponent } from './approver-group-list.component';
import { ApproverMembersListComponent } from './approver-members-list.component';

/** Shows the members, owners and groups of a requested new group. */
@Component({
  selector: 'app-group-users',
  imports: [ApproverGroupListComponent, ApproverMembersListComponent],
  host: { class: 'block' },
  template: `
    <h2>Group Users:</h2>
    <div>
      <app-approver-members-list
        [request]="request()"
        [isAdmin]="isAdminMode()"
        [listType]="RequestType.ADD_GROUP_MEMBER"
      />
      <app-approver-members-list
        isOwner
        [request]="request()"
        [isAdmin]="isAdminMode()"
        [listType]="RequestType.ADD_GROUP_OWNER"
      />
      <app-approver-group-list [request]="request()" [isAdmin]="isAdminMode()" />
    </div>
  `,
  styles: `
    div {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }
  `,
})
export class GroupUsersComponent {
  readonly request = input.required<{ id: number }>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input.required<boolean>();
  protected readonly RequestType = RequestType;
}
