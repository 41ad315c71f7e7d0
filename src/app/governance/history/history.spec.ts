/*
 * Follows histories from the server's reply to the texts in the dialogs, the rows of the PDF and
 * the records of the workbook. `old` has the format of the main server and `recent` that of the
 * access-governance server. Both go through their dialog with an answered request, and straight
 * through the converters for the exports.
 */
import { beforeEach, expect, it } from 'vitest';
import type { ReviewedCampaign } from '../../core/api/approver/request-details';
import type { Attestation } from '../../core/api/governance/assignment';
import type { PdfBlock } from '../../core/export/pdf-document';
import { openView } from '../../shared/people/people.fixture';
import { AgDetailHistory } from './ag-detail-history.modal';
import { AttestationHistoryPage } from './attestation-history.page';
import { getHistoryObject } from './history-document';
import {
  attestationCampaigns,
  evidenceAddress,
  printedDecisions,
  taskCampaigns,
  taskRecords,
} from './past-decision';

const nothing = 'There is no history on this attestation.';
/**
 * Formatted with the locale of the machine, as in `dateText`, so the expected text matches
 * everywhere. Without a zone suffix, the date is read as local time and stays on March 1.
 */
const day = new Date('2023-03-01T12:00').toLocaleDateString();
const time = new Date('2023-03-01T12:00').toLocaleString();
const paul = { UserDomain: 'HARBOR', UserId: 'paul', DisplayName: 'Paul' };
/**
 * The audit covers reassignment, sensitivity and evidence. The review has an empty name and the
 * date 1970-01-01, which the dialog shows as "Unknown" and "None".
 */
const old: ReviewedCampaign[] = [
  {
    ProjectName: 'Spring',
    Decisions: [
      {
        Audit: {
          ...paul,
          DecisionTypeText: 'Reassign',
          ReassignToDisplayName: 'Olga',
          DecisionDate: '2023-03-01T12:00',
          Sensitive: true,
          Evidence: [{ Id: 7, FileName: 'letter.pdf' }],
        },
        Review: { ...paul, DisplayName: '', DecisionDate: '1970-01-01T00:00:00Z' },
      },
    ],
  },
];
/**
 * The first entry leaves out the reviewer's decision and the second has null for the auditor's, so
 * both forms of a missing side occur.
 */
const recent: Attestation[] = [
  {
    campaignName: 'Spring',
    auditDecision: {
      ...{ decisionMakerDomain: 'HARBOR', decisionMakerUserId: 'paul', decisionType: 4 },
      ...{ justification: 'Left', decisionDate: '2023-03-01T12:00' },
    },
  },
  {
    campaignName: 'Autumn',
    auditDecision: null,
    reviewerDecision: {
      ...{ decisionMakerDomain: 'HARBOR', decisionMakerUserId: 'olga', decisionType: 7 },
      ...{ isSensitive: true, reassignToUser: { name: 'Ben' } },
    },
  },
];

// `AgDetailHistory` takes the base URL when it is created, so the storage must be filled before
// `openView`. Vitest runs the returned function after each test.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main/vond');
  localStorage.setItem('agBaseUrl', 'https://governance');
  return () => localStorage.clear();
});

it('shows the decisions of auditors and reviewers from the main server', async () => {
  const { respond, settle, texts, fixture } = openView(AgDetailHistory, { assignmentTaskId: 651 });
  await settle();
  await respond('/cc/history?assignmentTaskId=651', old);
  expect(texts('h2, h3 span, dt, dd')).toEqual([
    ...['Campaign: Spring', 'Audit: Paul', 'Decision:', 'Reassign', 'Reassign to:', 'Olga'],
    ...['Decision date:', day, 'Is sensitive:', 'Yes', 'Evidences:', 'letter.pdf'],
    ...['Review: Unknown', 'Decision:', '', 'Decision date:', 'None'],
  ]);
  const page = fixture.nativeElement as HTMLElement;
  expect(page.querySelector('a')?.href).toBe(
    'https://main/vond.ca/AuditAssignment/GetEvidence?evidenceId=7',
  );
});

