/*
 * Checks the PDF definition of a single item and the colors of risk scores. The definition is
 * searched as JSON text, so the tests depend on the wording and the styles but hardly on the
 * nesting. The helper answers the photo requests that the service makes on the way, without which
 * the definition would never be finished.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it } from 'vitest';
import type { FulfilmentRequest } from '../../../core/api/approver/request-record';
import type { PdfBlock } from '../../../core/export/pdf-document';
import { eventually } from '../../../core/testing/eventually.fixture';
import { ItemExportService, riskColor } from './item-export.service';

const user = { domain: 'HARBOR', userId: 'hugo.ivy', displayName: 'Hugo Ivy' };
/**
 * The null justification and the empty description are there to prove that absent values leave no
 * trace in the document. There is no assignment data, so this is a plain work item.
 */
const item = {
  ...{ requestId: 7, name: 'Grant- Pier Radio', justification: null, description: '' },
  ...{ submittingUser: { ...user, userId: 'anna.reed' }, targetUser: user },
} as unknown as FulfilmentRequest;
const agData = {
  ...{ assignmentTaskId: 1, isAuditorAssignment: false, projectName: 'Spring' },
  projectDescription: 'All <i>crew</i>',
};

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main.test');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
});

/**
 * Builds the definition for an item and adds its content as text. The form has no content, which
 * must not produce a section.
 */
async function describe(request: FulfilmentRequest, riskScore?: number) {
  // The promise isn't awaited yet. It stays pending until the photo requests below are answered,
  // so waiting here would block the test.
  const described = TestBed.inject(ItemExportService).getDocumentDefinition(
    { request, typeImage: 'approve-request.svg', formData: { Form: null } },
    riskScore,
  );
  // No user has a picture.
  await eventually(() => {
    // The requests may not have been sent at the first attempt. The expectation then throws, and
    // the block is tried again until at least one is found.
    const photos = TestBed.inject(HttpTestingController).match((each) => /photo/.test(each.url));
    expect(photos.length).toBeGreaterThan(0);
    for (const each of photos) each.flush(null, { status: 404, statusText: 'None' });
  });
  const document = await described;
  return { ...document, text: JSON.stringify(document.content) };
}

/**
 * Section titles are the top-level blocks with the header style, so this lists the sections that
 * were printed, in order.
 */
const headings = (content: PdfBlock[]) =>
  content.filter(({ style }) => style === 'header').map(({ text }) => text);

it('prints the available data, with a neutral picture for users without one', async () => {
  const { content, text } = await describe(item, 82);
  // No workflow, role or project data was passed, so no section may leave a heading behind.
  expect(headings(content)).toEqual([]);
  // One neutral picture is for the submitting user and one for the target user.
  expect(text.match(/"image":"neutral"/g)).toHaveLength(2);
  expect(text).toContain('Account: HARBOR/hugo.ivy');
  // The score 82 is above 75, which gives the red of a high risk.
  expect(text).toContain('"text":"Risk: 82","bold":true,"color":"#f04141"');
  expect(text).not.toMatch(/null|undefined|Campaign|Description/);
});

it('omits the risk score if it is unknown', async () => {
  expect((await describe(item)).text).not.toContain('Risk');
});

it('prints the campaign of an assignment, and omits a missing target user', async () => {
  const description = 'Opens <b>the lock</b>';
  // Both descriptions contain tags, one on the request and one on the project. The expectations
  // below require their plain text.
  const { content, text } = await describe({ ...item, agData, description, targetUser: undefined });
  expect(headings(content)).toEqual(['Project']);
  expect(text).toContain('Campaign Name: Spring');
  expect(text).toContain('Description: Opens the lock');
  expect(text).toContain('All crew');
  expect(text).not.toContain('Target User');
});

// The scores lie on both sides of the two limits: 32 is the last whole number in green, 33 and 75
// are the ends of yellow, and 76 is the first in red.
it.each([
  [32, '#2A8332'],
  [33, '#ffce00'],
  [75, '#ffce00'],
  [76, '#f04141'],
  [undefined, '#f04141'],
])('prints the risk score %s in the color %s', (score, color) =>
  expect(riskColor(score)).toBe(color),
);
