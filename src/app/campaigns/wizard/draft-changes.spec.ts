/*
 * Checks the functions that change a campaign draft, mostly through the request that
 * `toTemplateRequest` builds from the result. Each change function returns another function from
 * draft to draft, so the tests chain them like successive user actions. A central rule is that
 * switching a setting off affects what is sent, while the draft keeps the selection for switching
 * it back on.
 */
import { expect, it } from 'vitest';
import { AnalystType, CampaignPseudoType, type CampaignTemplate } from '../campaign';
import { createDraft, toTemplateRequest, type CampaignDraft } from './campaign-draft';
import { withFlag } from './decision-types';
import {
  changeAllowReviewer,
  changeAnalyst,
  changeCampaign,
  changeParty,
  changeTemplate,
  changeType,
} from './draft-changes';

const { LCM, CUSTOM_IMPORT, STATIC_IMPORT } = CampaignPseudoType;
const rita = { id: 'rita.shaw', domain: 'HARBOR', guid: '5', name: 'Rita Shaw', details: [] };

// Each row has the template fields set beforehand, the new campaign type, and the expected types
// of auditor and reviewer. `changeType` doesn't touch these two types in the draft, so a
// replacement such as 2 by 3 happens when the request is built.
it.each<[string, Partial<CampaignTemplate>, CampaignPseudoType, AnalystType[]]>([
  ['LCM Inherited', {}, CUSTOM_IMPORT, [3, 3]],
  ['Privilege Owner', { auditorAnalystType: 2, reviewerAnalystType: 2 }, STATIC_IMPORT, [3, 3]],
  ['Manager Certified', { auditorAnalystType: 4, reviewerAnalystType: 6 }, CUSTOM_IMPORT, [4, 6]],
  ['a campaign without reviewers', { useReviewers: false }, CUSTOM_IMPORT, [3, 0]],
  ['an unchanged type', {}, LCM, [1, 1]],
])(
  'sends valid types of auditors and reviewers after changing the campaign type from %s',
  (_, before, type, expected) => {
    const draft = changeType(type)(changeTemplate(before)(createDraft()));
    const { auditorAnalystType, reviewerAnalystType } = toTemplateRequest(draft);
    expect([auditorAnalystType, reviewerAnalystType]).toEqual(expected);
    // No import was selected for the new type before, so there is none to restore.
    expect(draft.campaign.assignmentImportId).toBeUndefined();
  },
);

// The third change repeats the current type, so `changeAnalyst` must skip its call of
// `changeParty` and keep the user.
it('removes the selected user only if the type changes to a group', () => {
  const chosen = [
    changeAnalyst('auditor', AnalystType.SPECIFIC_USER),
    changeParty('auditor', rita),
    changeAnalyst('auditor', AnalystType.SPECIFIC_USER),
  ].reduce((draft, change) => change(draft), createDraft());
  expect(chosen.parties.auditor).toBe(rita);
  expect(chosen.campaignTemplate).toMatchObject({
    auditorDomain: 'HARBOR',
    auditorUserId: 'rita.shaw',
  });
  const { parties, campaignTemplate } = changeAnalyst(
    'auditor',
    AnalystType.SPECIFIC_GROUP,
  )(chosen);
  // The user must disappear from `parties`, which holds the whole object, as well as from the
  // template's domain and ID fields.
  expect(parties.auditor).toBeUndefined();
  expect(campaignTemplate).toMatchObject({
    auditorAnalystType: 5,
    auditorDomain: null,
    auditorUserId: null,
  });
});

/**
 * These selections differ from the defaults, so a reset can't pass for a restored selection:
 * evidence is required for all decision types, and multi select stays on only for type 1.
 */
const chosen = [
  changeAnalyst('reviewer', AnalystType.SPECIFIC_USER),
  changeParty('reviewer', rita),
  changeCampaign({ assignmentImportId: 351 }),
  (draft: CampaignDraft): CampaignDraft => ({
    ...draft,
    decisionTypes: draft.decisionTypes.map((entry) =>
      withFlag(withFlag(entry, 'isEvidenceRequired', true), 'isMultiSelect', entry.id === 1),
    ),
  }),
];
const after = (draft: CampaignDraft, ...changes: ((draft: CampaignDraft) => CampaignDraft)[]) =>
  changes.reduce((changed, change) => change(changed), draft);

// Each row has a change, the change that reverts it, and the part of the request expected in
// between.
it.each([
  ['campaign type', changeType(STATIC_IMPORT), changeType(LCM), { campaignType: 2 }],
  [
    'use of reviewers',
    changeAllowReviewer(false),
    changeAllowReviewer(true),
    { reviewerAnalystType: 0, reviewerDomain: null, reviewerUserId: null },
  ],
  [
    'evidence',
    changeTemplate({ evidenceAllowed: false }),
    changeTemplate({ evidenceAllowed: true }),
    { decisionsConfig: Array(8).fill(expect.objectContaining({ isEvidenceRequired: false })) },
  ],
  [
    'multi select',
    changeTemplate({ multiSelectAllowed: false }),
    changeTemplate({ multiSelectAllowed: true }),
    { decisionsConfig: Array(8).fill(expect.objectContaining({ isMultiSelect: false })) },
  ],
])(
  'changing the setting "%s" back restores the previous selection',
  (_, change, back, meanwhile) => {
    const before = after(createDraft(), ...chosen);
    const changed = change(before);
    expect(toTemplateRequest(changed)).toMatchObject(meanwhile);
    expect(toTemplateRequest(back(changed))).toEqual(toTemplateRequest(before));
    // For the campaign type, this covers the import ID: 351 is remembered under the old type,
    // cleared for the static import, and set again on the way back.
    expect(back(changed).campaign).toEqual(before.campaign);
  },
);

it("doesn't restore a reviewer who has become the auditor", () => {
  const draft = after(
    createDraft(),
    ...chosen,
    changeAllowReviewer(false),
    changeAnalyst('auditor', AnalystType.SPECIFIC_USER),
    changeParty('auditor', rita),
    changeAllowReviewer(true),
  );
  // Type, domain and ID of both roles match when reviewers are turned on again, so
  // `changeAllowReviewer` removes the reviewer. The type stays 6, and only the selected user is
  // gone.
  expect(draft.parties).toMatchObject({ auditor: rita, reviewer: undefined });
  expect(draft.campaignTemplate).toMatchObject({ reviewerAnalystType: 6, reviewerUserId: null });
});

it('restores the inherited auditor if an import is changed to the identity store', () => {
  const draft = createDraft({ assignmentImportId: 351 });
  expect(toTemplateRequest(draft).auditorAnalystType).toBe(AnalystType.USER_CERTIFIED);
  // `changeType` doesn't write the auditor's type, so the different result comes from building the
  // request for the new campaign type.
  const changed = changeType(LCM)(draft);
  expect(toTemplateRequest(changed).auditorAnalystType).toBe(AnalystType.LCM_INHERITED);
});
