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

/** Describes the record that a decision is about, with the same texts as its row in the list. */
export interface DecisionSubject {
  title: string;
  /** User or group that the request is for. For several requests, the names of the first few. */
  lines: readonly string[];
  /**
   * Returns further input that is sent with the decision, such as dates that were selected on the
   * page. The dialog displays this input, because it may be outdated or meant for another request.
   * Returns undefined if there is none, or while data is loading.
   */
  extraDetails?: () => string | undefined;
  /** Keys by which lists and other tabs identify the records. */
  rows: readonly RecordKey[];
}

/** Maximum number of names before a text such as "and 37 more". */
const MAX_NAMES = 3;

export function requestSubject(request: ApproverRequest): DecisionSubject {
  const title = [request.typeFriendlyName, request.name].filter(Boolean).join(': ');
  return createSubject(requestRecordKey(request), title, targetName(request));
}

/** Returns the subject for a work item, or for an assignment of the main server. */
export function itemSubject(item: FulfilmentRequest): DecisionSubject {
  const { name = '', targetGroup } = item;
  const whom = targetGroup?.groupName
    ? `${isolateDirection(targetGroup.groupName)} (Group)`
    : holderOfItem(item);
  return createSubject(requestRecordKey(item), name, whom);
}

/**
 * Returns the subject for an assignment of the access-governance server. `differences` are the
 * properties that distinguish the assignment from similar ones.
 */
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

export function nameOfSubject({ title, lines }: DecisionSubject) {
  return [title, ...lines].join(', ');
}

/** Returns the names of the first few subjects, one per line. */
export function subjectNames(subjects: readonly DecisionSubject[]) {
  const lines = subjects.slice(0, MAX_NAMES).map(nameOfSubject);
  const more = subjects.length - MAX_NAMES;
  return more > 0 ? [...lines, `and ${more} more`] : lines;
}

/** Returns the kind of review and the reviewed entitlement in one line. */
export function assignmentTitle({ isAuditorDecision, entitlement }: Assignment) {
  const label = isAuditorDecision ? 'Access Audit' : 'Access Review';
  return entitlement.name ? `${label} - ${entitlement.name}` : label;
}

function createSubject(row: RecordKey, title: string, whom: string | undefined): DecisionSubject {
  return { title, lines: whom ? [`For: ${whom}`] : [], rows: [row] };
}
