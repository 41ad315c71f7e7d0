import { expect, it } from 'vitest';
import { CampaignPseudoType } from '../campaign';
import { moveToStep, stepBefore, stepsForType, type CampaignStep } from './wizard-steps';

const ofStore = stepsForType(CampaignPseudoType.LCM);
const ofImport = stepsForType(CampaignPseudoType.STATIC_IMPORT);

it.each<
  [string, readonly CampaignStep[], CampaignStep, CampaignStep, CampaignStep[], CampaignStep]
>([
  ['goes on when nothing is missing', ofStore, 'setup', 'result', [], 'result'],
  ['stays on a step that lacks something', ofStore, 'setup', 'store', ['setup'], 'setup'],
  ['stops at the first gap on the way', ofStore, 'setup', 'result', ['name', 'store'], 'store'],
  ['does not check where it goes', ofStore, 'setup', 'store', ['store'], 'store'],
  ['goes back whatever is missing', ofStore, 'name', 'setup', ['setup', 'store', 'name'], 'setup'],
  ['passes an import without store and user', ofImport, 'setup', 'name', ['store'], 'name'],
])('%s', (_, steps, from, to, gaps, expected) => {
  const lackOf = (step: CampaignStep) => (gaps.includes(step) ? `${step} is not done` : '');
  const lack = gaps.includes(expected) && expected !== to ? lackOf(expected) : '';
  expect(moveToStep(steps, from, to, lackOf)).toEqual({ step: expected, lack });
});

it('checks the present step when its own tab is tapped', () => {
  const asked: CampaignStep[] = [];
  const lackOf = (step: CampaignStep) => `${asked.push(step)}`;
  expect(moveToStep(ofStore, 'name', 'name', lackOf)).toEqual({ step: 'name', lack: '1' });
  expect(asked).toEqual(['name']);
});

it('steps back along the steps of the type', () => {
  expect(stepBefore(ofStore, 'name')).toBe('user');
  expect(stepBefore(ofImport, 'name')).toBe('setup');
  expect(stepBefore(ofImport, 'setup')).toBeUndefined();
});