// `taskCampaigns` destructures each entry of `Decisions`, which throws on null, so empty entries
// have to be gone before it runs.
it('skips empty entries within a campaign', async () => {
  const { respond, settle, texts } = openView(AgDetailHistory, { assignmentTaskId: 651 });
  await settle();
  const Decisions = [null, { Audit: { ...paul, Evidence: [null] }, Review: null }];
  await respond('/cc/history?assignmentTaskId=651', [{ ProjectName: 'Spring', Decisions }]);
  expect(texts('h2, h3 span')).toEqual(['Campaign: Spring', 'Audit: Paul']);
});

// This format names people by domain and user ID. Its cards show "Is sensitive: No", a row that
// the main server's cards omit, and have no decision date.
it('shows the decisions from the access-governance server', async () => {
  const { respond, settle, texts } = openView(AttestationHistoryPage, { assignmentId: 861 });
  await settle();
  await respond('/attestation-history/861', recent);
  expect(texts('h2, h3 span, dt, dd')).toEqual([
    ...['Campaign: Spring', 'Audit: HARBOR/paul', 'Decision:', 'Approve'],
    ...['Is sensitive:', 'No', 'Justification:', 'Left'],
    ...['Campaign: Autumn', 'Review: HARBOR/olga', 'Decision:', 'Reassign'],
    ...['Reassign to:', 'Ben', 'Is sensitive:', 'Yes'],
  ]);
});

// Status 200 alone doesn't mean success: an object with a `responseCode` of -1 shows its own
// message, and one without a list shows the general text.
it.each([
  ['an empty history', [], 200, nothing, []],
  ["a response that isn't a list", {}, 200, 'Something went wrong. Please try again later.', []],
  ['a refusal with status 200', { responseCode: -1, message: 'Not today.' }, 200, 'Not today.', []],
  ['a refusal', { message: 'Not yours.' }, 403, 'Not yours.', []],
  ['a failure', { message: 'No such assignment.' }, 500, 'No such assignment.', []],
  ['a failure without a message', null, 500, 'Something went wrong. Please try again later.', []],
])('shows the right message for %s', async (_, reply, status, message, tabs) => {
  const { respond, settle, texts } = openView(AttestationHistoryPage, { assignmentId: 861 });
  await settle();
  await respond('/attestation-history/861', reply, status);
  expect(texts('.state p')).toEqual([message]);
  expect(texts('.tabs button')).toEqual(tabs);
});

it.each([
  ['https://main/vond', 'https://main/vond.ca/AuditAssignment/GetEvidence?evidenceId=a%26b'],
  ['https://main', undefined],
  ['https://main:8443', undefined],
  ['', undefined],
])('links to evidence only on the host of "%s"', (baseUrl, address) => {
  expect(evidenceAddress(baseUrl, 'a&b')).toBe(address);
});

it("exports a PDF row for each decision, and the server's records for a workbook", async () => {
  const rowsOf = async (campaigns: ReturnType<typeof attestationCampaigns>) => {
    const { table } = await getHistoryObject(printedDecisions(campaigns), {});
    // Skips the row of column titles. As no pictures are passed, the decider's cell is a plain
    // text block too.
    return table!.body.slice(1).map((row) => row.map((cell) => (cell as PdfBlock).text));
  };
  // One row for two decisions, because the review has no name.
  expect(await rowsOf(taskCampaigns(old, 'https://main'))).toEqual([
    ['Spring', 'Paul (Audit)', 'Reassign', time, 'true', ''],
  ]);
  expect(await rowsOf(attestationCampaigns(recent))).toEqual([
    ['Spring', 'HARBOR/paul', 'Approve', time, 'No', 'Left'],
    ['Autumn', 'HARBOR/olga', 'Reassign', '', 'Yes', ''],
  ]);
  // Unlike the PDF, the workbook keeps the review without a name.
  expect(taskRecords(old)).toMatchObject([
    { DisplayName: 'Paul (Audit)', Evidence: ['letter.pdf'], ProjectName: 'Spring' },
    { DisplayName: '', ProjectName: 'Spring' },
  ]);
});
