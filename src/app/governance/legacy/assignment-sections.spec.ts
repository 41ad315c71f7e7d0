/*
 * Runs AssignmentSections inside a small host component and answers its HTTP calls by hand. The
 * first test answers the access and campaign requests for task 70 and checks the resulting
 * headings and facts. The second lets one request fail at a time and checks that the warning
 * carries the number of that call.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { openView } from '../../shared/people/people.fixture';
import { AssignmentSections } from './assignment-sections';

@Component({ template: '' })
class Page {
  readonly request = input<FulfilmentRequest>();
  /**
   * Has to follow request, which its constructor receives. The constant true selects admin mode,
   * so the expected URL below ends with adminMode=true.
   */
  readonly sections = new AssignmentSections(this.request, () => true);
}

const assignment = {
  ...{ requestId: 7, type: 53, vondRequestType: 'agassignment', submitDate: '' },
  agData: { assignmentTaskId: 70, isAuditorAssignment: true, projectName: 'Spring' },
};
const ACCESS = 'cc/role-privilege-data?assignmentTaskId=70';
const CAMPAIGN = 'cc/project-data?assignmentTaskId=70';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  return () => localStorage.clear();
});

async function open(more: object = {}) {
  const opened = openView(Page, { request: { ...assignment, ...more } });
  await opened.settle();
  return opened;
}

it('shows the loaded facts, without settings that are off', async () => {
  const { view, http, settle } = await open();
  const answer = (path: string, body: object) =>
    http.expectOne(({ urlWithParams }) => urlWithParams.endsWith(path)).flush(body);
  // A null privilege makes the section fall back to the role.
  answer(ACCESS, { privilege: null, role: { Name: 'Clerk', OwnerUser: 'owen' } });
  answer(CAMPAIGN, {
    ...{ Name: 'Spring', StartDate: '2023-03-01T12:00', EndDate: '0001-01-01T00:00:00' },
    ...{ AllowEvidence: true, AllowMultiselect: false },
  });
  await settle();
  // A section keeps its empty facts and is dropped only if all of them are empty, so facts without
  // a value, such as Multi-Select here, are filtered out before comparing.
  const displayed = view.sections
    .campaignSections()
    .flatMap(({ heading, facts }) => [heading, ...facts.filter(([, value]) => value).flat()]);
  expect(displayed).toEqual([
    ...['Role/Privilege Details:', 'Name:', 'Clerk', 'Owner:', 'owen'],
    ...['Campaign Details:', 'Name:', 'Spring', 'Dates:', 'Start: Mar 1, 2023\nEnd: Never'],
    ...['Evidence:', 'On'],
  ]);
});

it.each([
  [ACCESS, 403, 'You do not have permission to perform this action.(11)'],
  [CAMPAIGN, 500, 'Something went wrong. Please try again later.(12)'],
  [
    'user-provision-options?requestId=7&adminMode=true',
    500,
    'Something went wrong. Please try again later.(2)',
  ],
])('shows a warning with the number of the failed request: %s', async (path, status, message) => {
  const { view, http, settle } = await open({ isEnrollmentProvisioningRequest: true });
  const warn = vi.spyOn(TestBed.inject(UtilityService), 'displayGenericAlert').mockResolvedValue();
  // The enrollment flag alone doesn't load the options. Their params stay undefined until roleData
  // has an entry, which the next line adds.
  http.expectNone(({ url }) => url.includes('user-provision-options'));
  view.sections.roleData.set([{ privilegeName: 'Ledger' } as never]);
  await settle();
  const failed = http.expectOne(({ urlWithParams }) => urlWithParams.endsWith(path));
  failed.flush({ message: 'Internal' }, { status, statusText: 'Failed' });
  // Comparing the whole call list also proves that no second warning appeared and that the
  // server's own message, "Internal", isn't shown.
  expect(warn.mock.calls).toEqual([[{ type: 'warning', message }]]);
});
