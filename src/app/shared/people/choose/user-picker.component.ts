import {
  Component,
  computed,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { UserRow } from '../../../core/api/users/user-record';
import { OwnerSortOptions } from '../../../core/people/group-owner';
import { SearchFieldComponent } from '../../list/search-field.component';
import { SortButtonComponent } from '../../list/sort-button.component';
import { GssUserListComponent } from './gss-user-list.component';
import { nameOf } from '../person-name';
import { DialogFrameComponent } from '../../forms/dialog-frame.component';

export type UserSort = (typeof OwnerSortOptions.sortList)[number];

/**
 * Layout of the dialogs for selecting one user. They return the selected user, or undefined.
 * Content placed inside it appears below the users or in their place, such as an error message.
 */
@Component({
  selector: 'app-user-picker',
  imports: [
    DialogFrameComponent,
    GssUserListComponent,
    IonContent,
    IonToolbar,
    SearchFieldComponent,
    SortButtonComponent,
  ],
  template: `
    <app-dialog-frame
      [heading]="heading()"
      action="Add"
      [disabled]="isSearching()"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(chosen())"
    >
      <ion-toolbar>
        <div class="tools">
          <app-search-field
            placeholder="Search Users"
            (typed)="moveSelectedToTop()"
            (searched)="searched.emit($event)"
          />
          <app-sort-button [options]="sortList" [selected]="sortBy()" (sorted)="sort($event)" />
        </div>
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content>
      <!-- The selected user is displayed above the others, so that a search doesn't hide them. -->
      @if (selectedBefore().length) {
        <app-gss-user-list
          key="displayName"
          [allowSelection]="true"
          [multiple]="false"
          [userDataList]="selectedBefore()"
          (onSelect)="selectedUser.set($event.user)"
        />
      }
      @if (isSearching() || (!hasFailed() && (rows().length || !users().length))) {
        <app-gss-user-list
          key="displayName"
          [allowSelection]="true"
          [multiple]="false"
          [userDataList]="rows()"
          [usersLoading]="isSearching()"
          (onSelect)="selectedUser.set($event.user)"
        />
      }
      @if (!field().isTyping()) {
        <ng-content />
      }
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class UserPickerComponent {
  protected readonly dialog = inject(IonModalToken);

  readonly heading = input.required<string>();
  readonly users = input.required<UserRow[]>();
  readonly usersLoading = input(false);
  /** Whether the users couldn't be loaded. If so, the message for an empty list is hidden. */
  readonly hasFailed = input(false);
  readonly sortBy = model<UserSort>(OwnerSortOptions.sortList[0]);
  readonly searched = output<string>();

  protected readonly sortList = OwnerSortOptions.sortList;
  protected readonly field = viewChild.required(SearchFieldComponent);
  protected readonly isSearching = computed(() => this.usersLoading() || this.field().isTyping());
  /** The user who was tapped last. */
  protected readonly selectedUser = signal<UserRow | undefined>(undefined);
  /**
   * User who is displayed above the others, because they were selected before the last search or
   * sorting. Selecting another user doesn't change this, so that no row moves when it's tapped.
   */
  private readonly userAtTop = signal<UserRow | undefined>(undefined);
  protected readonly selectedBefore = computed(() => {
    const user = this.userAtTop();
    return user ? [this.withSelection(user)] : [];
  });
  protected readonly rows = computed(() => {
    const before = this.userAtTop();
    return this.users()
      .filter((user) => !isSame(user, before))
      .map((user) => this.withSelection(user));
  });
  protected readonly chosen = computed(() =>
    [...this.selectedBefore(), ...this.rows()].find(({ isSelected }) => isSelected),
  );

  protected moveSelectedToTop() {
    this.userAtTop.set(this.selectedUser());
  }

  protected sort(by: UserSort) {
    this.moveSelectedToTop();
    this.sortBy.set(by);
  }

  private withSelection(user: UserRow) {
    return { ...user, isSelected: isSame(user, this.selectedUser()) };
  }
}

function isSame(one: UserRow, other?: UserRow) {
  return one.domain === other?.domain && one.userId === other.userId;
}

/**
 * Adds a `displayName` and a `domainUserId` if the server's response contains none. If a record is
 * reassigned to the user, the server identifies them by their `domainUserId`.
 */
export function namedUser(user: UserRow): UserRow {
  const domainUserId = user.domainUserId || `${user.domain}\\${user.userId}`;
  return { ...user, displayName: nameOf(user), domainUserId };
}
