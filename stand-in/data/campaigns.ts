import type { DecisionConfig } from '../../src/app/core/vocabulary/assignment-decisions.ts';
import { nextId, state } from '../state.ts';
import { daysFromNow } from './dates.ts';
import { knownPerson } from './people.ts';

export const CampaignStatus = {
  SCHEDULED: 0,
  IN_PROCESS: 1,
  PAUSED: 2,
  CANCELLED: 3,
  CLOSED: 4,
  SNAPSHOT_FAILED: 5,
} as const;

/** What is reviewed, for whom and by whom. Replace it whole, as the application does. */
export interface CampaignTemplate {
  /** That of its campaign. */
  id: number;
  name: string;
  description: string;
  /** 1 for the company's own accounts and rights, 2 for those of a file. */
  campaignType: number;
  decisionsConfig: DecisionConfig[];
  [field: string]: unknown;
}

/** Change a campaign in place: whoever asks next sees it, its assignments included. */
export interface Campaign {
  id: number;
  campaignStatus: number;
  campaignTemplate: CampaignTemplate;
  owner: { name: string; domain: string; userId: string };
  startDate: string;
  endDate: string;
  snapshotDate: string;
  snapshotMessage: string | null;
  totalAssignments: number;
  assignmentsCompleted: number;
}

interface NewCampaign extends Partial<Omit<Campaign, 'campaignTemplate' | 'owner'>> {
  /** User id. */
  owner: string;
  campaignTemplate: Partial<CampaignTemplate> & { name: string };
}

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
