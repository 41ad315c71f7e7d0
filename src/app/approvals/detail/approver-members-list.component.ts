import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import { RequestType } from '../../core/constants/request-types';
import { requestedPeople } from '../../shared/groups/requested/requested-lists';
import { UserRowsComponent } from '../../shared/people/choose/user-rows.component';
import { SearchedListComponent } from './searched-list.component';

/**
 * Title and content of the list, for each request type that adds or removes group members or
 * owners.
 */
export const listsByRequestType: Partial<Record<number, { title: string; hasOwners?: boolean }>> = {
  [RequestType.ADD_GROUP_OWNER]: { title: 'Owners to be added', hasOwners: true },
  [RequestType.REMOVE_GROUP_OWNER]: { title: 'Owners to be removed', hasOwners: true },
  [RequestType.ADD_GROUP_MEMBER]: { title: 'Members to be added' },
  [RequestType.REMOVE_GROUP_MEMBER]: { title: 'Members to be removed' },
};

/** Lists the users that a request would add to a group or remove from it. */
@Component({
  selector: 'app-approver-members-list',
  imports: [SearchedListComponent, UserRowsComponent],
  template: `
    @if (listSettings(); as kind) {
      <app-searched-list
        searchPlaceholder="Search Members"
        [heading]="kind.title"
        [rowCount]="people.rows().length"
        (searched)="people.search($event)"
      >
        <app-user-rows [list]="people" [listsOwners]="isOwner()" />
      </app-searched-list>
    }
  `,
})
export class ApproverMembersListComponent {
  private readonly approver = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  readonly isAdmin = input.required<boolean>();
  /** `RequestType` that determines which users are listed. */
  readonly listType = input.required<number>();
  /** Whether to mark the primary owner. */
  readonly isOwner = input(false, { transform: booleanAttribute });

  protected readonly listSettings = computed(() => listsByRequestType[this.listType()]);
  /** The search text applies only to members, because the server can't search owners. */
  protected readonly people = requestedPeople(
    () => this.listSettings() && { id: this.request().id, isAdmin: this.isAdmin() },
    ({ id, isAdmin, text }) =>
      this.listSettings()?.hasOwners
        ? this.approver.getCreateGroupDetails(id, isAdmin).pipe(map(({ owners }) => owners))
        : this.approver
            .getCreateGroupMembersDetail(id, isAdmin, 1, text)
            .pipe(map(({ members }) => members)),
  );
}
