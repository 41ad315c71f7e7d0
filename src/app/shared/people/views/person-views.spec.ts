/*
 * Tests the views that show a user's details, contact information, access and group memberships,
 * with server replies written in each test. Details and contact information take the person from
 * `sessionStorage`, so a test stores one before it calls `ionViewWillEnter`; the other two views
 * get a user ID as input. Failed, empty and successful replies are kept apart, because a failure
 * must not look like missing data.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { TestBed } from '@angular/core/testing';
import { UtilityService } from '../../../core/feedback/utility.service';
import { openView } from '../people.fixture';
import { UserAccessesModal } from './user-accesses.modal';
import { UserContactInfoPage } from './user-contact-info.page';
import { UserDetailPage } from './user-detail.page';
import { UserMembershipsModal } from './user-memberships.modal';

const tina = { domain: 'HARBOR', userId: 'tina', domainDisplayName: 'HARBOR', displayName: 'Tina' };
const dot = 'R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
const none = 'This user has no assigned privileges.';

/**
 * Replaces the error dialog with a stub that calls `onClosed` at once, so that code waiting for
 * the dialog to close goes on. Call this after `openView`, since injecting a service earlier would
 * prevent the test module from being configured.
 */
function hearErrors() {
  return vi
    .spyOn(TestBed.inject(UtilityService), 'displayErrorAlert')
    .mockImplementation((_, onClosed) => Promise.resolve(void onClosed?.()));
}

// A stored person would otherwise still be there when the next test opens a view.
afterEach(() => sessionStorage.clear());

