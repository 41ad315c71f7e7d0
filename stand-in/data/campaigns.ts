import {
  CampaignStatus,
  type Campaign,
  type CampaignTemplate,
} from '../../src/app/campaigns/campaign.ts';
import type { DecisionConfig } from '../../src/app/core/constants/assignment-decisions.ts';
import { nextId, state } from '../state.ts';
import { daysFromNow } from './dates.ts';
import { knownPerson } from './people.ts';

interface NewCampaign extends Partial<Omit<Campaign, 'campaignTemplate' | 'owner'>> {
  /** User ID of the campaign owner. */
  owner: string;
  /** `serverNote` is an example of a field that only the server knows. */
  campaignTemplate: Partial<CampaignTemplate> & { name: string; serverNote?: string };
}

/**
 * All campaigns by ID. To change a campaign, modify its object. Its assignments then show the new
 * values.
 */
export const campaigns = state(() => new Map<number, Campaign>());

/**
 * Adds a campaign. By default, it started three weeks ago, lasts 30 days, and contains no imported
 * accounts.
 */
export function addCampaign({ owner, campaignTemplate, ...fields }: NewCampaign) {
  const id = fields.id ?? nextId();
  if (campaigns().has(id)) throw new Error(`Two campaigns have the id ${id}.`);
  const { displayName, domain, userId } = knownPerson(owner);
  const campaign: Campaign = {
    campaignStatus: CampaignStatus.IN_PROCESS,
    startDate: daysFromNow(-21),
    endDate: daysFromNow(9),
    snapshotDate: daysFromNow(-22),
    snapshotMessage: null,
    totalAssignments: 0,
    assignmentsCompleted: 0,
    ...fields,
    id,
    owner: { name: displayName, domain, userId },
    campaignTemplate: {
      id,
      description: '',
      campaignType: 1,
      auditItems: [],
      auditItemFilters: [],
      auditorAnalystType: 1,
      reviewerAnalystType: 1,
      useReviewers: true,
      evidenceAllowed: true,
      multiSelectAllowed: true,
      autoRevokeUndecided: false,
      showPrivilegesAssigned: false,
      allowEmptyValuesInRequiredAGProperties: false,
      performDeltaAudits: false,
      remediationBehaviour: 0,
      repeatCycle: 0,
      decisionsConfig: offered(1, 2, 3, 4, 5, 6, 7, 8),
      ...campaignTemplate,
    },
  };
  campaigns().set(id, campaign);
  return campaign;
}

/**
 * Returns the configuration of a campaign that allows these decision types, also for several
 * assignments at once, and requires no comments or files.
 */
export function offered(...types: DecisionConfig['decisionType'][]): DecisionConfig[] {
  return types.map((decisionType) => ({
    decisionType,
    isAvailable: true,
    areCommentsRequired: false,
    isMultiSelect: true,
    isEvidenceRequired: false,
  }));
}
