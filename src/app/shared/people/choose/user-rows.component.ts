import { Component, computed, input, model, output } from '@angular/core';
import { userKey, type UserRow } from '../../../core/api/users/user-record';
import { ListEndComponent } from '../../list/list-end.component';
import type { PagedList } from '../../list/paged-list';
import { GssUserListComponent } from './gss-user-list.component';

export function withoutUser(users: readonly UserRow[], user: UserRow) {
  return users.filter((each) => userKey(each) !== userKey(user));
}

export function withUsers(users: readonly UserRow[], added: readonly UserRow[]) {
  const known = new Set(users.map(userKey));
  return [...users, ...added.filter((user) => !known.has(userKey(user)))];
}

/**
 * Shows a paged list of users, including its loading, empty and error states. Selected users stay
 * selected during a search, and are highlighted whenever they're listed.
 */
@Component({
  selector: 'app-user-rows',
  imports: [GssUserListComponent, ListEndComponent],
  template: `
    @if (isStarting() || marked().length) {
      <app-gss-user-list
        [userDataList]="marked()"
        [key]="key()"
        [allowSelection]="canChoose()"
        [isOwner]="listsOwners()"
        [validatePrimaryOwnerRemoval]="listsOwners()"
        [handles]="canSetPrimary() ? ['setAsPrimary'] : []"
        [usersLoading]="isStarting()"
        (onSelect)="toggle($event.user)"
        (setAsPrimary)="setAsPrimary.emit($event.user)"
      />
    }
    @if (hasEnd()) {
      <app-list-end
        rowNoun="users"
        emptyText="Sorry, there were no users found."
        [list]="list()"
        [isWaiting]="isStarting()"
      />
    }
  `,
})
export class UserRowsComponent {
  readonly list = input.required<PagedList<UserRow>>();
  readonly key = input<'displayName' | 'userLogonName'>('displayName');
  /** Whether tapping a user selects them instead of opening their details. */
  readonly canChoose = input(false);
  /**
   * Selected users in the order in which they were selected. For owners of a group, `ordinal`
   * indicates the primary owner. If a user has different `ordinal` values here and in `list`, the
   * value here is used.
   */
  readonly chosen = model<UserRow[]>([]);
  /**
   * Whether the users are the owners of a group. The primary owner is then highlighted, and can't
   * be selected or deselected.
   */
  readonly listsOwners = input(false);
  readonly canSetPrimary = input(false);
  /**
   * Whether to show placeholders before the list itself loads, for example while the user is typing
   * a search text.
   */
  readonly isWaiting = input(false);
  /** Set this to false within an `app-list-page`, which already shows the end of the list. */
  readonly hasEnd = input(true);
  readonly setAsPrimary = output<UserRow>();

  protected readonly isStarting = computed(
    () => this.isWaiting() || this.list().isLoadingFirstPage(),
  );
  protected readonly marked = computed(() => {
    const chosen = new Map(this.chosen().map((user) => [userKey(user), user]));
    return this.list()
      .rows()
      .map((user) => ({
        ...user,
        isSelected: chosen.has(userKey(user)),
        ordinal: this.listsOwners() ? (chosen.get(userKey(user))?.ordinal ?? user.ordinal ?? 0) : 0,
      }));
  });

  protected toggle(user: UserRow) {
    this.chosen.update((chosen) => [
      ...withoutUser(chosen, user),
      ...(user.isSelected ? [{ ...user }] : []),
    ]);
  }
}
