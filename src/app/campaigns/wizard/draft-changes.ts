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

/**
 * Changes the campaign type. Each type has its own import mappings. If the user selected one for
 * the new type before, it's selected again.
 */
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
 * Sets whether the campaign has reviewers. If they are turned off, the draft keeps the selected
 * reviewer. When they are turned on again, the reviewer is restored, unless the same user or group
 * has become the auditor. Nobody may have both roles.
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

/**
 * Changes the type of auditor or reviewer. The selected user or group is removed, because the ID of
 * a user could otherwise be sent as the name of a group.
 */
export function changeAnalyst(role: AnalystRole, type: AnalystType): DraftChange {
  return (draft) =>
    changeTemplate({ [`${role}AnalystType`]: type })(
      draft.campaignTemplate[`${role}AnalystType`] === type ? draft : changeParty(role)(draft),
    );
}

/** Sets the auditor or reviewer. Omit `party` to remove the current one. */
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
