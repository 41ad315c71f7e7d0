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

/**
 * Returns the wizard's steps for a campaign type. For imports, the steps for selecting access and
 * users are omitted, because the uploaded file already contains both.
 */
export function stepsForType(campaignType: number): readonly CampaignStep[] {
  return campaignType === CampaignPseudoType.LCM ? allSteps : withoutStore;
}

/**
 * Returns the step to display after the user has selected `to`. If a step on the way there isn't
 * complete, returns that step and an error message. Steps are validated only when moving forward,
 * or when the user selects the current step.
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

export function stepBefore(
  steps: readonly CampaignStep[],
  step: CampaignStep,
): CampaignStep | undefined {
  return steps[steps.indexOf(step) - 1];
}
