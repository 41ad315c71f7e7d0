/*
 * Checks how the reviewers' decision types are added or left out, how single options are switched,
 * and that the entries of an existing campaign survive conversion to the wizard's form and back.
 * The expected numbers are decision type IDs in list order.
 */
import { expect, it } from 'vitest';
import type { DecisionConfig } from '../../core/constants/assignment-decisions';
import {
  toDecisionsConfig,
  defaultDecisionTypes,
  isReviewerDecision,
  storedDecisionTypes,
  withFlag,
  withReviewers,
} from './decision-types';

const off = { areCommentsRequired: false, isMultiSelect: false, isEvidenceRequired: false };

it("adds the reviewers' decision types once, without requiring comments", () => {
  const without = defaultDecisionTypes().filter((entry) => !isReviewerDecision(entry));
  const again = withReviewers(without);
  // The defaults have 4, 5 and 7 before 8. Once filtered out, they are appended, so they now
  // follow it.
  expect(again.map(({ id }) => id)).toEqual([1, 2, 3, 6, 8, 4, 5, 7]);
  expect(again.slice(5).map(({ activated }) => activated)).toEqual(
    Array(3).fill(['isAvailable', 'isMultiSelect']),
  );
  expect(withReviewers(again)).toHaveLength(8);
});

it('appends a selected option, and never adds it twice', () => {
  const [approve] = defaultDecisionTypes();
  const without = withFlag(approve, 'isAvailable', false);
  expect(without.activated).toEqual(['areCommentsRequired', 'isMultiSelect']);
  expect(withFlag(without, 'isAvailable', true).activated.at(-1)).toBe('isAvailable');
  // `toBe` requires the same object: an option that already has the requested state must not
  // produce a copy.
  expect(withFlag(approve, 'isAvailable', true)).toBe(approve);
});

it("omits the reviewers' decision types if the campaign has no reviewers", () => {
  const sent = toDecisionsConfig(defaultDecisionTypes(), false);
  expect(sent.map(({ decisionType }) => decisionType)).toEqual([1, 2, 3, 6, 8]);
});

it('returns stored decision types unchanged, including unknown fields', () => {
  const stored = [
    { decisionType: 2, isAvailable: true, ...off, serverId: 7 },
    { decisionType: 1, isAvailable: true, ...off, isEvidenceRequired: true },
  ] as DecisionConfig[];
  // `serverId` survives only because `stored` is also passed as the third argument. The entries
  // themselves don't carry it.
  expect(toDecisionsConfig(storedDecisionTypes(stored), true, stored)).toEqual(stored);
  // The repeated type 2 is unavailable, but its first entry wins.
  expect(storedDecisionTypes([...stored, { ...stored[0], isAvailable: false }])).toEqual(
    storedDecisionTypes(stored),
  );
});
