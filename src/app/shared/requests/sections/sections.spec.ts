/*
 * Tests the sections of a request page by rendering each one, answering its HTTP requests with
 * sample data and comparing the texts that appear. Most tests go through `open`, which supplies a
 * default request with the ID 7, and then call `respond` with part of the expected address. The
 * order of the responses matters where a section sends further requests only after earlier
 * answers. `routeSteps` is also tested directly, without a component.
 */
import type { Type } from '@angular/core';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { WorkflowItem } from '../../../core/api/approver/request-details';
import { openView } from '../../people/people.fixture';
import { AssetTrackingComponent } from './asset-tracking.component';
import { RequestFormDataComponent } from './request-form-data.component';
import { RequestGrantorDataComponent } from './request-grantor-data.component';
import { RequestPrivilegeDataComponent } from './request-privilege-data.component';
import { RequestResourceComponent } from './request-resource.component';
import { RequestRolePrivilegesComponent } from './request-role-privileges.component';
import { RequestSodConflictsComponent } from './request-sod-conflicts.component';
import { RequestUpnOuListComponent } from './request-upn-ou-list.component';
import { RequestWorkflowComponent } from './request-workflow.component';
import { routeSteps } from './route-steps';

// Vitest runs the returned function after each test, so the stored address doesn't leak into the
// next one.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  return () => localStorage.clear();
});

/**
 * Inputs passed by a test override the default request, as the tests with `routableItemId` or
 * `status` do.
 */
async function open<Section>(section: Type<Section>, inputs: Record<string, unknown> = {}) {
  const opened = openView(section, { request: { id: 7 }, ...inputs });
  await opened.settle();
  return opened;
}

// In the first row, only the third approver is waiting, so the collapsed section shows "3." alone,
// and expanding it reveals decisions for the codes 0 and 1. If everyone is waiting, there is
// nothing to unfold and therefore no button. In the last row, neither -1 nor a missing code counts
// as a decision.
it.each([
  // Action codes, `opensWhenApproved`, numbers displayed at first, count of buttons, count of
  // decisions if expanded.
  [['0', '1', '2'], true, ['3.'], 1, 2],
  [['0', '0'], true, ['1.', '2.'], 1, 2],
  [['0', '0'], false, [], 1, 2],
  [['2', '2'], true, ['1.', '2.'], 0, 0],
  [['2', '-1', undefined], true, ['1.'], 1, 0],
])(
  'shows an approval route with the action codes %j',
  async (codes, opensWhenApproved, shown, buttons, verdicts) => {
    const { respond, tap, texts } = await open(RequestWorkflowComponent, { opensWhenApproved });
    // The additional first item gets position 0, which `routeSteps` filters out as falsy even
    // though it has a user ID. The expected counts therefore cover only `codes`.
    const workflowItems = ['2', ...codes].map((approverAction, routeOrder) => ({
      approverAction,
      routeOrder,
      approverUserId: 'nobody',
    }));
    // Reversed, so that the expected numbers appear in order only if the route is sorted by
    // position.
    await respond('/7/workflow/routes', { workflowItems: workflowItems.reverse() });
    expect(texts('.order')).toEqual(shown);
    expect(texts('h2 button')).toHaveLength(buttons);
    // Taps only a collapsed section, because a tap on an expanded one would fold it and hide the
    // decided steps.
    if (texts('[aria-expanded=false]').length) await tap('Workflow:');
    expect(texts('.order')).toHaveLength(codes.length);
    expect(texts('.verdict')).toHaveLength(verdicts);
  },
);

it('accepts a route without approvers, and skips missing entries', () => {
  expect(routeSteps(null)).toEqual([]);
  // The entry with an undefined position has no user ID either, so it must disappear from the
  // result.
  const steps = [3, undefined, 1, 2].map((routeOrder) => ({ routeOrder }) as WorkflowItem);
  // Comes first in the input but last in the result, because a missing position sorts as the
  // largest safe integer. The part before the backslash becomes the domain, which leaves "ann" as
  // the user ID.
  const unplaced = { approverUserId: 'HARBOR\\ann' } as WorkflowItem;
  const shown = routeSteps([unplaced, ...steps]);
  const places = shown.map(({ routeOrder, approverUserId }) => routeOrder ?? approverUserId);
  expect(places).toEqual([1, 2, 3, 'ann']);
});

