import {
  AnalystType,
  CampaignPseudoType,
  type CampaignTemplate,
  type NewCampaign,
} from '../campaign';
import type { CampaignDraft, AnalystRole } from './campaign-draft';
import type { Party } from './party';
import { withReviewers } from './decision-types';

type DraftChange = (draft: CampaignDraft) => CampaignDraft;

export function changeTemplate(changes: Partial<CampaignTemplate>): DraftChange {
  return (draft) => ({ ...draft, campaignTemplate: { ...draft.campaignTemplate, ...changes } });
}

export function changeCampaign(changes: Partial<NewCampaign>): DraftChange {
  return (draft) => ({ ...draft, campaign: { ...draft.campaign, ...changes } });
}

/** Each type has mappings of its own, and finds the one that was chosen for it. */
export function changeType(campaignType: CampaignPseudoType): DraftChange {
  return (draft) => {
    const { assignmentImportName: name, campaign, campaignTemplate } = draft;
    const mappings = {
      ...draft.mappings,
      [campaignTemplate.campaignType]: { id: campaign.assignmentImportId, name },
    };
    const previousMapping = mappings[campaignType];
    return {
      ...changeCampaign({ assignmentImportId: previousMapping?.id || undefined })(
        changeTemplate({ campaignType })(draft),
      ),
      assignmentImportName: previousMapping?.name ?? '',
      mappings,
    };
  };
}

/**
 * Whoever was chosen as reviewer stays in the draft, to be there when reviewers are switched on again. Who audits by then
 * doesn't come back: nobody reviews what they audit.
 */
export function changeAllowReviewer(useReviewers: boolean): DraftChange {
  return (draft) => {
    const changed = changeTemplate({ useReviewers })(draft);
    if (!useReviewers) return changed;
    const { campaignTemplate: template } = changed;
    const hasNoReviewerType = template.reviewerAnalystType === AnalystType.NONE;
    const isAuditor = (['AnalystType', 'Domain', 'UserId'] as const).every(
      (field) => template[`reviewer${field}`] === template[`auditor${field}`],
    );
    const withoutAuditor = isAuditor ? changeParty('reviewer')(changed) : changed;
    return {
      ...(hasNoReviewerType
        ? changeAnalyst('reviewer', AnalystType.LCM_INHERITED)(withoutAuditor)
        : withoutAuditor),
      decisionTypes: withReviewers(draft.decisionTypes),
    };
  };
}

/** Who was chosen before goes: the id of a person must not pass for the name of a group. */
export function changeAnalyst(role: AnalystRole, type: AnalystType): DraftChange {
  return (draft) =>
    changeTemplate({ [`${role}AnalystType`]: type })(
      draft.campaignTemplate[`${role}AnalystType`] === type ? draft : changeParty(role)(draft),
    );
}

/** Without a party, lets go of the one who was chosen. */
export function changeParty(role: AnalystRole, party?: Party): DraftChange {
  return (draft) => {
    if (!party && !draft.campaignTemplate[`${role}UserId`]) return draft;
    const fields = {
      [`${role}Domain`]: party?.domain ?? null,
      [`${role}UserId`]: party?.id ?? null,
    };
    return {
      ...changeTemplate(fields)(draft),
      parties: { ...draft.parties, [role]: party },
    };
  };
}
