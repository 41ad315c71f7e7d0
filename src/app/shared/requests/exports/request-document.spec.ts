/*
 * Runs the request PDF against a faked HTTP backend, so each test decides how every load ends.
 * `describe` starts building the document for a group that is to be added, and `asked` waits for
 * the request that is pending at that moment. The tests therefore answer the loads in the order in
 * which the document makes them. The last test lays out a members table to check how a name wraps.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { EventService } from '../../../core/events/event.service';
import { DOT, layOut } from '../../../core/export/layout.fixture';
import type { PdfBlock } from '../../../core/export/pdf-document';
import { eventually } from '../../../core/testing/eventually.fixture';
import { RequestType } from '../../../core/constants/request-types';
import { RequestDocument } from './request-document';
import { getMembersObject } from './request-tables';

const nobody = { domain: null, userId: null };
/**
 * The cast is needed because these null fields don't fit `ApproverRequest`. The type ADD_GROUP
 * makes the document load the three lists of the group.
 */
const newGroup = {
  ...{ id: 7, type: RequestType.ADD_GROUP, name: null, justification: null },
  ...{ typeFriendlyName: null, submittingUser: nobody, targetUser: nobody },
} as unknown as ApproverRequest;
const form = { Form: { FormName: 'Needs', Answers: [{ Name: 'Remote', Answer: false as never }] } };

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main.test');
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
});

/**
 * Passes the route, roles and form, so only the group's owners, members and memberships are
 * requested. The empty route also explains why no "Workflow Users" heading is expected.
 */
const describe = () =>
  TestBed.inject(RequestDocument).getDetailDocumentDefinition(newGroup, undefined, [], [], form);
/**
 * `expectOne` throws unless exactly one request matches, so this relies on the document loading
 * its lists one at a time.
 */
const asked = () => eventually(() => TestBed.inject(HttpTestingController).expectOne(() => true));

it('prints false but not null, and the heading of a list that the user may not read', async () => {
  const described = describe();
  // Status 403 is the one failure that keeps the section: the heading stays, with a message
  // instead of a table.
  (await asked()).flush(null, { status: 403, statusText: 'Not yours' });
  (await asked()).flush({ members: [null, { displayName: null, email: null }] });
  (await asked()).flush({ membershipList: [{ name: null, memberCount: 0 }] });
  const { content } = await described;
  const headings = content.filter(({ style }) => style === 'header').map(({ text }) => text);
  expect(headings).toEqual(['Form Data', 'Group Owners', 'Group Members', 'Group Memberships']);
  expect(JSON.stringify(content)).toContain('"text":"false"');
  expect(JSON.stringify(content)).not.toMatch(/null|undefined/);
});

it('loads data that the page does not have, and fails if a section cannot be loaded', async () => {
  const document = TestBed.inject(RequestDocument);
  // The third argument, the route, is undefined here, so the document has to load it first.
  const described = document.getDetailDocumentDefinition(newGroup, undefined, undefined, [], form);
  const route = await asked();
  expect(route.request.url).toContain('/workflow/routes');
  route.flush(null, { status: 504, statusText: 'Late' });
  await expect(described).rejects.toThrow('load "Workflow Users"');
});

it.each([0, 1, 2])(
  'stops if the user signs out after %i lists of the group have loaded',
  async (answered) => {
    const described = describe();
    // An empty reply counts as an empty list, so the document moves on to the next one. With
    // `answered` = 2, the memberships are the load under way at sign-out.
    for (let list = 0; list < answered; list++) (await asked()).flush({});
    const underWay = await asked();
    TestBed.inject(EventService).loggedOut();
    underWay.error(new ProgressEvent('abort'));
    await expect(described).rejects.toBeDefined();
    // Fails if another list was requested after the sign-out.
    TestBed.inject(HttpTestingController).verify();
  },
);

it('wraps a long name inside its cell', async () => {
  // The name is 34 letters without a space, so it can't break between words. Row 1 is the member,
  // and its cell holds the picture and then the name.
  const table = await getMembersObject([{ displayName: 'Featherstonehaugh'.repeat(2) }], {});
  const name = (table.table!.body[1][0] as PdfBlock).columns![1];
  const linesOf = await layOut({
    pageSize: 'A3',
    pageOrientation: 'landscape',
    pageMargins: [40, 40, 40, 40],
    content: [table],
    images: { neutral: DOT },
  });
  expect(linesOf(name).length).toBeGreaterThan(2);
});
