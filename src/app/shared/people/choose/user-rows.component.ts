import { Component, computed, input, model, output } from '@angular/core';
import { userKey, type UserRow } from '../../../core/api/users/user-record';
import { ListEndComponent } from '../../list/list-end.component';
import type { PagedList } from '../../list/paged-list';
import { GssUserListComponent } from './gss-user-list.component';

export function withoutUser(users: readonly UserRow[], user: UserRow) {
  return users.filter((each) => userKey(each) !== userKey(user));
}

/** Adds those who aren't among them yet. */
export function withUsers(users: readonly UserRow[], added: readonly UserRow[]) {
  const known = new Set(users.map(userKey));
  return [...users, ...added.filter((user) => !known.has(userKey(user)))];
}

/**
 * The rows of a paged list of people in all its faces, for the content of a page. Who is chosen outlasts a
 * search, and shows marked whenever they are listed.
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
        [isOwner]="isOwner()"
        [validatePrimaryOwnerRemoval]="isOwner()"
        [handles]="canSetPrimary() ? ['setAsPrimary'] : []"
        [usersLoading]="isStarting()"
        (onSelect)="toggle($event.user)"
        (setAsPrimary)="setAsPrimary.emit($event.user)"
      />
    }
    @if (hasEnd()) {
      <app-list-end
        rowNoun="users"
        empty="Sorry, there were no users found."
        [list]="list()"
        [isWaiting]="isStarting()"
      />
    }
  `,
})
export class UserRowsComponent {
  readonly list = input.required<PagedList<UserRow>>();
  readonly key = input<'displayName' | 'userLogonName'>('displayName');
  /** Without it a tap opens somebody's details. */
  readonly canChoose = input(false);
  /** In the order in which they were chosen. Their `ordinal` counts before that of the list. */
  readonly chosen = model<UserRow[]>([]);
  /** Marks the primary owner, whose choice can't be changed. */
  readonly isOwner = input(false);
  readonly canSetPrimary = input(false);
  /** Shows placeholders before the list itself loads: while a search is being typed. */
  readonly isWaiting = input(false);
  /** False in an `app-list-page`, which ends the list itself. */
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
        ordinal: this.isOwner() ? (chosen.get(userKey(user))?.ordinal ?? user.ordinal ?? 0) : 0,
      }));
  });

  protected toggle(user: UserRow) {
    this.chosen.update((chosen) => [
      ...withoutUser(chosen, user),
      ...(user.isSelected ? [{ ...user }] : []),
    ]);
  }
}
