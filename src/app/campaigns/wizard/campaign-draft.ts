import { toIsoString } from '../../core/formats/dates';
import {
  AnalystType,
  CampaignPseudoType,
  CampaignType,
  type Campaign,
  type CampaignTemplate,
  type NewCampaign,
} from '../campaign';
import type { CampaignImportData } from '../campaign-import-transfer';
import {
  toDecisionsConfig,
  defaultDecisionTypes,
  storedDecisionTypes,
  withFlag,
  type DecisionTypeEntry,
} from './decision-types';
import type { Party } from './party';
import { buildStoreDtoData, keyOfItem } from './things-to-audit';

/** The server calls auditors and reviewers "analysts". */
export type AnalystRole = 'auditor' | 'reviewer';

/** A campaign that the user is creating or editing in the wizard. */
export interface CampaignDraft {
  campaign: NewCampaign;
  campaignTemplate: CampaignTemplate;
  decisionTypes: DecisionTypeEntry[];
  selectedFileName: string;
  assignmentImportName: string;
  /**
   * The import mapping that the user last selected for each campaign type. It's restored when the
   * user switches back to that type.
   */
  mappings?: Partial<Record<number, { id?: number; name: string }>>;
  /** The auditor and the reviewer, if the user has selected them in the wizard. */
  parties: Partial<Record<AnalystRole, Party>>;
  evidences: readonly { id: number | string; name: string }[];
  /** Settings of the existing campaign, as loaded from the server. Undefined for a new campaign. */
  stored?: CampaignTemplate;
}

export function createDraft(importData?: CampaignImportData): CampaignDraft {
  // Remove the seconds, because the date picker returns dates without them. If the user selects the
  // current minute as the start date, it would otherwise be earlier than the snapshot date.
  const now = toIsoString(new Date(new Date().setSeconds(0, 0)));
  return {
    campaign: {
      assignmentImportId: importData?.assignmentImportId ?? 0,
      campaignTemplateId: 0,
      startDate: now,
      endDate: now,
      snapshotDate: now,
      file: importData?.fileContent,
      evidencesIds: [],
    },
    campaignTemplate: {
      allowEmptyValuesInRequiredAGProperties: false,
      auditItems: [],
      auditorAnalystType: AnalystType.LCM_INHERITED,
      autoRevokeUndecided: false,
      campaignType: importData ? CampaignPseudoType.CUSTOM_IMPORT : CampaignPseudoType.LCM,
      decisionsConfig: [],
      description: '',
      evidenceAllowed: true,
      multiSelectAllowed: true,
      name: '',
      performDeltaAudits: false,
      remediationBehaviour: 0,
      repeatCycle: 0,
      reviewerAnalystType: AnalystType.LCM_INHERITED,
      showPrivilegesAssigned: false,
      useReviewers: true,
      auditItemFilters: [],
    },
    decisionTypes: defaultDecisionTypes(),
    selectedFileName: importData?.fileName ?? '',
    assignmentImportName: '',
    parties: {},
    evidences: [],
  };
}

export function draftFromCampaign(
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
    // While bulk decisions are turned off for the campaign, preselect "Multi Select" for all
    // decision types. If the user then turns on bulk decisions, they are possible for all types.
    decisionTypes: storedDecisionTypes(stored.decisionsConfig ?? []).map((entry) =>
      stored.multiSelectAllowed ? entry : withFlag(entry, 'isMultiSelect', true),
    ),
    selectedFileName: '',
    assignmentImportName: '',
    parties: {},
    evidences: [],
    stored,
  };
}

/** Returns the draft's file and file name. Both are kept only in memory. */
export function draftFiles(draft?: CampaignDraft) {
  const { selectedFileName = '', campaign } = draft ?? {};
  return { selectedFileName, file: campaign?.file };
}

export function withDraftFiles(
  draft: CampaignDraft,
  { file, ...files }: ReturnType<typeof draftFiles>,
): CampaignDraft {
  return { ...draft, ...files, campaign: { ...draft.campaign, file } };
}

export const isImport = ({ campaignType }: CampaignTemplate) =>
  campaignType !== CampaignPseudoType.LCM;

/**
 * Returns the type of auditor or reviewer to send to the server. It differs from the selected type
 * if the campaign's other settings exclude that type. The draft keeps the selected type, which
 * applies again when the settings allow it.
 */
export function effectiveAnalystType(
  { campaignTemplate: template, stored }: CampaignDraft,
  role: AnalystRole,
) {
  const field = `${role}AnalystType` as const;
  const chosen = template[field];
  const isUnchanged =
    stored?.[field] === chosen &&
    stored.useReviewers === template.useReviewers &&
    isImport(stored) === isImport(template);
  if (isUnchanged) return chosen;
  if (role === 'reviewer' && !template.useReviewers) return AnalystType.NONE;
  // "LCM Inherited" and "Privilege Owner" refer to the identity store, so they don't exist for
  // imports.
  const needsIdentityStore =
    chosen === AnalystType.LCM_INHERITED || chosen === AnalystType.PRIVILEGE_OWNER;
  return needsIdentityStore && isImport(template) ? AnalystType.USER_CERTIFIED : chosen;
}

const flagsByTemplateField = [
  ['evidenceAllowed', 'isEvidenceRequired'],
  ['multiSelectAllowed', 'isMultiSelect'],
] as const;

/**
 * Returns the decision types to send. If the user turns off an option for the whole campaign, it's
 * also turned off for each decision type. If the option was already off when the campaign was
 * loaded, the decision types keep their loaded values.
 */
