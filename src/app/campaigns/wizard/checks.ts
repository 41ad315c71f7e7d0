import { AnalystType, type CampaignTemplate, type NewCampaign } from '../campaign';
import { isImport, type CampaignDraft } from './campaign-draft';
import { hasEntitlement } from './things-to-audit';
import type { CampaignStep } from './wizard-steps';

/** Returns an error message if the step isn't complete, or an empty string. */
export function validateView(step: CampaignStep, draft: CampaignDraft) {
  const { campaign, campaignTemplate: template, stored } = draft;
  // The import and the dates of an existing campaign can't be changed, so they aren't validated.
  const isNew = !stored;
  if (step === 'setup') return setUpError(template, isNew ? campaign : undefined);
  if (step === 'store')
    return hasEntitlement(template.auditItems ?? [])
      ? ''
      : 'Select at least one privilege or role before moving forward.';
  if (step === 'name') return nameError(template) || (isNew ? datesError(campaign) : '');
  return '';
}

function setUpError(template: CampaignTemplate, campaign?: NewCampaign) {
  if (!template.campaignType) return 'Select a campaign type before moving forward.';
  if (!campaign || !isImport(template)) return '';
  if (!campaign.assignmentImportId) return 'Select a import mapping before moving forward.';
  return campaign.file ? '' : 'Select a import file before moving forward.';
}

function nameError(template: CampaignTemplate) {
  const { auditorAnalystType, auditorUserId, reviewerAnalystType, reviewerUserId } = template;
  if (!template.name.trim()) return 'Campaign name field must not be empty.';
  if (!template.description.trim()) return 'Campaign description field must not be empty.';
  return (
    partyError('auditor', auditorAnalystType, auditorUserId) ||
    (template.useReviewers ? partyError('reviewer', reviewerAnalystType, reviewerUserId) : '')
  );
}

function partyError(role: string, type: AnalystType, chosen: string | null | undefined) {
  if (chosen || (type !== AnalystType.SPECIFIC_GROUP && type !== AnalystType.SPECIFIC_USER))
    return '';
  const kind = type === AnalystType.SPECIFIC_USER ? 'USER' : 'GROUP';
  return `You must select a ${role} ${kind} before moving  forward.`;
}

/**
 * Checks the order of the dates. They are compared as timestamps, because their UTC offsets differ
 * if daylight saving time starts or ends between them.
 */
function datesError(campaign: NewCampaign) {
  const [start, end, snapshot] = [campaign.startDate, campaign.endDate, campaign.snapshotDate].map(
    (text) => Date.parse(text),
  );
  if (!(start < end)) return 'Campaign end date must be greater than the start date.';
  return snapshot <= start
    ? ''
    : 'Campaign start date must be equal or greater than the snapshot date.';
}
