import { toIsoString } from '../../core/formats/dates';
import {
  AnalystType,
  CampaignPseudoType,
  CampaignType,
  type Campaign,
  type CampaignTemplate,
  type NewCampaign,
} from '../campaign';
import type { ImportHandOver } from '../import-hand-over';
import {
  decisionsConfigOf,
  defaultDecisionTypes,
  storedDecisionTypes,
  type DecisionTypeEntry,
} from './decision-types';
import type { Party } from './party';
import { buildStoreDtoData } from './things-to-audit';

export type Role = 'auditor' | 'reviewer';

/** The campaign that is being made or edited. */
export interface CampaignDraft {
  campaign: NewCampaign;
  campaignTemplate: CampaignTemplate;
  decisionTypes: DecisionTypeEntry[];
  selectedFileName: string;
  assignmentImportName: string;
  /** Those chosen here. */
  parties: Partial<Record<Role, Party>>;
  /** Files that the server has taken. */
  evidences: readonly { id: number | string; file: File }[];
  /** As the server had it. Only on an edit. */
  stored?: CampaignTemplate;
}

export function newDraft(handOver?: ImportHandOver): CampaignDraft {
  // The calendar gives full minutes. A start chosen in this one must not come before the snapshot.
  const now = toIsoString(new Date(new Date().setSeconds(0, 0)));
  const analyst = handOver ? AnalystType.USER_CERTIFIED : AnalystType.LCM_INHERITED;
  return {
    campaign: {
      assignmentImportId: handOver?.assignmentImportId ?? 0,
      campaignTemplateId: 0,
      startDate: now,
      endDate: now,
      snapshotDate: now,
      file: handOver?.fileContent,
      evidencesIds: [],
    },
    campaignTemplate: {
      allowEmptyValuesInRequiredAGProperties: false,
      auditItems: [],
      auditorAnalystType: analyst,
      autoRevokeUndecided: false,
      campaignType: handOver ? CampaignPseudoType.CUSTOM_IMPORT : CampaignPseudoType.LCM,
      decisionsConfig: [],
      description: '',
      evidenceAllowed: true,
      multiSelectAllowed: true,
      name: '',
      performDeltaAudits: false,
      remediationBehaviour: 0,
      repeatCycle: 0,
      reviewerAnalystType: analyst,
      showPrivilegesAssigned: false,
      useReviewers: true,
      auditItemFilters: [],
    },
    decisionTypes: defaultDecisionTypes(),
    selectedFileName: handOver?.fileName ?? '',
    assignmentImportName: '',
    parties: {},
    evidences: [],
  };
}

export function storedDraft(
  campaign: Pick<Campaign, 'campaignTemplate' | 'startDate' | 'endDate' | 'snapshotDate'>,
): CampaignDraft {
  const { startDate, endDate, snapshotDate } = campaign;
  const stored = campaign.campaignTemplate;
  const isImport = stored.campaignType === CampaignType.IMPORT;
  return {
    campaign: {
      campaignTemplateId: 0,
      startDate: Date.parse(snapshotDate ?? '') > Date.parse(startDate) ? snapshotDate! : startDate,
      endDate,
      snapshotDate: snapshotDate ?? '',
      evidencesIds: [],
    },
    campaignTemplate: {
      ...stored,
      campaignType: isImport ? CampaignPseudoType.CUSTOM_IMPORT : stored.campaignType,
    },
    decisionTypes: storedDecisionTypes(stored.decisionsConfig ?? []),
    selectedFileName: '',
    assignmentImportName: '',
    parties: {},
    evidences: [],
    stored,
  };
}

export const isImport = ({ campaignType }: CampaignTemplate) =>
  campaignType !== CampaignPseudoType.LCM;

/** What the server is sent. On an edit, all that nobody touched is as it came. */
export function sentTemplate(draft: CampaignDraft): CampaignTemplate {
  const { campaignTemplate: template, decisionTypes, stored } = draft;
  // An import shows neither, so what was chosen while the type was another is no part of it.
  const { auditItems, auditItemFilters } = isImport(template)
    ? (stored ?? { auditItems: [], auditItemFilters: [] })
    : {
        auditItems:
          template.auditItems && buildStoreDtoData(template.auditItems, stored?.auditItems ?? []),
        auditItemFilters: template.auditItemFilters,
      };
  const decisionsConfig = decisionsConfigOf(
    decisionTypes,
    template.useReviewers,
    stored?.decisionsConfig ?? [],
  );
  return {
    ...template,
    auditItems,
    campaignType: Math.trunc(template.campaignType),
    decisionsConfig:
      decisionsConfig.length || !stored ? decisionsConfig : stored.decisionsConfig && [],
    auditItemFilters,
  };
}

/** The template as the server has it now, with what was changed here. A colleague may have changed other things. */
export function withChanges(now: CampaignTemplate, draft: CampaignDraft): CampaignTemplate {
  const before = { ...draft.stored } as Record<string, unknown>;
  const changed = Object.entries(sentTemplate(draft)).filter(
    ([field, value]) => JSON.stringify(value) !== JSON.stringify(before[field]),
  );
  return { ...now, ...Object.fromEntries(changed) };
}

export function sentCampaign(draft: CampaignDraft, campaignTemplateId: number): NewCampaign {
  const evidencesIds = draft.evidences.map(({ id }) => id);
  const sent = { ...draft.campaign, campaignTemplateId, evidencesIds };
  return isImport(draft.campaignTemplate)
    ? sent
    : { ...sent, assignmentImportId: undefined, file: undefined };
}