function allowedDecisions({ decisionTypes, campaignTemplate, stored }: CampaignDraft) {
  return decisionTypes.map((entry) => {
    const config = stored?.decisionsConfig?.find(({ decisionType }) => decisionType === entry.id);
    return flagsByTemplateField.reduce((allowed, [field, flag]) => {
      if (campaignTemplate[field]) return allowed;
      return withFlag(allowed, flag, !stored?.[field] && !!config?.[flag]);
    }, entry);
  });
}

/**
 * Returns the settings to send to the server. Settings that the user hasn't changed are returned
 * exactly as they were loaded.
 */
export function toTemplateRequest(draft: CampaignDraft): CampaignTemplate {
  const { campaignTemplate: template, stored } = draft;
  const reviewerAnalystType = effectiveAnalystType(draft, 'reviewer');
  const hasReviewer = reviewerAnalystType === template.reviewerAnalystType;
  // For imports, the user can't select roles, privileges and user filters. If the user selected
  // some before changing the campaign type, ignore them.
  const { auditItems, auditItemFilters } = isImport(template)
    ? (stored ?? { auditItems: [], auditItemFilters: [] })
    : {
        auditItems:
          template.auditItems && buildStoreDtoData(template.auditItems, stored?.auditItems ?? []),
        auditItemFilters: template.auditItemFilters,
      };
  const decisionsConfig = toDecisionsConfig(
    allowedDecisions(draft),
    template.useReviewers,
    stored?.decisionsConfig ?? [],
  );
  return {
    ...template,
    name: template.name === stored?.name ? template.name : template.name.trim(),
    auditorAnalystType: effectiveAnalystType(draft, 'auditor'),
    reviewerAnalystType,
    ...(!hasReviewer && template.reviewerUserId && { reviewerDomain: null, reviewerUserId: null }),
    auditItems,
    campaignType: Math.trunc(template.campaignType),
    decisionsConfig:
      decisionsConfig.length || !stored ? decisionsConfig : stored.decisionsConfig && [],
    auditItemFilters,
  };
}

/**
 * Returns the settings for saving an edited campaign. Another user may have changed the campaign
 * after it was loaded, so only this user's changes are applied to the current settings (`now`).
 *
 * `unanswered` contains the settings from earlier attempts to save that got no response. The server
 * may have saved them. If the user has changed a value back since then, that is also a change to
 * send.
 */
export function mergeChanges(
  now: CampaignTemplate,
  draft: CampaignDraft,
  unanswered: readonly CampaignTemplate[] = [],
): CampaignTemplate {
  const sent = toTemplateRequest(draft);
  return [draft.stored ?? now, ...unanswered].reduce(
    (present, before) => mergeChangesSince(before, present, sent),
    now,
  );
}

function mergeChangesSince(
  before: CampaignTemplate,
  now: CampaignTemplate,
  sent: CampaignTemplate,
) {
  return {
    ...now,
    ...changesOf(before, sent),
    ...changedParty('auditor', before, sent),
    ...changedParty('reviewer', before, sent),
    auditItems: mergeLists(now.auditItems, before.auditItems, sent.auditItems, keyOfItem),
    auditItemFilters: mergeLists(
      now.auditItemFilters,
      before.auditItemFilters,
      sent.auditItemFilters,
      ({ auditItemFilterType, value }) => `${auditItemFilterType}/${value}`,
    ),
    decisionsConfig: mergeLists(
      now.decisionsConfig,
      before.decisionsConfig,
      sent.decisionsConfig,
      ({ decisionType }) => String(decisionType),
    ),
  };
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

function changesOf<Entry extends object>(before: Entry, sent: Entry) {
  const former = new Map<string, unknown>(Object.entries(before));
  const changed = Object.entries(sent).filter(
    ([field, value]) => !isSame(value, former.get(field)),
  );
  return Object.fromEntries(changed) as Partial<Entry>;
}

/**
 * If the type, domain or ID of the auditor or reviewer has changed, returns all three fields. The
 * ID alone doesn't identify a user or group.
 */
function changedParty(role: AnalystRole, before: CampaignTemplate, sent: CampaignTemplate) {
  const fields = [`${role}AnalystType`, `${role}Domain`, `${role}UserId`] as const;
  if (fields.every((field) => (before[field] ?? null) === (sent[field] ?? null))) return {};
  return Object.fromEntries(fields.map((field) => [field, sent[field] ?? null]));
}

/**
 * Applies the user's changes to the server's current list (`now`). The user may have added, removed
 * or edited entries.
 */
function mergeLists<Entry extends object>(
  now: Entry[],
  before: Entry[],
  sent: Entry[],
  keyOf: (entry: Entry) => string,
): Entry[] {
  if (isSame(before, sent)) return now;
  // If entries have the same key, the first one is used.
  const byKey = (list: Entry[] | null) =>
    new Map((list ?? []).toReversed().map((entry) => [keyOf(entry), entry]));
  const [present, former, wanted] = [now, before, sent].map(byKey);
  const kept = (now ?? []).flatMap((entry) => {
    const [was, is] = [former.get(keyOf(entry)), wanted.get(keyOf(entry))];
    if (!is) return was ? [] : [entry];
    return [was ? { ...entry, ...changesOf(was, is) } : entry];
  });
  const added = [...wanted].filter(([key]) => !former.has(key) && !present.has(key));
  return [...kept, ...added.map(([, entry]) => entry)];
}

export function toCampaignRequest(draft: CampaignDraft, campaignTemplateId: number): NewCampaign {
  const evidencesIds = draft.evidences.map(({ id }) => id);
  const sent = { ...draft.campaign, campaignTemplateId, evidencesIds };
  return isImport(draft.campaignTemplate)
    ? sent
    : { ...sent, assignmentImportId: undefined, file: undefined };
}