const failed = ['SoD Conflicts:', 'Something went wrong. Please try again later.'];
// Covers the difference between no conflicts and a failure: a message other than "Success" hides
// the section even if a list has entries, whereas an empty body or object shows the error. An
// entry without any details reads "Unknown", but one that has at least a path shows just the path.
it.each([
  [{ Message: 'Success', PrivList: [], RoleList: null }, 200, []],
  [{ Message: 'None', PrivList: [{ Name: 'Gates' }] }, 200, []],
  [
    { Message: 'Success', RoleList: [{ Name: 'Gates', BsrPath: 'Pier' }] },
    200,
    ['SoD Conflicts:', 'Access:', 'Gates', 'Parent Container:', 'Pier'],
  ],
  [{ Message: 'Success', PrivList: [{}] }, 200, ['SoD Conflicts:', 'Access:', 'Unknown']],
  [
    { Message: 'Success', PrivList: [{ Name: null, BsrPath: 'Pier' }] },
    200,
    ['SoD Conflicts:', 'Parent Resource:', 'Pier'],
  ],
  [null, 200, failed],
  [{}, 200, failed],
  [null, 403, failed],
])(
  'shows the conflicts or an error for the response %j with the status %i',
  async (reply, status, shown) => {
    // The two IDs differ, so that the address below proves that `routableItemId` is used and not
    // `id`.
    const { respond, texts } = await open(RequestSodConflictsComponent, {
      request: { id: 7, routableItemId: 77 },
    });
    await respond('/sodconflicts/request/77', reply, status);
    expect(texts('h2, dt, dd, .error')).toEqual(shown);
  },
);

// A response with the status 200 can still be a failure: the negative `responseCode` makes the
// section show the server's own message. A blank `resourceName` is left out together with its
// label.
it.each([
  [{ topLevelResource: 'Harbor', resourceName: ' ' }, 200, ['Top Level Resource:', 'Harbor']],
  [{ responseCode: -5, message: 'No access.' }, 200, ['No access.']],
  [null, 500, ['Something went wrong. Please try again later.']],
])(
  'shows the resource of a privilege or an error for the response %j with the status %i',
  async (reply, status, shown) => {
    const { respond, texts } = await open(RequestResourceComponent);
    await respond('/privilege-resource-data', reply, status);
    expect(texts('h2, dt, dd, .error')).toEqual(['Privilege:', ...shown]);
  },
);

it('shows the answers of a form as text, without their first tag', async () => {
  const { respond, texts } = await open(RequestFormDataComponent);
  // The name keeps its tag as literal text, while the answer loses its markup. The null entry is
  // skipped, and the null answer leaves an empty text next to its name.
  const Answers = [{ Name: '<i>Why', Answer: '<b>now</b>' }, null, { Name: 'Who', Answer: null }];
  await respond('/7/formdata', { Form: { FormName: 'Form', Answers } });
  expect(texts('dt, dd')).toEqual(['<i>Why', 'now', 'Who', '']);
});

it('omits empty systems and their numbers', async () => {
  const { respond, tap, texts } = await open(RequestPrivilegeDataComponent);
  await respond('/userprovisioningdata/7', [
    { manager: 'N/A' },
    { agentName: 'B' },
    {},
    { userName: 'd' },
  ]);
  // The numbers come from the positions in the response, so the systems that remain are 2 and 4
  // rather than 1 and 2.
  expect(texts('.order')).toEqual(['2.']);
  await tap('Provision Systems:');
  expect(texts('.order, dd')).toEqual(['2.', 'B', '4.', 'd']);
});

it('is hidden if all systems are empty', async () => {
  const { respond, texts } = await open(RequestPrivilegeDataComponent);
  await respond('/userprovisioningdata/7', [{ manager: 'N/A' }, { agentName: ' ', userName: '' }]);
  expect(texts('h2')).toEqual([]);
});

// A blank first name still counts as present, but null doesn't. Blank names alone don't bring up
// the section.
it.each([
  [[null, 'Pilot'], []],
  [[' ', 'Pilot'], ['Role Privileges:']],
  [[' ', ''], []],
])(
  'shows the section for privileges with the names %j only if the first one has a name',
  async (names, headings) => {
    const { respond, texts } = await open(RequestRolePrivilegesComponent);
    const rows = names.map((privilegeName) => ({ privilegeName }));
    await respond('/7/privilegesummary', rows);
    expect(texts('h2')).toEqual(headings);
  },
);

it('hides a form without a name and answers', async () => {
  const { respond, texts } = await open(RequestFormDataComponent);
  await respond('/7/formdata', {
    Form: { FormName: null, Answers: [{ Name: ' ', Answer: null }] },
  });
  expect(texts('h2')).toEqual([]);
});

