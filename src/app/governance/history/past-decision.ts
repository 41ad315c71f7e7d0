import type { Attestation, AttestationStep } from '../../core/api/governance/assignment';
import type { ReviewDecision, ReviewedCampaign } from '../../core/api/approver/request-details';
import { isNeverDate, toLocalText, toMediumMoment, toPrintedText } from '../../core/formats/dates';
import type { PersonId } from '../../core/people/user.service';
import { decisionLabel } from '../../core/constants/assignment-decisions';
import { accountOf } from '../../shared/people/person-name';
import type { Fact } from '../../shared/requests/sections/facts.component';

export type DecisionSide = 'Audit' | 'Review';

/**
 * A past decision by an auditor or a reviewer. The main server and the access-governance server
 * return histories in different formats, which are both converted to this type.
 */
export interface PastDecision {
  campaign: string;
  side: DecisionSide;
  decider: PersonId;
  name: string;
  /** Displayed name of the decision, such as "Approve". Empty if nobody has decided. */
  word: string;
  facts: Fact[];
  evidences: { name: string; address?: string }[];
  /** Texts for the exported PDF. If `name` is empty, the PDF omits the decision. */
  exportTexts: { name: string; date: string; isSensitive: string; justification: string };
}

export type DecisionPair = readonly [audit?: PastDecision, review?: PastDecision];

/** A campaign and its past decisions, in the server's order. */
export interface PastCampaign {
  name: string;
  pairs: DecisionPair[];
}

export interface PastDecisions {
  campaigns: PastCampaign[];
  /** Records for the workbook export, with the server's field names. */
  records: object[];
}

export function printedDecisions(campaigns: readonly PastCampaign[]) {
  const decisions = campaigns.flatMap(({ pairs }) => pairs.flat());
  return decisions
    .filter((each) => each !== undefined)
    .filter(({ exportTexts }) => exportTexts.name);
}

/** Converts the history of an assignment from the access-governance server. */
export function attestationCampaigns(history: readonly Attestation[]): PastCampaign[] {
  return history.map(({ campaignName, auditDecision, reviewerDecision }) => {
    const name = campaignName ?? '';
    const audit = auditDecision ? toPastDecision(auditDecision, 'Audit', name) : undefined;
    const review = reviewerDecision ? toPastDecision(reviewerDecision, 'Review', name) : undefined;
    return { name, pairs: [[audit, review]] };
  });
}

function toPastDecision(step: AttestationStep, side: DecisionSide, campaign: string): PastDecision {
  const decider = { domain: step.decisionMakerDomain, userId: step.decisionMakerUserId };
  const name = accountOf(decider) || 'Unknown';
  const isSensitive = step.isSensitive ? 'Yes' : 'No';
  const justification = step.justification ?? '';
  return {
    campaign,
    side,
    decider,
    name,
    word: decisionLabel(step.decisionType),
    facts: [
      ['Reassign to:', step.reassignToUser?.name],
      ['Is sensitive:', isSensitive],
      ['Justification:', justification],
    ],
    evidences: [],
    exportTexts: { name, date: toExportDate(step.decisionDate), isSensitive, justification },
  };
}

/**
 * Converts the history of an assignment from the main server. Only this server sends evidence
 * files.
 */
export function taskCampaigns(
  history: readonly ReviewedCampaign[],
  baseUrl: string,
): PastCampaign[] {
  return history.map(({ ProjectName, Decisions }) => {
    const name = ProjectName ?? '';
    const read = (entry: ReviewDecision | null | undefined, side: DecisionSide) =>
      entry ? taskToPastDecision(entry, side, name, baseUrl) : undefined;
    return {
      name,
      pairs: (Decisions ?? []).map(({ Audit, Review }) => [
        read(Audit, 'Audit'),
        read(Review, 'Review'),
      ]),
    };
  });
}

function taskToPastDecision(
  entry: ReviewDecision,
  side: DecisionSide,
  campaign: string,
  baseUrl: string,
): PastDecision {
  const word = entry.DecisionTypeText ?? '';
  const justification = entry.Justification ?? '';
  return {
    campaign,
    side,
    decider: { domain: entry.UserDomain, userId: entry.UserId },
    name: entry.DisplayName || 'Unknown',
    word,
    facts: [
      ['Reassign to:', word === 'Reassign' ? entry.ReassignToDisplayName : undefined],
      ['Decision date:', entry.DecisionDate && dateText(entry.DecisionDate)],
      ['Is sensitive:', entry.Sensitive ? 'Yes' : undefined],
      ['Justification:', justification],
    ],
    evidences: (entry.Evidence ?? []).map(({ Id, FileName }) => ({
      name: FileName,
      address: evidenceAddress(baseUrl, Id),
    })),
    exportTexts: {
      name: nameWithSide(entry, side),
      date: toExportDate(entry.DecisionDate),
      isSensitive: String(!!entry.Sensitive),
      justification,
    },
  };
}

const toExportDate = (date?: string | null) =>
  toPrintedText(toLocalText(date), toMediumMoment(date));

function dateText(date: string) {
  if (isNeverDate(date)) return 'None';
  const time = new Date(date);
  return Number.isNaN(time.getTime()) ? date : time.toLocaleDateString();
}

/**
 * Adds "(Audit)" or "(Review)" to the user's name, because the exports have no separate columns for
 * auditors and reviewers.
 */
function nameWithSide({ DisplayName }: ReviewDecision, side: DecisionSide) {
  if (!DisplayName) return '';
  return DisplayName.includes(`(${side})`) ? DisplayName : `${DisplayName} (${side})`;
}

/**
 * Returns the URL of an evidence file. It consists of the main server's base URL, ".ca" and a path,
 * such as "https://example.com/app.ca/…". If the base URL has no path, ".ca" would change the host
 * to "example.com.ca", so the function returns undefined.
 */
export function evidenceAddress(baseUrl: string, id: number | string) {
  const path = '.ca/AuditAssignment/GetEvidence?evidenceId=';
  try {
    const address = new URL(baseUrl + path + encodeURIComponent(id));
    return address.origin === new URL(baseUrl).origin ? address.href : undefined;
  } catch {
    return undefined;
  }
}

/**
 * Returns the records for the workbook, with the server's field names. Every record has all fields,
 * even empty ones, so that the campaign's name is always the last column.
 */
export function taskRecords(history: readonly ReviewedCampaign[]) {
  const records = history.flatMap(({ ProjectName, Decisions }) =>
    (Decisions ?? []).flatMap(({ Audit, Review }) => [
      ...exportRecordOf(Audit, 'Audit', ProjectName),
      ...exportRecordOf(Review, 'Review', ProjectName),
    ]),
  );
  const fields = new Set(records.flatMap(({ entry }) => Object.keys(entry)));
  const emptyRecord = Object.fromEntries([...fields].map((field) => [field, undefined]));
  return records.map(({ entry, ProjectName }) => ({ ...emptyRecord, ...entry, ProjectName }));
}

function exportRecordOf(
  decision: ReviewDecision | null | undefined,
  side: DecisionSide,
  ProjectName: string | undefined,
) {
  if (!decision) return [];
  const Evidence = (decision.Evidence ?? []).map(({ FileName }) => FileName);
  const entry = { ...decision, DisplayName: nameWithSide(decision, side), Evidence };
  return [{ entry, ProjectName }];
}
