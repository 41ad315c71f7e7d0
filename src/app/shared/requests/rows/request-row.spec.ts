/*
 * Renders the row components with real styles and layout, and checks what users see, hear from a
 * screen reader, and hit with a tap. Each test calls `show`, which merges its inputs over common
 * defaults and returns the row's element. Tests of taps look up the topmost element at a point, so
 * they need a browser that calculates positions. They fail if one part of the row covers another
 * by mistake, which a click dispatched directly on an element wouldn't reveal.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { describe, expect, it, vi } from 'vitest';
import { AgListItem } from './ag-list-item.component';
import { ApproverListItemComponent } from './approver-list-item.component';
import { AssignmentListItemComponent } from './assignment-list-item.component';
import { GrantorListItem } from './grantor-list-item.component';

/**
 * Both users have a `userId`, because `peopleOfRow` omits the card of a user without one.
 */
const request = {
  id: 1,
  type: 0,
  itemType: 0,
  typeFriendlyName: 'Add Privilege',
  name: 'VPN Access',
  submitDate: new Date().toISOString(),
  targetUser: { domain: 'HARBOR', userId: 'tina.vale', displayName: 'Tina Vale' },
  submittingUser: { domain: 'HARBOR', userId: 'otto.quinn', displayName: 'Otto Quinn' },
};

/**
 * Inputs override the defaults even if they are undefined, so `request: undefined` renders a row
 * without a request. The default layout here is "Details", although the component's own default is
 * "List".
 */
function show(inputs: object, component: Type<unknown> = ApproverListItemComponent) {
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), provideHttpClient(), provideHttpClientTesting()],
  });
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries({ request, viewMode: 'Details', ...inputs })) {
    fixture.componentRef.setInput(name, value);
  }
  // Runs change detection and effects after all inputs are set, so that the first rendering
  // already uses them.
  TestBed.tick();
  return fixture.nativeElement as HTMLElement;
}

/** Returns the label of the button that is activated by a tap on the center of an element. */
function pressedOn(area: Element) {
  // `elementFromPoint` returns null for a point outside the viewport, so the area must be scrolled
  // into view first.
  area.scrollIntoView();
  const { x, y, width, height } = area.getBoundingClientRect();
  return document.elementFromPoint(x + width / 2, y + height / 2)?.closest('button')?.innerText;
}

describe("a request's row", () => {
  const title = 'Add Privilege';

  // The five labels belong to the title, the tile, the age and the two avatars. "Requestor" swaps
  // the avatars. Without links to users, a tap on an avatar reaches the title's button instead.
  it.each([
    ['Action Required', true, [title, title, title, 'Tina Vale', 'Otto Quinn']],
    ['Requestor', true, [title, title, title, 'Otto Quinn', 'Tina Vale']],
    ['Requestor', false, [title, title, title, title, title]],
  ])(
    'viewed by %s, with links to users: %s, activates the right button for each tap',
    (selectedView, propagateUserPage, pressed) => {
      const row = show({ selectedView, propagateUserPage });
      const areas = ['h2 button', '.tile', '.when', 'app-avatar'];
      expect(areas.flatMap((area) => [...row.querySelectorAll(area)].map(pressedOn))).toEqual(
        pressed,
      );
    },
  );

  it('has the same order for screen readers as on the screen', () => {
    // `textContent` follows the order of the document, so moving blocks only by CSS wouldn't pass.
    // The `s` flag lets the dots match line breaks.
    expect(show({ selectedView: 'Requestor' }).textContent).toMatch(/Otto.*Tina.*Add Privilege/s);
  });

  it('shows the account of the target user, to distinguish users with the same name', () => {
    const row = show({ viewMode: 'List' });
    expect(row.textContent).toContain('For: Tina Vale (HARBOR/tina.vale)');
  });

  it('includes the item and the target user in the accessible name of the title', () => {
    // The title, the subject and the lines about people are joined by commas. No decision appears
    // between them, because rows aren't being selected.
    const name = show({ viewMode: 'List' }).querySelector('.open')!.ariaLabel;
    expect(name).toMatch(/^Add Privilege, VPN Access, .*For: Tina Vale/);
  });

  it('keeps the text direction after a name that contains a right-to-left character', () => {
    const targetUser = { ...request.targetUser, displayName: 'Tina \u202eelaV' };
    const row = show({ viewMode: 'List', request: { ...request, targetUser } });
    // U+202E reverses the text that follows it. U+2069 ends the isolated part right after the
    // name, so the account in parentheses keeps its direction.
    expect(row.textContent).toContain('Tina \u202eelaV\u2069 (HARBOR');
  });

  // "List" loads no pictures at all. "Details" loads only the requester's, because the target user
  // has no ID.
  it.each([
    ['List', 0],
    ['Details', 1],
  ])(
    'in the "%s" layout, hides an unknown user and loads no picture for them',
    (viewMode, pictures) => {
      const targetUser = { domain: null, userId: null };
      const row = show({ viewMode, request: { ...request, targetUser } });
      expect(row.textContent).toContain('Otto Quinn');
      expect(row.textContent).not.toMatch(/null|undefined/);
      const http = TestBed.inject(HttpTestingController);
      expect(http.match(({ url }) => url.endsWith('/otto.quinn/photo'))).toHaveLength(pictures);
      // `match` has already taken the requester's photo, so any other open request, such as one
      // for the user without an ID, fails here.
      http.verify();
    },
  );
});

