import {
  AssignmentDecisionType,
  decisionNames,
  type DecisionConfig,
} from '../../core/constants/assignment-decisions';

/** Options of a decision type that the user can turn on or off. */
export const decisionFlags = [
  { flag: 'isAvailable', text: 'Available Action' },
  { flag: 'areCommentsRequired', text: 'Require Comment' },
  { flag: 'isMultiSelect', text: 'Multi Select' },
  { flag: 'isEvidenceRequired', text: 'Require Evidence' },
] as const;
export type DecisionFlag = (typeof decisionFlags)[number]['flag'];

/** A decision type with its selected options. */
export interface DecisionTypeEntry {
  id: AssignmentDecisionType;
  name: string;
  activated: readonly DecisionFlag[];
}

const reviewerDecisionTypes: readonly AssignmentDecisionType[] = [
  AssignmentDecisionType.REVIEWER_ACCEPT,
  AssignmentDecisionType.REVIEWER_REJECT,
  AssignmentDecisionType.REVIEWER_REASSIGN,
];
const allDecisionTypes = [
  AssignmentDecisionType.AUDITOR_APPROVE,
  AssignmentDecisionType.AUDITOR_REVOKE,
  AssignmentDecisionType.AUDITOR_ALLOW,
  AssignmentDecisionType.AUDITOR_REASSIGN,
  ...reviewerDecisionTypes,
  AssignmentDecisionType.OWNER_REJECT,
];

export const isReviewerDecision = ({ id }: DecisionTypeEntry) => reviewerDecisionTypes.includes(id);

function decisionTypeEntry(id: AssignmentDecisionType, activated: readonly DecisionFlag[]) {
  return { id, name: decisionNames(id)?.longName ?? `Decision ${id}`, activated };
}

export function defaultDecisionTypes(): DecisionTypeEntry[] {
  return allDecisionTypes.map((id) =>
    decisionTypeEntry(id, ['isAvailable', 'areCommentsRequired', 'isMultiSelect']),
  );
}

/**
 * Returns the decision types of an existing campaign. If the server lists a type twice, the first
 * entry is used.
 */
export function storedDecisionTypes(stored: readonly DecisionConfig[]): DecisionTypeEntry[] {
  const configs = new Map([...stored].reverse().map((config) => [config.decisionType, config]));
  return [...new Set(stored.map(({ decisionType }) => decisionType))].map((id) => {
    const on = decisionFlags.filter(({ flag }) => configs.get(id)?.[flag]);
    return decisionTypeEntry(
      id,
      on.map(({ flag }) => flag),
    );
  });
}

/**
 * Converts the decision types to the server's format. `stored` contains the entries that the server
 * returned. Fields that the wizard doesn't know are copied from there.
 */
export function toDecisionsConfig(
  entries: readonly DecisionTypeEntry[],
  useReviewers: boolean,
  stored: readonly DecisionConfig[] = [],
): DecisionConfig[] {
  return entries
    .filter((entry) => useReviewers || !isReviewerDecision(entry))
    .map(({ id, activated }) => ({
      ...stored.find(({ decisionType }) => decisionType === id),
      decisionType: id,
      isAvailable: activated.includes('isAvailable'),
      areCommentsRequired: activated.includes('areCommentsRequired'),
      isMultiSelect: activated.includes('isMultiSelect'),
      isEvidenceRequired: activated.includes('isEvidenceRequired'),
    }));
}

export function withFlag<Entry extends DecisionTypeEntry>(
  entry: Entry,
  flag: DecisionFlag,
  isOn: boolean,
): Entry {
  if (entry.activated.includes(flag) === isOn) return entry;
  const others = entry.activated.filter((each) => each !== flag);
  return { ...entry, activated: isOn ? [...others, flag] : others };
}

/**
 * Adds the decision types of reviewers if they are missing. The new entries don't require a
 * comment.
 */
export function withReviewers(entries: readonly DecisionTypeEntry[]): DecisionTypeEntry[] {
  const missing = reviewerDecisionTypes.filter((type) => !entries.some(({ id }) => id === type));
  return [
    ...entries,
    ...missing.map((id) => decisionTypeEntry(id, ['isAvailable', 'isMultiSelect'])),
  ];
}