describe('the user details', () => {
  // Calls the Ionic lifecycle hook by hand, because no navigation triggers it here. The request
  // for the details is still unanswered on return, so a test can check what is displayed before
  // the reply.
  const enter = async (person: object) => {
    sessionStorage.setItem('selectedUser', JSON.stringify(person));
    const page = openView(UserDetailPage);
    page.view.ionViewWillEnter();
    await page.settle();
    return page;
  };

  it('show known data first, then the loaded data, and clear it for the next user', async () => {
    const { respond, texts, view, settle } = await enter(tina);
    expect(texts('.card')).toEqual(['T Tina HARBOR/tina']);
    await respond('/user/tina/domain/HARBOR', { mobilePhone: '+1 555', disabled: true });
    expect(texts('.card')).toEqual(['T Tina HARBOR/tina +1 555 Disabled']);

    sessionStorage.setItem('selectedUser', JSON.stringify({ domain: 'HARBOR', userId: 'leo' }));
    // Enters the same instance again with another user. Tina's phone number and "Disabled" must be
    // gone although the new request has no reply yet.
    view.ionViewWillEnter();
    await settle();
    expect(texts('.card')).toEqual(['L User']);
  });

  it('show neither an account state nor a missing manager if loading fails', async () => {
    const { respond, texts, tap, http } = await enter(tina);
    const errors = hearErrors();
    await respond('/user/tina/domain/HARBOR', null, 500);
    expect(errors.mock.calls.map(([text]) => text)).toEqual([
      'Something went wrong. Please try again later.',
    ]);
    expect(texts('.card')).toEqual(['T Tina HARBOR/tina']);
    await tap('Manager');
    // Tapping "Manager" after a failure has to send the request again. The error count stays at
    // one, so no message claims that the manager is missing.
    http.expectOne(({ url }) => url.endsWith('/user/tina/domain/HARBOR'));
    expect(errors).toHaveBeenCalledOnce();
  });

  it('can be loaded again after an empty response', async () => {
    const { respond, texts, tap } = await enter(tina);
    hearErrors();
    // A null body with status 200 counts as a failed load and offers "Try again", unlike the empty
    // object in the manager test below.
    await respond('/user/tina/domain/HARBOR', null);
    await tap('Try again');
    await respond('/user/tina/domain/HARBOR', { disabled: true });
    // The single entry proves both that the account state appeared and that the failure message is
    // gone.
    expect(texts('.state-line, app-load-failed')).toEqual(['Disabled']);
  });

  it('ignore a picture URL of another host', async () => {
    // The URL contains `data:image/` in its query, so looking for that text anywhere wouldn't be
    // enough. It has to be at the start.
    const { view } = await enter({ ...tina, image: 'https://other.test/?data:image/' });
    expect(view['user']()?.image).toMatch(/^data:image\//);
  });

  it('show a message if there is no manager', async () => {
    const { respond, tap } = await enter(tina);
    const errors = hearErrors();
    await respond('/user/tina/domain/HARBOR', {});
    await tap('Manager');
    expect(errors).toHaveBeenCalledWith("Selected user doesn't have a manager.");
  });

  it('are removed from storage when the user leaves the page', async () => {
    const { view } = await enter(tina);
    sessionStorage.setItem('selectedUserManager', '{}');
    view.ionViewWillLeave();
    // The prefix covers both `selectedUser` and `selectedUserManager`.
    expect(Object.keys(sessionStorage).filter((key) => key.startsWith('selected'))).toEqual([]);
  });
});

it('the contact information shows only known data, of the user who was stored last', async () => {
  // The empty `homePhone` must not produce a row, which leaves three pairs of label and value.
  const person = { ...tina, title: 'Captain', email: 't@x.test', homePhone: '', image: dot };
  sessionStorage.setItem('selectedUser', JSON.stringify(person));
  const { view, settle, texts, fixture } = openView(UserContactInfoPage, {
    pageType: 'Selected-User',
  });
  view.ionViewWillEnter();
  await settle();
  expect(texts('dt, dd')).toEqual(['Title:', 'Captain', 'Domain:', 'HARBOR', 'Email:', 't@x.test']);
  const page = fixture.nativeElement as HTMLElement;
  expect(page.querySelector('a')?.href).toBe('mailto:t@x.test');
  // The image was stored as bare Base64 data, so the view has to add the prefix of the data URL.
  expect(page.querySelector('img')?.src).toBe(`data:image/jpg;base64,${dot}`);
});

describe('the access of a user', () => {
  const open = () => openView(UserAccessesModal, { userId: 'tina' });

  it('lists the roles, and says that there are no privileges', async () => {
    const { settle, respond, texts } = open();
    await settle();
    // No connector ID is passed in, so the path contains the default, 1.
    await respond('/connectors/1/user/tina/lcmAssignments', {
      roleList: [null, { name: 'Pilot', description: '<b>x</b>', expirationDate: '1970-01-01' }],
    });
    expect(texts('.none, ion-item')).toEqual([none, 'Pilot <b>x</b> Never']);
  });

  it("doesn't say that there are no privileges if loading fails", async () => {
    const { settle, respond, texts, tap } = open();
    const errors = hearErrors();
    await settle();
    await respond('/lcmAssignments', null, 500);
    expect(errors).toHaveBeenCalledOnce();
    expect(texts('ion-content').join()).not.toContain(none);
    await tap('Try again');
    // Only the name has a displayable value here: type 5 leaves its text empty, and a missing
    // expiration date also reads "Never".
    await respond('/lcmAssignments', { privilegeList: [{ name: 'VPN', privilegeType: 5 }] });
    expect(texts('ion-item')).toEqual(['Name: VPN Type: Expiration: Never']);
  });
});

it('the group memberships show an error instead of a count of 0 if loading fails', async () => {
  const { settle, respond, texts } = openView(UserMembershipsModal, { userId: 'tina' });
  const errors = hearErrors();
  await settle();
  await respond('/groupMembership', null, 500);
  expect(errors).toHaveBeenCalledOnce();
  // The exact match fails if a count is added to the heading.
  expect(texts('h1')).toEqual(['Group Memberships']);
  expect(texts('app-load-failed')).toHaveLength(1);
});
