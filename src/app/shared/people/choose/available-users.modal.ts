import { Component, computed, inject, input, signal } from '@angular/core';
import { map, tap } from 'rxjs';
import { LcmService } from '../../../core/api/users/lcm.service';
import type { UserRow } from '../../../core/api/users/user-record';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { OwnerSortOptions } from '../../../core/people/group-owner';
import { ListEndComponent } from '../../list/list-end.component';
import { pagedList } from '../../list/paged-list';
import { namedUser, UserPickerComponent, type UserSort } from './user-picker.component';

/**
 * Dialog for selecting one of the users of a target system. The server searches and sorts the
 * users.
 */
@Component({
  selector: 'app-available-users-modal',
  imports: [ListEndComponent, UserPickerComponent],
  template: `
    <app-user-picker
      heading="Existing users"
      [users]="list.rows()"
      [usersLoading]="list.isLoadingFirstPage()"
      [hasFailed]="list.state() === 'failed' && !list.rows().length"
      [(sortBy)]="sortBy"
      (searched)="search($event)"
    >
      @if (!list.isLoadingFirstPage() && (list.rows().length || list.state() === 'failed')) {
        <app-list-end [list]="list" emptyText="" />
      }
    </app-user-picker>
  `,
})
export class AvailableUsersModal {
  private readonly lcm = inject(LcmService);
  private readonly utility = inject(UtilityService);
  readonly connectorId = input(1);

  protected readonly sortBy = signal<UserSort>(OwnerSortOptions.sortList[0]);
  /** An object, so that searching for the same text again sends a new request. */
  private readonly requestedSearch = signal({ text: '' });
  protected readonly list = pagedList<{ connectorId: number; text: string; sort: string }, UserRow>(
    {
      query: computed(() => ({
        connectorId: this.connectorId(),
        text: this.requestedSearch().text,
        sort: this.sortBy().value,
      })),
      load: ({ connectorId, text, sort }, pageNumber) =>
        this.lcm.getAvailableUsers(connectorId, text, pageNumber, sort, false).pipe(
          map(({ userList, maxPageNumber }) => ({
            rows: userList.map(namedUser),
            maxPageNumber,
          })),
          tap({ error: (error) => showError(this.utility, error) }),
        ),
      id: ({ domain, userId }) => `${domain}/${userId}`,
    },
  );

  protected search(text: string) {
    this.requestedSearch.set({ text });
  }
}
