/*
 * Checks which step the wizard shows after a step is selected, and which step precedes another,
 * for the five steps of a store campaign and the three of an import.
 */
import { expect, it } from 'vitest';
import { CampaignPseudoType } from '../campaign';
import { moveToStep, stepBefore, stepsForType, type CampaignStep } from './wizard-steps';

const ofStore = stepsForType(CampaignPseudoType.LCM);
const ofImport = stepsForType(CampaignPseudoType.STATIC_IMPORT);

// After the title, the columns are the steps, the current step, the selected step, the incomplete
// steps and the expected step.
it.each<
  [string, readonly CampaignStep[], CampaignStep, CampaignStep, CampaignStep[], CampaignStep]
>([
  ['moves forward if all steps are complete', ofStore, 'setup', 'result', [], 'result'],
  ['stays on an incomplete step', ofStore, 'setup', 'store', ['setup'], 'setup'],
  ['stops at the first incomplete step', ofStore, 'setup', 'result', ['name', 'store'], 'store'],
  ["doesn't validate the target step", ofStore, 'setup', 'store', ['store'], 'store'],
  [
    'moves back even if steps are incomplete',
    ofStore,
    'name',
    'setup',
    ['setup', 'store', 'name'],
    'setup',
  ],
  ['skips the store and user steps for an import', ofImport, 'setup', 'name', ['store'], 'name'],
])('%s', (_, steps, from, to, gaps, expected) => {
  const stepError = (step: CampaignStep) => (gaps.includes(step) ? `${step} is not done` : '');
  // An error is expected only if the move stops short of its target. Moving from `setup` to an
  // incomplete `store` gives none, because the target isn't checked.
  const error = gaps.includes(expected) && expected !== to ? stepError(expected) : '';
  expect(moveToStep(steps, from, to, stepError)).toEqual({ step: expected, error });
});

it('validates the current step if its own tab is tapped', () => {
  const asked: CampaignStep[] = [];
  // `push` returns the new length, so the first call yields '1', which counts as an error because
  // it isn't empty.
  const stepError = (step: CampaignStep) => `${asked.push(step)}`;
  expect(moveToStep(ofStore, 'name', 'name', stepError)).toEqual({ step: 'name', error: '1' });
  expect(asked).toEqual(['name']);
});

it('returns the previous step of the campaign type', () => {
  expect(stepBefore(ofStore, 'name')).toBe('user');
  expect(stepBefore(ofImport, 'name')).toBe('setup');
  expect(stepBefore(ofImport, 'setup')).toBeUndefined();
});
