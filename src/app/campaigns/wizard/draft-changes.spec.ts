import { expect, it } from 'vitest';
import { AnalystType, CampaignPseudoType, type CampaignTemplate } from '../campaign';
import { newDraft, type CampaignDraft } from './campaign-draft';
import {
  changeAllowEvidence,
  changeAllowMultiSelect,
  changeAllowReviewer,
  changeAnalyst,
  changeParty,
  changeTemplate,
  changeType,
} from './draft-changes';

const { LCM, CUSTOM_IMPORT, STATIC_IMPORT } = CampaignPseudoType;
const rita = { id: 'rita.shaw', domain: 'HARBOR', guid: '5', name: 'Rita Shaw', details: [] };

it.each<[string, Partial<CampaignTemplate>, CampaignPseudoType, AnalystType[]]>([
  ['LCM Inherited', {}, CUSTOM_IMPORT, [3, 3]],
  ['Privilege Owner', { auditorAnalystType: 2, reviewerAnalystType: 2 }, STATIC_IMPORT, [3, 3]],
  ['a manager', { auditorAnalystType: 4, reviewerAnalystType: 6 }, CUSTOM_IMPORT, [4, 6]],
  ['a reviewer who is not asked', { useReviewers: false }, CUSTOM_IMPORT, [3, 1]],
  ['the identity store', {}, LCM, [1, 1]],
])('an import finds its own people in the place of %s', (_, before, type, expected) => {
  const { campaignTemplate, campaign } = changeType(type)(changeTemplate(before)(newDraft()));
  const { auditorAnalystType, reviewerAnalystType, campaignType } = campaignTemplate;
  expect([auditorAnalystType, reviewerAnalystType, campaignType]).toEqual([...expected, type]);
  expect(campaign.assignmentImportId).toBeUndefined();
});

it('lets go of a person when a group is to be chosen, and not before', () => {
  const chosen = [
    changeAnalyst('auditor', AnalystType.SPECIFIC_USER),
    changeParty('auditor', rita),
    changeAnalyst('auditor', AnalystType.SPECIFIC_USER),
  ].reduce((draft, change) => change(draft), newDraft());
  expect(chosen.parties.auditor).toBe(rita);
  expect(chosen.campaignTemplate).toMatchObject({
    auditorDomain: 'HARBOR',
    auditorUserId: 'rita.shaw',
  });
  const { parties, campaignTemplate } = changeAnalyst(
    'auditor',
    AnalystType.SPECIFIC_GROUP,
  )(chosen);
  expect(parties.auditor).toBeUndefined();
  expect(campaignTemplate).toMatchObject({
    auditorAnalystType: 5,
    auditorDomain: null,
    auditorUserId: null,
  });
});

it.each([
  [LCM, AnalystType.LCM_INHERITED],
  [CUSTOM_IMPORT, AnalystType.USER_CERTIFIED],
])('reviewers of the type %s start over when they are switched on again', (type, expected) => {
  const named = [changeType(type), changeAnalyst('reviewer', 6), changeParty('reviewer', rita)];
  const off = [...named, changeAllowReviewer(false)].reduce(
    (draft, change) => change(draft),
    newDraft(),
  );
  expect(off.campaignTemplate).toMatchObject({ reviewerAnalystType: 0, reviewerUserId: null });
  expect(changeAllowReviewer(true)(off).campaignTemplate.reviewerAnalystType).toBe(expected);
});

it('forbids evidence and multi select for all decisions; allowing them again differs', () => {
  const flagsOf = ({ decisionTypes }: CampaignDraft) => decisionTypes[0].activated;
  const draft = newDraft();
  draft.decisionTypes[0].activated = ['isEvidenceRequired', 'isMultiSelect'];
  const forbidden = changeAllowMultiSelect(false)(changeAllowEvidence(false)(draft));
  expect(flagsOf(forbidden)).toEqual([]);
  const allowed = changeAllowMultiSelect(true)(changeAllowEvidence(true)(forbidden));
  expect(flagsOf(allowed)).toEqual(['isMultiSelect']);
});
