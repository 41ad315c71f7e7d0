import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { UserRow } from '../../../core/api/users/user-record';
import { UtilityService } from '../../../core/feedback/utility.service';
import { AvailableUsersModal } from './available-users.modal';
import { GssUserListComponent, type UserEvent } from './gss-user-list.component';
import { ManagedUsersModal } from '../views/managed-users.modal';
import { openView } from '../people.fixture';

const user = (userId: string, more: Partial<UserRow> = {}): UserRow => ({
  domain: 'HARBOR',
  userId,
  displayName: userId.toUpperCase(),
  userLogonName: userId,
  ...more,
});

/** Returns a function that enters texts into Ionic's search field, one after the other. */
function typist(page: HTMLElement) {
  return (...texts: string[]) => {
    const field = page.querySelector('ion-searchbar')!;
    for (const value of texts) {
      field.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
      vi.advanceTimersByTime(200);
    }
  };
}

describe('the dialog for selecting a user', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
  afterEach(() => void vi.useRealTimers());

  function open() {
    const modal = openView(AvailableUsersModal, { connectorId: 9 });
    TestBed.tick();
    const asked = () => {
      TestBed.tick();
      return modal.http.match(({ url }) => url.endsWith('/api/lc/availableUsers'));
    };
    return { ...modal, asked, type: typist(modal.fixture.nativeElement as HTMLElement) };
  }
  const page = (...userList: UserRow[]) => ({ userList, maxPageNumber: 1 });

  it('searches once after the user stops typing, and only for the last text', () => {
    const { asked, type, texts } = open();
    const [first] = asked();
    type('a', 'an', 'ann');
    expect(asked()).toEqual([]);
    vi.advanceTimersByTime(300);
    const [search, ...others] = asked();
    expect(others).toEqual([]);
    expect(search.request.body).toEqual({
      connectorId: 9,
      searchString: 'ann',
      sort: 'displayName',
      usersPerPage: 10,
      pageNumber: 1,
    });
    expect(first.cancelled).toBe(true);
    search.flush(page(user('anna')));
    TestBed.tick();
    expect(texts('.lines')).toEqual(['ANNA anna']);
  });

  it('returns the last selected user, always with a name and account, or undefined', () => {
    const { asked, dismiss, fixture, texts, type } = open();
    asked()[0].flush(page(user('anna'), user('bot', { displayName: '' })));
    TestBed.tick();
    const element = fixture.nativeElement as HTMLElement;
    const add = element.querySelector<HTMLIonButtonElement>('ion-button[fill=solid]')!;
    add.click();
    expect(dismiss).toHaveBeenLastCalledWith(undefined);
    const rows = element.querySelectorAll<HTMLElement>('.open');
    for (const row of rows) row.click();
    TestBed.tick();
    expect([...rows].map((row) => row.ariaPressed)).toEqual(['false', 'true']);
    add.click();
    expect(dismiss).toHaveBeenLastCalledWith(
      user('bot', {
        displayName: 'HARBOR/bot',
        domainUserId: 'HARBOR\\bot',
        isSelected: true,
      }),
    );

    // The selected user stays at the top, whatever the search text is.
    type('anna ');
    vi.advanceTimersByTime(500);
    const [search] = asked();
    expect(search.request.body).toMatchObject({ searchString: 'anna' });
    expect(add.disabled).toBe(true);
    search.flush(page(user('anna')));
    TestBed.tick();
    expect(texts('.open')).toEqual(['HARBOR/bot', 'ANNA']);
    add.click();
    expect(dismiss.mock.lastCall?.[0]).toMatchObject({ userId: 'bot' });
    type('b');
    vi.advanceTimersByTime(500);
    asked()[0].flush(page(user('bot')));
    TestBed.tick();
    expect(texts('.open')).toEqual(['HARBOR/bot']);
    expect(texts('ion-content').join()).not.toContain('no users found');
  });

  it('shows an error instead of an empty list if loading fails', () => {
    const { asked, texts } = open();
    vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
    asked()[0].flush(null, { status: 500, statusText: 'Error' });
    TestBed.tick();
    expect(texts('ion-content').join()).not.toContain('no users found');
    expect(texts('app-load-failed')).toHaveLength(1);
  });
});

it('only one managed user can be selected, even if a search hides the previous one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { http, fixture, dismiss, texts } = openView(ManagedUsersModal);
  const element = fixture.nativeElement as HTMLElement;
  const rows = () => [...element.querySelectorAll<HTMLElement>('.open')];
  const search = (text: string) => {
    typist(element)(text);
    vi.advanceTimersByTime(500);
    TestBed.tick();
  };
  TestBed.tick();
  http.expectOne(() => true).flush([user('zoe'), user('bob'), user('ann', { email: 'x@y.test' })]);
  await vi.advanceTimersByTimeAsync(0);
  TestBed.tick();
  expect(texts('.open')).toEqual(['ANN', 'BOB', 'ZOE']);
  rows()[1].click();
  search('X@Y');
  expect(texts('.open')).toEqual(['BOB', 'ANN']);
  rows()[1].click();
  TestBed.tick();
  expect(rows().map((row) => row.ariaPressed)).toEqual(['false', 'true']);
  search('');
  expect(texts('.open')).toEqual(['ANN', 'BOB', 'ZOE']);
  expect(rows().map((row) => row.ariaPressed)).toEqual(['true', 'false', 'false']);
  element.querySelector<HTMLElement>('ion-button[fill=solid]')?.click();
  expect(dismiss.mock.lastCall?.[0]).toMatchObject({ userId: 'ann' });
  vi.useRealTimers();
});

@Component({
  imports: [GssUserListComponent],
  template: `<app-gss-user-list
    key="displayName"
    [allowSelection]="true"
    [multiple]="multiple()"
    [validatePrimaryOwnerRemoval]="guarded()"
    [userDataList]="users"
    (onSelect)="events.push($event)"
  />`,
})
class ListPage {
  readonly multiple = signal(true);
  readonly guarded = signal(true);
  readonly users = [user('a', { ordinal: 1 }), user('b'), user('c')];
  readonly events: UserEvent[] = [];
}

describe('the user list', () => {
  it.each([
    { multiple: true, guarded: true, taps: [1, 2, 1], selected: 'c', told: [1, 2, 1] },
    { multiple: false, guarded: true, taps: [1, 2, 2], selected: 'c', told: [1, 2, 2] },
    { multiple: true, guarded: true, taps: [0], selected: '', told: [] },
    { multiple: true, guarded: false, taps: [0], selected: 'a', told: [0] },
  ])('tapping rows $taps selects "$selected"', ({ multiple, guarded, taps, selected, told }) => {
    const { view, fixture } = openView(ListPage);
    const errors = vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert');
    errors.mockResolvedValue();
    view.multiple.set(multiple);
    view.guarded.set(guarded);
    TestBed.tick();
    const rows = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('.open');
    for (const index of taps) rows[index].click();
    const chosen = view.users.filter(({ isSelected }) => isSelected);
    expect(chosen.map(({ userId }) => userId).join('')).toBe(selected);
    expect(view.events.map(({ index }) => index)).toEqual(told);
    expect(errors).toHaveBeenCalledTimes(told.length ? 0 : 1);
  });
});
