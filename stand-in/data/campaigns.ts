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
  /** User id. */
  owner: string;
  /** `serverNote` is a field that the application doesn't know. */
  campaignTemplate: Partial<CampaignTemplate> & { name: string; serverNote?: string };
}

/** Change a campaign in place: whoever asks next sees it, its assignments included. */
export const campaigns = state(() => new Map<number, Campaign>());

/** Unless it says otherwise: in process since three weeks, for a month, of the company's own accounts. */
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

/** These types of decisions, for one assignment or several, with nothing required. */
export function offered(...types: DecisionConfig['decisionType'][]): DecisionConfig[] {
  return types.map((decisionType) => ({
    decisionType,
    isAvailable: true,
    areCommentsRequired: false,
    isMultiSelect: true,
    isEvidenceRequired: false,
  }));
}
