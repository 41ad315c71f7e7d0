/*
 * Lays out a searchable, sortable list of people and lets the user select rows. The component
 * holds no list state of its own: typing, searching and sorting go to the `PeopleList` that the
 * parent passes in, whose signals then drive the rows, the waiting state and the sort button. The
 * selection lives in `chosen`, which the rows and the horizontal list share and the parent can
 * bind. Leaving the screen empties the search field, in step with `peopleList`, which drops its
 * search on the same event.
 */
import { booleanAttribute, Component, input, model, output, viewChild } from '@angular/core';
import type { UserRow } from '../../core/api/users/user-record';
import { onScreenChange } from '../../core/events/on-screen';
import { OwnerSortOptions } from '../../core/people/group-owner';
import { ListPageComponent } from '../../shared/list/list-page.component';
import { ScrollToHideDirective } from '../../shared/list/scroll-to-hide.directive';
import { SearchFieldComponent } from '../../shared/list/search-field.component';
import { SortButtonComponent } from '../../shared/list/sort-button.component';
import { HorizontalSelectedUserListComponent } from '../../shared/people/choose/horizontal-selected-user-list.component';
import { UserRowsComponent, withoutUser } from '../../shared/people/choose/user-rows.component';
import type { PeopleList } from './people-list';

/**
 * Page that displays a list created by `peopleList`. Parent components can add a title bar, wizard
 * steps and buttons below the list with the attributes `titleBar`, `steps` and `bottomTabs`. The
 * steps are hidden while the user scrolls down.
 */
@Component({
  selector: 'app-people-screen',
  imports: [
    HorizontalSelectedUserListComponent,
    ListPageComponent,
    ScrollToHideDirective,
    SearchFieldComponent,
    SortButtonComponent,
    UserRowsComponent,
  ],
  template: `
    <app-list-page
      #page
      emptyText="Sorry, there were no users found."
      [list]="people()"
      [isWaiting]="people().isWaiting()"
      [keepsToolsWhenEmpty]="true"
    >
      <ng-container titleBar>
        <ng-content select="[titleBar]" />
        <div [scrollToHide]="page.content()"><ng-content select="[steps]" /></div>
      </ng-container>

      <ng-container tools>
        <app-search-field
          [placeholder]="searchPlaceholder()"
          [debounceTime]="1200"
          (typed)="people().type()"
          (searched)="people().search($event)"
        />
        <app-sort-button
          [options]="sortList"
          [selected]="people().sortBy()"
          (sorted)="people().sortBy.set($event)"
        />
      </ng-container>

      <ng-container selection>
        @if (canChoose()) {
          <app-horizontal-selected-user-list
            [selectedUsers]="chosen()"
            (onRemoveUser)="unselectUser($event)"
          />
        }
      </ng-container>

      <app-user-rows
        [list]="people()"
        [hasEnd]="false"
        [key]="people().sortBy().value"
        [canChoose]="canChoose()"
        [listsOwners]="listsOwners()"
        [canSetPrimary]="canSetPrimary()"
        [isWaiting]="people().isWaiting()"
        [(chosen)]="chosen"
        (setAsPrimary)="setAsPrimary.emit($event)"
      />

      <ng-container bottomTabs><ng-content select="[bottomTabs]" /></ng-container>
    </app-list-page>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PeopleScreenComponent {
  /**
   * The parent has to call `loadIfNotSearched` on this list when the page opens, because nothing
   * here loads rows before the user searches.
   */
  readonly people = input.required<PeopleList>();
  readonly searchPlaceholder = input.required<string>();
  /**
   * `booleanAttribute` lets a parent write the bare attribute `canChoose`, which then counts as
   * true.
   */
  readonly canChoose = input(false, { transform: booleanAttribute });
  /**
   * Neither leaving the screen nor `clearSearch` empties the selection, so a parent that wants a
   * fresh one has to set it.
   */
  readonly chosen = model<UserRow[]>([]);
  /** Whether the listed users are the group's owners. The primary owner can't be selected then. */
  readonly listsOwners = input(false, { transform: booleanAttribute });
  readonly canSetPrimary = input(false, { transform: booleanAttribute });
  readonly setAsPrimary = output<UserRow>();

  /**
   * Undefined until the view has been created, hence the optional calls below.
   */
  private readonly field = viewChild(SearchFieldComponent);
  protected readonly sortList = OwnerSortOptions.sortList;

  constructor() {
    // The `||` stops before the reset when the screen opens, so text typed during opening is kept.
    onScreenChange((isOnScreen) => isOnScreen || this.field()?.reset());
  }

  /**
   * Empties the field and loads all users again. Without text it returns early, because
   * `search('')` sets a new request object and would reload a list that is already complete.
   */
  clearSearch() {
    if (!this.field()?.text()) return;
    this.field()?.reset();
    this.people().search('');
  }

  /**
   * The rows are bound to the same model, so a user removed in the horizontal list is also
   * unselected there.
   */
  protected unselectUser(user: UserRow) {
    this.chosen.update((chosen) => withoutUser(chosen, user));
  }
}