it('shows the organizational units of an enrollment after the page has requested them', async () => {
  const { view, respond, http, settle, tap, texts } = await open(RequestUpnOuListComponent, {
    isEnrollmentProvisioningRequest: true,
  });
  // Nothing may have been requested up to here, because the section waits for the call on the next
  // line.
  http.verify();
  view.getUPNListandOUList();
  await settle();
  // The two lists of units correspond by index: choosing "harbor/Pilots" must yield "OU=Pilots"
  // below.
  await respond('user-provision-options?requestId=7&adminMode=false', {
    canonicalOuList: ['harbor/Staff', 'harbor/Pilots'],
    dnOuList: ['OU=Staff', 'OU=Pilots'],
    upns: ['harbor.test', 'docks.test'],
    upnDisplay: 'harbor.test',
  });
  expect(texts('h2, button')).toEqual(['Organizational Unit:', 'Select OU']);

  // Clicks the given texts in the dialog one after the other, then waits until the dialog is gone.
  // The elements are searched again on each attempt, because the dialog appears asynchronously.
  const pick = async (...texts: string[]) => {
    for (const text of texts) {
      const shown = () =>
        [
          ...document.querySelectorAll<HTMLElement>(
            'app-pick-list-modal :is(ion-item, ion-button)',
          ),
        ].find((each) => each.textContent?.trim() === text);
      (await vi.waitUntil(shown, 20_000)).click();
      await settle();
    }
    await vi.waitUntil(() => !document.querySelector('app-pick-list-modal'), 20_000);
    await settle();
  };
  await tap('Select OU');
  await pick('harbor/Pilots', 'Done');
  // The button now carries the chosen unit as its label. Cancelling the second choice must keep
  // both that label and `unitDn`.
  await tap('harbor/Pilots');
  await pick('harbor/Staff', 'Cancel');
  expect(texts('button')).toEqual(['harbor/Pilots']);
  expect(view.unitDn()).toBe('OU=Pilots');
  // Not awaited, because the dialog that it opens has to be operated by `pick` in the meantime.
  void view.chooseUpnSuffix();
  await pick('docks.test', 'Done');
  expect(view.upnSuffix()).toBe('docks.test');
});

it('shows input fields for missing required details of an asset, even if changes are not allowed', async () => {
  const asset = { make: '', makeIsRequired: true, model: 'Pad', modelIsRequired: true };
  const { fixture, view, settle } = openView(AssetTrackingComponent, { asset, isEditable: true });
  await settle();
  // Queries the page anew on each call, so that the last check sees the fields as they are after
  // the input.
  const fields = () => [
    ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLIonInputElement>('ion-input'),
  ];
  expect(fields().map(({ placeholder }) => placeholder)).toEqual(['Enter Make']);
  fields()[0].dispatchEvent(new CustomEvent('ionInput', { detail: { value: 'A' } }));
  await settle();
  // The field must remain after the first character, although the make is no longer missing.
  // Otherwise the user couldn't finish typing.
  expect([view.asset()?.make, fields().length]).toEqual(['A', 1]);
});

describe('the section with grantors', () => {
  const grantors = [1, 2].map((routeOrder) => ({ routeOrder, grantor: `Desk ${routeOrder}` }));

  // Checks that nothing is requested before `getGrantorListData`, then answers the list of
  // grantors. Any further requests are left to the test.
  async function load(status: number) {
    const opened = await open(RequestGrantorDataComponent, { request: { id: 7, status } });
    opened.http.verify();
    opened.view.getGrantorListData();
    await opened.respond('/grantor-list', { grantors });
    return opened;
  }

  it('loads only the grantors unless the request is being granted', async () => {
    const { http, tap, texts } = await load(0);
    expect(texts('h3')).toEqual(['Desk 1']);
    await tap('Grantor List:');
    expect(texts('h3')).toEqual(['Desk 1', 'Desk 2']);
    // With the status 0, no request for accounts or assets may be left open.
    http.verify();
  });

  it('loads the account without displaying its password, and an asset that can be edited', async () => {
    const { view, respond, fixture, settle, texts } = await load(12);
    // Fails at first and is answered again further below. Until then, the asset data that has
    // already arrived must not produce an input field.
    await respond('/recipient-request/options', null, 500);
    await respond('/grantor-request/options', { isVirtual: true });
    await respond('/normal-or-virtual-data', { userID: 'dock', password: 'Secret!1' });
    await respond('/asset-tracking-data', { make: 'Acme', allowUpdateOfMake: true });
    const page = fixture.nativeElement as HTMLElement;
    expect(page.querySelector('ion-input')).toBeNull();
    await respond('/recipient-request/options', { isAsset: true });
    // The password is available to the page's code but must not occur anywhere in the HTML.
    expect([view.virtualPassword(), page.innerHTML.includes('Secret')]).toEqual([
      'Secret!1',
      false,
    ]);

    page
      .querySelector('ion-input')!
      .dispatchEvent(new CustomEvent('ionInput', { detail: { value: '' } }));
    await settle();
    // Clearing the make stores an empty string, and its row must stay visible so that a new value
    // can be entered.
    expect(view.grantorAssetData()?.make).toBe('');
    expect(texts('app-asset-tracking dt')).toEqual(['Make:', 'Model:']);
  });
});
