/*
 * Connects a search frame with a lookup of requested groups: the text that the frame emits goes to
 * `groups.search`, and `groups` supplies both the displayed rows and the row count that the frame
 * receives.
 */
import { Component, input } from '@angular/core';
import { RequestedGroupsComponent } from '../../shared/groups/requested/requested-groups.component';
import { requestedGroups } from '../../shared/groups/requested/requested-lists';
import { SearchedListComponent } from './searched-list.component';

/** Lists the nested groups of a requested new group. */
@Component({
  selector: 'app-approver-group-list',
  imports: [RequestedGroupsComponent, SearchedListComponent],
  template: `
    <app-searched-list
      heading="Groups to be added"
      searchPlaceholder="Search Group Memberships"
      searchesImmediately
      [rowCount]="groups.rows().length"
      (searched)="groups.search($event)"
    >
      <app-requested-groups emptyText="Sorry, there were no groups found." [list]="groups" />
    </app-searched-list>
  `,
})
export class ApproverGroupListComponent {
  readonly request = input.required<{ id: number }>();
  readonly isAdmin = input.required<boolean>();

  /**
   * Passed as a function because required inputs have no value while fields are initialized, so
   * reading them here directly would throw.
   */
  protected readonly groups = requestedGroups(() => ({
    id: this.request().id,
    isAdmin: this.isAdmin(),
  }));
}
