import {
  requestRecordKey,
  type ApproverRequest,
  type FulfilmentRequest,
} from '../../../core/api/approver/request-record';
import { assignmentRecordKey, type Assignment } from '../../../core/api/governance/assignment';
import type { RecordKey } from '../../../core/events/record-changes';
import { isolateDirection, nameAndAccount } from '../../people/person-name';
import { holderOf, type MappedProperties } from '../rows/assignment-people';
import { holderOfItem, targetName } from '../rows/request-kinds';

/** What a decision is about, in the words of its row. */
export interface DecisionSubject {
  title: string;
  /** For whom; of many, the first few. */
  lines: readonly string[];
  /**
   * What was chosen or typed elsewhere and is sent too, if anything. It may have been given up, or meant for another one,
   * so it stands where the decision is taken. Its parts may still be on their way.
   */
  extraDetails?: () => string | undefined;
  /** By what lists and other tabs know them. */
  rows: readonly RecordKey[];
}

/** So many are named before "and 37 more". */
const MAX_NAMES = 3;

export function requestSubject(request: ApproverRequest): DecisionSubject {
  const title = [request.typeFriendlyName, request.name].filter(Boolean).join(': ');
  return createSubject(requestRecordKey(request), title, targetName(request));
}

/** Of a work item, or an assignment of the main server. */
export function itemSubject(item: FulfilmentRequest): DecisionSubject {
  const { name = '', targetGroup } = item;
  const whom = targetGroup?.groupName
    ? `${isolateDirection(targetGroup.groupName)} (Group)`
    : holderOfItem(item);
  return createSubject(requestRecordKey(item), name, whom);
}

/** Of an assignment of the access-governance server, with what alone tells it from others that read alike. */
export function assignmentSubject(
  assignment: Assignment,
  differences: MappedProperties = [],
): DecisionSubject {
  const holder = holderOf(assignment);
  const whom = holder && nameAndAccount(holder);
  const subject = createSubject(assignmentRecordKey(assignment), assignmentTitle(assignment), whom);
  const lines = differences.map((each) => `${each.attributeName}: ${each.attributeValue}`);
  return { ...subject, lines: [...subject.lines, ...lines] };
}

export function subjectOfMany(subjects: readonly DecisionSubject[]): DecisionSubject {
  return {
    title: `${subjects.length} Selected`,
    lines: subjectNames(subjects),
    rows: subjects.flatMap(({ rows }) => rows),
  };
}

/** In one line. */
export function nameOfSubject({ title, lines }: DecisionSubject) {
  return [title, ...lines].join(', ');
}

/** The first few of them, each in a line. */
export function subjectNames(subjects: readonly DecisionSubject[]) {
  const lines = subjects.slice(0, MAX_NAMES).map(nameOfSubject);
  const more = subjects.length - MAX_NAMES;
  return more > 0 ? [...lines, `and ${more} more`] : lines;
}

/** An assignment in one line: the kind of review, and what is reviewed. */
export function assignmentTitle({ isAuditorDecision, entitlement }: Assignment) {
  const label = isAuditorDecision ? 'Access Audit' : 'Access Review';
  return entitlement.name ? `${label} - ${entitlement.name}` : label;
}

function createSubject(row: RecordKey, title: string, whom: string | undefined): DecisionSubject {
  return { title, lines: whom ? [`For: ${whom}`] : [], rows: [row] };
}