it('has the same height whether or not other users view a flagged request', () => {
  const views = { count: 1, viewers: 'olga.park' };
  const row = show({ viewMode: 'List', request: { ...request, name: '', flagged: true }, views });
  // Reading `offsetHeight` forces a new layout, so the second reading already reflects the removed
  // element.
  const height = row.offsetHeight;
  row.querySelector('.viewers')!.remove();
  expect(row.offsetHeight).toBe(height);
});

it('shows the required action even if only the name of the request is known', () => {
  const { id, name } = request;
  expect(show({ request: { id, name } }).textContent).toMatch(/ACTION REQUIRED.*VPN Access/s);
});

describe('the row of a work item or an assignment', () => {
  const agData = { projectName: 'Spring Review', auditorDecision: 'Revoke' };
  // The age text and color are preset, because the row displays them as they are. Color 2 appears
  // as the class "warning".
  const item = {
    ...request,
    requestId: 1,
    vondRequestType: 'grantoritems',
    name: 'Grant- Locker',
    isRead: true,
    displayDate: '5 days ago',
    color: 2,
  };
  const text = (row: HTMLElement, of: string) =>
    [...row.querySelectorAll<HTMLElement>(of)].map((each) => each.innerText);

  // A group without a name doesn't replace the target user. For "recipientitems", the campaign
  // takes the place of the requester, or the line is omitted if there is no campaign.
  it.each([
    [{}, ['By: Otto Quinn', 'For: Tina Vale (HARBOR/tina.vale)']],
    [{ agData }, ['By: Otto Quinn', 'For: Tina Vale (HARBOR/tina.vale)']],
    [{ targetGroup: { groupName: null } }, ['By: Otto Quinn', 'For: Tina Vale (HARBOR/tina.vale)']],
    [{ vondRequestType: 'recipientitems' }, ['For: Tina Vale (HARBOR/tina.vale)']],
    [
      { vondRequestType: 'recipientitems', agData },
      ['Campaign: Spring Review', 'For: Tina Vale (HARBOR/tina.vale)'],
    ],
    [
      { targetUser: undefined, targetGroup: { groupName: 'Crew' } },
      ['By: Otto Quinn', 'For: Crew (Group)'],
    ],
  ])('with %o, shows the requester and the target', (changes, lines) => {
    const row = show({ viewMode: 'List', request: { ...item, ...changes } }, AgListItem);
    expect(text(row, '.body p')).toEqual(lines);
    expect(row.querySelector('.when.warning')?.textContent).toBe('5 days ago');
  });

  // In the last case, the view starts with the target user, but none is known, so the action moves
  // to the top.
  it.each([
    ['Action Required', 'Target User', /Locker.*Tina.*Otto/s],
    ['Requestor', 'Target User', /Otto.*Locker.*Tina/s],
    ['Target User', 'Target User', /Tina.*Locker.*Otto/s],
    ['Target User', 'nobody', /Locker.*Otto/s],
  ])(
    'viewed by %s, for the target "%s", shows the action and the users in order',
    (selectedView, target, order) => {
      const targetUser = target === 'nobody' ? undefined : item.targetUser;
      const row = show({ selectedView, request: { ...item, targetUser } }, AgListItem);
      expect(row.textContent).toMatch(order);
    },
  );

  // Only the grantor's row looks at the type, and only if the view doesn't start with the
  // requester. "grantoritems" has no picture of its own and gets the fallback.
  it.each([
    [AgListItem, 'Action Required', 'disableaccount', 'review-campaigns.svg'],
    [GrantorListItem, 'Action Required', 'disableaccount', 'disable.svg'],
    [GrantorListItem, 'Requestor', 'disableaccount', 'request-new-group.svg'],
    [GrantorListItem, 'Action Required', 'grantoritems', 'approve-request.svg'],
  ])(
    '%o, viewed by %s, shows for the type "%s" the icon %s',
    (component, selectedView, kind, picture) => {
      const row = show({ selectedView, request: { ...item, vondRequestType: kind } }, component);
      expect(row.querySelector<HTMLIonIconElement>('.tile ion-icon')?.src).toMatch(picture);
    },
  );

  // "Revoke" is shown as "Revoked", since the icon alone could be mistaken for a selection mark.
  it('still shows an earlier decision while rows are being selected, but no arrow', () => {
    const inputs = { viewMode: 'List', request: { ...item, agData }, selectMode: true };
    const row = show(inputs, AgListItem);
    expect(row.querySelector('h2')!.innerText).toContain('Revoked');
    expect(row.querySelectorAll('.marks ion-icon')).toHaveLength(1);
    expect(row.querySelector('[name="chevron-forward-outline"]')).toBeNull();
  });

  it('opens when the user taps outside the decision icon, even without a name', () => {
    const opened = vi.fn();
    const row = show({ viewMode: 'List', request: { ...item, name: '', agData } }, AgListItem);
    row.querySelector('.open')!.addEventListener('click', opened);
    // Clicks whatever is on top at the center of the area, as a real tap would.
    const press = (area: string) => {
      const { x, y, width, height } = row.querySelector(area)!.getBoundingClientRect();
      (document.elementFromPoint(x + width / 2, y + height / 2) as HTMLElement).click();
    };
    press('.marks');
    expect(opened).not.toHaveBeenCalled();
    press('.who');
    expect(opened).toHaveBeenCalledOnce();
  });
});

