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

/** How people can be sorted. */
export type UserSort = (typeof OwnerSortOptions.sortList)[number];

/**
 * The frame of the dialogs that choose one person: closes with them, or with nothing. What the list has to say
 * below its people, or in place of them, stands inside.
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
            (typed)="moveMarkedToTop()"
            (searched)="searched.emit($event)"
          />
          <app-sort-button [options]="sortList" [chosen]="sortBy()" (sorted)="sort($event)" />
        </div>
      </ion-toolbar>
    </app-dialog-frame>
    <ion-content>
      <!-- Above the others, so that a search doesn't hide the person whom "Add" returns. -->
      @if (selectedBefore().length) {
        <app-gss-user-list
          key="displayName"
          [allowSelection]="true"
          [multiple]="false"
          [userDataList]="selectedBefore()"
          (onSelect)="marked.set($event.user)"
        />
      }
      @if (isSearching() || (!hasFailed() && (rows().length || !users().length))) {
        <app-gss-user-list
          key="displayName"
          [allowSelection]="true"
          [multiple]="false"
          [userDataList]="rows()"
          [usersLoading]="isSearching()"
          (onSelect)="marked.set($event.user)"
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
  /** The people could not be loaded, so the dialog must not say that there are none. */
  readonly hasFailed = input(false);
  readonly sortBy = model<UserSort>(OwnerSortOptions.sortList[0]);
  readonly searched = output<string>();

  protected readonly sortList = OwnerSortOptions.sortList;
  protected readonly field = viewChild.required(SearchFieldComponent);
  protected readonly isSearching = computed(() => this.usersLoading() || this.field().isTyping());
  /** The person who was tapped last. */
  protected readonly marked = signal<UserRow | undefined>(undefined);
  /** Changes only with a new search or order, so that no row moves when it is tapped. */
  private readonly markedBefore = signal<UserRow | undefined>(undefined);
  protected readonly selectedBefore = computed(() => {
    const user = this.markedBefore();
    return user ? [this.withMark(user)] : [];
  });
  protected readonly rows = computed(() => {
    const before = this.markedBefore();
    return this.users()
      .filter((user) => !isSame(user, before))
      .map((user) => this.withMark(user));
  });
  protected readonly chosen = computed(() =>
    [...this.selectedBefore(), ...this.rows()].find(({ isSelected }) => isSelected),
  );

  protected moveMarkedToTop() {
    this.markedBefore.set(this.marked());
  }

  protected sort(by: UserSort) {
    this.moveMarkedToTop();
    this.sortBy.set(by);
  }

  private withMark(user: UserRow) {
    return { ...user, isSelected: isSame(user, this.marked()) };
  }
}

function isSame(one: UserRow, other?: UserRow) {
  return one.domain === other?.domain && one.userId === other.userId;
}

/** Somebody as the pickers show and return them: never without a name, nor without what decisions know them by. */
export function namedUser(user: UserRow): UserRow {
  const domainUserId = user.domainUserId || `${user.domain}\\${user.userId}`;
  return { ...user, displayName: nameOf(user), domainUserId };
}
