/*
 * Lets the user search for a person, lists the matches and closes with the chosen record. A search
 * sets `query`, which feeds the paged list. Its rows pass through `withoutOtherParty` to become
 * `users`, and `rows` turns those into display texts. The picker reports only an index, so `rows`
 * must keep the length and order of `users.rows()`.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { catchError, map } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import type { UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { Refusal } from '../../core/http/outcome';
import { pagedList } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';
import { userToParty, withoutOtherParty, type OtherParty } from './party';
import { PartyPickerComponent } from './party-picker.component';

/**
 * Dialog for finding a user by name or email address. Returns the selected user, or undefined if
 * the user cancels.
 */
@Component({
  selector: 'app-user-selector-modal',
  imports: [PartyPickerComponent],
  template: `
    <app-party-picker
      heading="Select a user"
      placeholder="Enter managed user email"
      empty="No users found."
      [list]="users"
      [rows]="rows()"
      (searched)="query.set({ text: $event })"
      (picked)="dialog.dismiss(users.rows()[$event])"
    />
  `,
})
export class UserSelectorModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly gss = inject(GssService);
  private readonly utility = inject(UtilityService);
  readonly guidsToExclude = input<string[]>([]);
  readonly otherParty = input<OtherParty>();
  private readonly picker = viewChild.required(PartyPickerComponent);

  /**
   * The search text. It's in an object, so that searching for the same text again reloads the list.
   */
  protected readonly query = signal<{ text: string } | undefined>(undefined);
  private readonly availableUsers = pagedList<{ text: string }, UserRow>({
    query: this.query,
    // `refuseLookup` has to come before `showListError`, so that a 403 arrives there as a
    // `Refusal` with a readable message.
    load: ({ text }, pageNumber) =>
      this.gss.getAvailableUsers(1, undefined, text, this.guidsToExclude(), pageNumber, '').pipe(
        map(({ userList, maxPageNumber }) => ({ rows: userList ?? [], maxPageNumber })),
        catchError(refuseLookup),
        showListError(this.utility),
      ),
    id: ({ domain, userId }) => `${domain}/${userId}`,
  });
  /**
   * Filters rows that are already loaded, so a page can show fewer users than the server returned.
   * Without another party, nobody is removed.
   */
  protected readonly users = withoutOtherParty(this.availableUsers, userToParty, this.otherParty);
  /**
   * Overrides the details from `userToParty`, but keeps its name and picture.
   */
  protected readonly rows = computed(() =>
    this.users.rows().map((user) => ({
      ...userToParty(user),
      details: [user.email, user.domainUserId],
    })),
  );

  /**
   * Runs after Ionic's opening transition. By then the view exists, which the required `viewChild`
   * needs in order to be read.
   */
  ionViewDidEnter() {
    this.picker().field().focus();
  }
}

function refuseLookup(error: unknown): never {
  if (error instanceof HttpErrorResponse && error.status === 403)
    throw new Refusal("User doesn't have permission to access user lookup.", { cause: error });
  throw error;
}
