/*
 * Loads the direct reports once, then passes them through sorting and filtering to the user
 * picker. The picker writes the sort field and the search text back into signals, which recomputes
 * the list without a new request.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';
import { LcmService } from '../../../core/api/users/lcm.service';
import { pageResource } from '../../../core/http/page-resource';
import { OwnerSortOptions } from '../../../core/people/group-owner';
import { AuthService } from '../../../core/session/auth.service';
import { LoadFailedComponent } from '../../list/load-failed.component';
import { managedUsersFilter, sortUsers } from './managed-users';
import { namedUser, UserPickerComponent, type UserSort } from '../choose/user-picker.component';

/**
 * Dialog for selecting one of the signed-in user's direct reports. Loads all of them at once, and
 * searches them without further requests.
 */
@Component({
  selector: 'app-managed-users-modal',
  imports: [LoadFailedComponent, UserPickerComponent],
  template: `
    <app-user-picker
      heading="Managed users"
      [users]="found()"
      [usersLoading]="reports.isLoading()"
      [hasFailed]="!!reports.failure()"
      [(sortBy)]="sortBy"
      (searched)="text.set($event)"
    >
      @if (reports.failure()) {
        <app-load-failed (retry)="reports.reload()" />
      }
    </app-user-picker>
  `,
})
export class ManagedUsersModal {
  private readonly auth = inject(AuthService);
  private readonly lcm = inject(LcmService);

  protected readonly sortBy = signal<UserSort>(OwnerSortOptions.sortList[0]);
  protected readonly text = signal('');
  protected readonly reports = pageResource({
    hidesErrorDialog: true,
    load: () => {
      // Without decoded user data, the request is made with empty strings.
      const { UserPrimaryDomain = '', UserId = '' } = this.auth.getDecodedUserData() ?? {};
      // `namedUser` fills in missing display names, so that sorting and searching use the text
      // that nameless accounts are listed by.
      return this.lcm
        .getUserDirectReports(UserPrimaryDomain, UserId)
        .pipe(map((users) => users.map(namedUser)));
    },
  });
  /**
   * Kept apart from the filter, so that a new search text doesn't sort again. The list is empty
   * while there is no value.
   */
  private readonly sorted = computed(() =>
    sortUsers(this.reports.value() ?? [], this.sortBy().value),
  );
  /**
   * Filtering keeps the sorted order, and an empty text matches every user.
   */
  protected readonly found = computed(() => managedUsersFilter(this.sorted(), this.text()));
}