// Both conditions must hold: permission to decide, and a decision that is offered to this user.
// The first column only names the case.
it.each([
  ['the user can decide', true, 4, true],
  ['the user may only view the assignment', false, 4, false],
  ['the campaign offers decisions only to auditors', true, 1, false],
])(
  'says "ACTION REQUIRED" only if the user can decide: %s',
  (_, userCanMakeDecision, decisionType, isRequired) => {
    const decisionsConfig = [{ decisionType, isAvailable: true }];
    const assignment = {
      entitlement: { name: 'Ledger' },
      campaign: { endDate: '', campaignTemplate: { name: 'Spring', decisionsConfig } },
      userCanMakeDecision,
      isAuditorDecision: false,
    };
    // This component gets its record from `assignment`, so the default request is removed.
    const row = show({ request: undefined, assignment }, AssignmentListItemComponent);
    expect(row.innerText.includes('ACTION REQUIRED')).toBe(isRequired);
  },
);

// The user has an account but no name, so there is no "For:" line. The missing permission alone
// doesn't add a "View only" mark here.
it("shows the entitlement and the known users of a campaign's assignment", () => {
  const assignment = {
    entitlement: { name: 'Ledger' },
    user: { domain: 'HARBOR', userId: 'tina.vale', name: null },
    request: { requestingUserDisplayName: 'Otto Quinn' },
    campaign: { endDate: '', campaignTemplate: { name: 'Spring' } },
    userCanMakeDecision: false,
  };
  const inputs = { request: undefined, viewMode: 'List', assignment, showsEntitlement: true };
  const row = show(inputs, AssignmentListItemComponent);
  const lines = [...row.querySelectorAll('h2, p')].map((line) => line.textContent.trim());
  expect(lines).toEqual(['Access Review - Ledger', 'Campaign: Spring', 'By: Otto Quinn']);
  expect(row.querySelector('[aria-label="View only"]')).toBeNull();
});
