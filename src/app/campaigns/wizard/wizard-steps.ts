import { CampaignPseudoType } from '../campaign';

export const stepLabels = {
  setup: 'Set up',
  store: 'Store',
  user: 'User',
  name: 'Name/Date',
  result: 'Result',
} as const;
export type CampaignStep = keyof typeof stepLabels;

const allSteps = Object.keys(stepLabels) as CampaignStep[];
const withoutStore = allSteps.filter((step) => step !== 'store' && step !== 'user');

/** An import says by itself what is audited and for whom. */
export function stepsForType(campaignType: number): readonly CampaignStep[] {
  return campaignType === CampaignPseudoType.LCM ? allSteps : withoutStore;
}

/**
 * Where a move leads, and why not further. Going on ends at the first step that lacks something; going back is
 * always open. A move to the present step only checks it.
 */
export function moveToStep(
  steps: readonly CampaignStep[],
  from: CampaignStep,
  to: CampaignStep,
  stepError: (step: CampaignStep) => string,
): { step: CampaignStep; error: string } {
  const [start, end] = [steps.indexOf(from), steps.indexOf(to)];
  const stepsToCheck = from === to ? [from] : steps.slice(start, end);
  for (const step of stepsToCheck) {
    const error = stepError(step);
    if (error) return { step, error };
  }
  return { step: to, error: '' };
}

/** The step before this one. Undefined for the first. */
export function stepBefore(
  steps: readonly CampaignStep[],
  step: CampaignStep,
): CampaignStep | undefined {
  return steps[steps.indexOf(step) - 1];
}
