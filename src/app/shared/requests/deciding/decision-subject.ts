import {
  requestRecordKey,
  type ApproverRequest,
  type FulfilmentRequest,
} from '../../../core/api/approver/request-record';
import { assignmentRecordKey, type Assignment } from '../../../core/api/governance/assignment';
import type { RecordKey } from '../../../core/events/record-changes';
import { isolateDirection, nameAndAccount, nameOf } from '../../people/person-name';
import { holderOf, requesterOf, type MappedProperties } from '../rows/assignment-people';
import { holderOfItem, targetName } from '../rows/request-kinds';

/**
 * Describes the record that a decision is about, with the same texts as in lists. For a decision on
 * several records, describes all of them.
 */
export interface DecisionSubject {
  title: string;
  /** User or group that the record is for. For several records, the names of the first few. */
  lines: readonly string[];
  /**
   * Returns a text about further input that is sent with the decision, such as dates that the user
   * selected on the page. The dialog shows this text, because the user may have forgotten the input
   * or meant it for another record. Returns undefined if there is no such input, or while it is
   * loading.
   */
  extraDetails?: () => string | undefined;
  /**
   * Keys of the records that the decision is about. Lists use them to find the rows that have
   * changed, also in other browser tabs.
   */
  rows: readonly RecordKey[];
}

/** Maximum number of records to name. A text such as "and 37 more" stands for the others. */
const MAX_NAMES = 3;

export function requestSubject(request: ApproverRequest): DecisionSubject {
  const title = [request.typeFriendlyName, request.name].filter(Boolean).join(': ');
  return createSubject(requestRecordKey(request), title, targetName(request));
}

/** Describes a work item, or an assignment of the main server. */
export function itemSubject(item: FulfilmentRequest): DecisionSubject {
  const { name = '', targetGroup } = item;
  const target = targetGroup?.groupName
    ? `${isolateDirection(targetGroup.groupName)} (Group)`
    : holderOfItem(item);
  return createSubject(requestRecordKey(item), name, target);
}

/**
 * Describes an assignment of the access-governance server, which is separate from the main server.
 * `differences` are the properties that distinguish the assignment from similar ones.
 */
export function assignmentSubject(
  assignment: Assignment,
  differences: MappedProperties = [],
): DecisionSubject {
  const holder = holderOf(assignment);
  const target = holder && nameAndAccount(holder);
  const subject = createSubject(
    assignmentRecordKey(assignment),
    assignmentTitle(assignment),
    target,
  );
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

/** Returns the names of the first few records, and the number of the others. */
export function subjectNames(subjects: readonly DecisionSubject[]) {
  const lines = subjects.slice(0, MAX_NAMES).map(nameOfSubject);
  const more = subjects.length - MAX_NAMES;
  return more > 0 ? [...lines, `and ${more} more`] : lines;
}

/**
 * Returns the type of the review and the name of the reviewed access, such as "Access Review -
 * Payroll".
 */
export function assignmentTitle({ isAuditorDecision, entitlement }: Assignment) {
  const label = isAuditorDecision ? 'Access Audit' : 'Access Review';
  return entitlement.name ? `${label} - ${entitlement.name}` : label;
}

/** Returns the texts that an assignment's row displays. `properties` are its mapped properties. */
export function assignmentText(assignment: Assignment, properties?: MappedProperties | null) {
  const [requester, holder] = [requesterOf(assignment), holderOf(assignment)];
  return [
    assignmentTitle(assignment),
    assignment.campaign.campaignTemplate.name,
    ...(properties ?? []).map(({ attributeValue }) => attributeValue),
    requester && nameOf(requester),
    holder && nameAndAccount(holder),
  ].join(' ');
}

function createSubject(row: RecordKey, title: string, target: string | undefined): DecisionSubject {
  return { title, lines: target ? [`For: ${target}`] : [], rows: [row] };
}
