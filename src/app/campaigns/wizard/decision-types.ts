import {
  AssignmentDecisionType,
  decisionNames,
  type DecisionConfig,
} from '../../core/constants/assignment-decisions';

/** What can be switched for each type of decision. */
export const decisionFlags = [
  { flag: 'isAvailable', text: 'Available Action' },
  { flag: 'areCommentsRequired', text: 'Require Comment' },
  { flag: 'isMultiSelect', text: 'Multi Select' },
  { flag: 'isEvidenceRequired', text: 'Require Evidence' },
] as const;
export type DecisionFlag = (typeof decisionFlags)[number]['flag'];

/** A type of decision while its flags are being chosen. */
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

/** Those of a stored campaign. A type that is stored twice counts once. */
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

/** What the server is sent. `stored` is what it had, which may hold more than the flags. */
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

/** A campaign that had no reviewers gets their types at the end. They ask for no comment. */
export function withReviewers(entries: readonly DecisionTypeEntry[]): DecisionTypeEntry[] {
  const missing = reviewerDecisionTypes.filter((type) => !entries.some(({ id }) => id === type));
  return [
    ...entries,
    ...missing.map((id) => decisionTypeEntry(id, ['isAvailable', 'isMultiSelect'])),
  ];
}
