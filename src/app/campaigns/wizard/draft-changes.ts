import {
  AnalystType,
  CampaignPseudoType,
  type CampaignTemplate,
  type NewCampaign,
} from '../campaign';
import { isImport, type CampaignDraft, type Role } from './campaign-draft';
import type { Party } from './party';
import { withFlag, withReviewers } from './decision-types';

type Change = (draft: CampaignDraft) => CampaignDraft;

export function changeTemplate(changes: Partial<CampaignTemplate>): Change {
  return (draft) => ({ ...draft, campaignTemplate: { ...draft.campaignTemplate, ...changes } });
}

export function changeCampaign(changes: Partial<NewCampaign>): Change {
  return (draft) => ({ ...draft, campaign: { ...draft.campaign, ...changes } });
}

/** Each type has mappings of its own. */
export function changeType(campaignType: CampaignPseudoType): Change {
  return (draft) => {
    const { auditorAnalystType: auditor, reviewerAnalystType: reviewer } = draft.campaignTemplate;
    const analystTypes = campaignType !== CampaignPseudoType.LCM && {
      auditorAnalystType: ofImport(auditor),
      reviewerAnalystType: draft.campaignTemplate.useReviewers ? ofImport(reviewer) : reviewer,
    };
    const changed = changeTemplate({ campaignType, ...analystTypes })(draft);
    return {
      ...changeCampaign({ assignmentImportId: undefined })(changed),
      assignmentImportName: '',
    };
  };
}

/** Who inherits or owns something is known of the identity store only. */
function ofImport(type: AnalystType): AnalystType {
  return type === AnalystType.LCM_INHERITED || type === AnalystType.PRIVILEGE_OWNER
    ? AnalystType.USER_CERTIFIED
    : type;
}

export function changeAllowEvidence(evidenceAllowed: boolean): Change {
  return (draft) => ({
    ...changeTemplate({ evidenceAllowed })(draft),
    decisionTypes: evidenceAllowed
      ? draft.decisionTypes
      : draft.decisionTypes.map((entry) => withFlag(entry, 'isEvidenceRequired', false)),
  });
}

export function changeAllowMultiSelect(multiSelectAllowed: boolean): Change {
  return (draft) => ({
    ...changeTemplate({ multiSelectAllowed })(draft),
    decisionTypes: draft.decisionTypes.map((entry) =>
      withFlag(entry, 'isMultiSelect', multiSelectAllowed),
    ),
  });
}

export function changeAllowReviewer(useReviewers: boolean): Change {
  return (draft) => {
    const { campaignTemplate: template, decisionTypes } = draft;
    const usual = isImport(template) ? AnalystType.USER_CERTIFIED : AnalystType.LCM_INHERITED;
    return {
      ...changeAnalyst(
        'reviewer',
        useReviewers ? usual : AnalystType.NONE,
      )(changeTemplate({ useReviewers })(draft)),
      decisionTypes: withReviewers(decisionTypes, useReviewers, template.multiSelectAllowed),
    };
  };
}

/** Who was chosen before goes: the id of a person must not pass for the name of a group. */
export function changeAnalyst(role: Role, type: AnalystType): Change {
  return (draft) =>
    changeTemplate({ [`${role}AnalystType`]: type })(
      draft.campaignTemplate[`${role}AnalystType`] === type ? draft : changeParty(role)(draft),
    );
}

/** Without a party, lets go of the one who was chosen. */
export function changeParty(role: Role, party?: Party): Change {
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
