/*
 * Follows a campaign through the wizard's draft: created or loaded, edited, turned into requests,
 * merged with the server's current settings and validated step by step. The fixtures build on each
 * other: a new draft supplies `template`, `stored` wraps it as a loaded campaign, and `changed`
 * stands for the user's edits. Many expected values are derived from these fixtures, so changing
 * one affects several tests.
 */
import { expect, it, vi } from 'vitest';
import { CampaignPseudoType, type CampaignTemplate } from '../campaign';
import { withoutNullValues } from '../readable-campaign';
import {
  createDraft,
  toCampaignRequest,
  toTemplateRequest,
  draftFromCampaign,
  mergeChanges,
  type CampaignDraft,
} from './campaign-draft';
import { validateView } from './checks';
import { withFlag } from './decision-types';
import type { CampaignStep } from './wizard-steps';

const importData = { assignmentImportId: 351, fileName: 'june', fileContent: 'QUJD' };
/**
 * Items selected in the wizard have a type name, while requests have a number: 'ROLE' is sent as
 * 1.
 */
const role = { sourceId: '331', entitlementType: 'ROLE' };
const city = { auditItemFilterType: 1, value: 'Oslo' } as const;

/**
 * Copies the draft and its template, so that fixtures shared between tests keep their values.
 */
function changed(draft: CampaignDraft, changes: Partial<CampaignTemplate>): CampaignDraft {
  return { ...draft, campaignTemplate: { ...draft.campaignTemplate, ...changes } };
}

it('sends only the settings that belong to the current campaign type', () => {
  const chosen = { auditItems: [role], auditItemFilters: [city] };
  // This draft has both an import file and store items, so each request has something to leave
  // out.
  const store = changed(createDraft(importData), {
    ...chosen,
    campaignType: CampaignPseudoType.LCM,
  });
  // The JSON round trip drops `assignmentImportId` and `file`, which are set to undefined for this
  // type. `createDraft` sets all three dates to the same moment, so `endDate` can stand for each.
  expect(JSON.parse(JSON.stringify(toCampaignRequest(store, 9)))).toEqual({
    campaignTemplateId: 9,
    startDate: store.campaign.endDate,
    endDate: store.campaign.endDate,
    snapshotDate: store.campaign.endDate,
    evidencesIds: [],
  });
  expect(toTemplateRequest(store)).toMatchObject({
    campaignType: 1,
    auditItems: [{ sourceId: '331', entitlementType: 1 }],
    auditItemFilters: [city],
  });

  // With import data, the draft starts as a custom import, whose type is truncated to 2 in the
  // request. There are no stored lists to fall back on, so both lists are sent empty.
  const fromFile = changed(createDraft(importData), chosen);
  expect(toCampaignRequest(fromFile, 9)).toMatchObject({ assignmentImportId: 351, file: 'QUJD' });
  expect(toTemplateRequest(fromFile)).toMatchObject({
    campaignType: 2,
    auditItems: [],
    auditItemFilters: [],
  });
});

const off = { areCommentsRequired: false, isMultiSelect: false, isEvidenceRequired: false };
/**
 * `serverNote` and `note` are fields that the wizard doesn't know. They show that unknown fields
 * survive the way into the draft and back.
 */
const template = {
  ...createDraft().campaignTemplate,
  ...{ id: 5, name: 'Spring Audit', description: 'Twice a year', serverNote: 'kept' },
  auditItems: [{ sourceId: '331', entitlementType: 1, note: 'kept' }],
  auditItemFilters: [city],
  decisionsConfig: [{ decisionType: 2 as const, isAvailable: true, ...off }],
};
/**
 * The snapshot (10:00 UTC on March 31) is later than the start (11:00 UTC on March 30), so a draft
 * made from this campaign starts at the snapshot date.
 */
const stored = (changes: object = {}) => ({
  startDate: '2024-03-30T12:00:00+01:00',
  endDate: '2024-05-01T12:00:00+02:00',
  snapshotDate: '2024-03-31T12:00:00+02:00',
  campaignTemplate: { ...template, ...changes },
});

// Lists that were loaded as null must be returned as null, not as empty lists. Otherwise, saving
// without edits would count as a change.
it.each([
  {},
  { campaignType: 2, auditItems: [], auditorAnalystType: 1 },
  { auditItems: null, decisionsConfig: null },
])('returns the stored settings of an unchanged campaign: %j', (changes) => {
  const campaign = stored(changes);
  expect(toTemplateRequest(draftFromCampaign(campaign))).toEqual(campaign.campaignTemplate);
});

it('keeps the stored lists of an import, ignoring items for other campaign types', () => {
  const came = { auditItems: [], auditItemFilters: [city] };
  // The draft turns type 2 into a custom import, so `toTemplateRequest` takes both lists from the
  // stored settings and ignores these edits.
  const edited = changed(draftFromCampaign(stored({ ...came, campaignType: 2 })), {
    auditItems: [role],
    auditItemFilters: [],
  });
  expect(toTemplateRequest(edited)).toMatchObject(came);
});

const privilege = { sourceId: '412', entitlementType: 2 };
/**
 * Has the same filter type as `city`. Merging tells them apart only because the key includes the
 * value: "1/Oslo" and "1/Bergen".
 */
const bergen = { auditItemFilterType: 1, value: 'Bergen' } as const;
const revoke = { decisionType: 2 as const, isAvailable: true, ...off };
const rita = {
  auditorAnalystType: 6,
  auditorDomain: 'HARBOR',
  auditorUserId: 'rita.shaw',
} as const;
const partners = {
  auditorAnalystType: 5,
  auditorDomain: 'QUAY',
  auditorUserId: 'Partners',
} as const;

// Each row has a title, this user's edit, the other user's edit and the values that differ from
// simply applying one over the other. When adding an item, the loaded list is [331], the server
// now has [412] and the draft has [331, 9]. The result is [412, 9]: 412 is new on the server, 9 is
// new in the draft, and 331 stays removed because this user didn't add it.
it.each<[string, object, object, object]>([
  ['another field', { name: 'Autumn Audit' }, { description: 'Once a year' }, {}],
  [
    'the ID of the auditor, which is sent with the type and domain',
    { auditorUserId: 'olga.park' },
    partners,
    { ...rita, auditorUserId: 'olga.park' },
  ],
  ['a field other than the auditor', { name: 'Autumn Audit' }, partners, partners],
  [
    'the items to audit, by adding one',
    { auditItems: [...template.auditItems, { sourceId: '9', entitlementType: 'ROLE' }] },
    { auditItems: [privilege] },
    { auditItems: [privilege, { sourceId: '9', entitlementType: 1 }] },
  ],
  [
    'the items to audit, by removing one',
    { auditItems: [] },
    { auditItems: [...template.auditItems, privilege] },
    { auditItems: [privilege] },
  ],
  [
    'the filters',
    { auditItemFilters: [] },
    { auditItemFilters: [city, bergen] },
    { auditItemFilters: [bergen] },
  ],
])("keeps another user's changes if the user edits %s", (_, here, there, expected) => {
  const draft = changed(draftFromCampaign(stored(rita)), here);
  // The other user's edits are applied to the settings that the draft was loaded from, as if they
  // had been saved in the meantime.
  const now = { ...template, ...rita, ...there };
  expect(mergeChanges(now, draft)).toEqual({ ...now, ...here, ...expected });
});

it("reverts changes that were sent without a response, but keeps another user's changes", () => {
  const draft = draftFromCampaign(stored(rita));
  const wrong = { auditorUserId: 'olga.park', auditItems: [privilege] };
  // `changed` leaves `draft` as it was loaded, so merging it later means that the user has undone
  // these edits.
  const sent = toTemplateRequest(changed(draft, wrong));
  const now = { ...sent, description: 'Once a year', auditItemFilters: [city, bergen] };
  // Compared with the loaded settings, the draft has no changes. Only the comparison with `sent`
  // shows that the auditor and the items were changed back: 412 is removed and 331 added. The
  // description is the same in `sent` and the draft, so the other user's text stays.
  expect(mergeChanges(now, draft, [sent])).toEqual({
    ...now,
    ...rita,
    auditItems: [expect.objectContaining({ sourceId: '331' })],
  });
});

it("keeps another user's changes to the options of a decision type", () => {
  const draft = draftFromCampaign(stored());
  draft.decisionTypes = draft.decisionTypes.map((entry) => withFlag(entry, 'isMultiSelect', true));
  const decisionsConfig = [{ ...revoke, areCommentsRequired: true }];
  // The entries are matched by decision type and then merged field by field, so one user's option
  // doesn't overwrite the other's.
  expect(mergeChanges({ ...template, decisionsConfig }, draft).decisionsConfig).toEqual([
    { ...revoke, areCommentsRequired: true, isMultiSelect: true },
  ]);
});

it('opens a campaign whose lists have empty entries', () => {
  const { auditItems, auditItemFilters, decisionsConfig } = template;
  const campaign = stored({
    auditItems: [null, ...auditItems],
    auditItemFilters: [null, ...auditItemFilters],
    decisionsConfig: [null, ...decisionsConfig],
  });
  // The null entries must be removed first, because `allowedDecisions` destructures the stored
  // decision entries and would throw on null.
  expect(toTemplateRequest(draftFromCampaign(withoutNullValues(campaign)))).toEqual(template);
});

// The dates are compared as points in time: 11:30+01:00 is 10:30 UTC and thus later than
// 12:00+02:00, which is 10:00 UTC. Without a snapshot, the comparison with NaN is false and the
// start date stays.
it.each([
  ['2024-03-31T12:00:00+02:00', '2024-03-31T11:30:00+01:00', '2024-03-31T11:30:00+01:00'],
  ['2024-03-31T12:00:00+02:00', null, '2024-03-31T12:00:00+02:00'],
])('starts at the later of start %s and snapshot %s', (startDate, snapshotDate, expected) => {
  const { campaign } = draftFromCampaign({ ...stored(), startDate, snapshotDate });
  expect(campaign.startDate).toBe(expected);
});

/**
 * Complete except for the dates: a new draft starts and ends at the same moment, which the "name"
 * step rejects.
 */
const ready = changed(createDraft(), {
  ...{ name: 'Spring Audit', description: 'Twice a year', auditItems: [role] },
});
const dated = (startDate: string, endDate: string, snapshotDate = startDate): CampaignDraft => ({
  ...ready,
  campaign: { ...ready.campaign, startDate, endDate, snapshotDate },
});
const [noon, later] = ['2024-03-31T12:00:00+02:00', '2024-03-31T12:01:00+02:00'];
/**
 * Only the type is set, without an ID, as if the user hasn't selected a group or user yet.
 */
const [group, user] = [{ auditorAnalystType: 5 }, { auditorAnalystType: 6 }] as const;

// An empty message means that the user may continue. Several drafts have more than one error, so
// the rows also fix the order of the checks: a new draft lacks both name and description, but the
// name is reported first.
it.each<[CampaignStep, string, CampaignDraft]>([
  ['setup', '', ready],
  ['setup', 'Select a campaign type before moving forward.', changed(ready, { campaignType: 0 })],
  ['setup', '', createDraft(importData)],
  [
    'setup',
    'Select a import mapping before moving forward.',
    changed(ready, { campaignType: CampaignPseudoType.STATIC_IMPORT }),
  ],
  [
    'setup',
    'Select a import file before moving forward.',
    createDraft({ ...importData, fileContent: undefined }),
  ],
  ['setup', '', draftFromCampaign(stored({ campaignType: 2 }))],
  ['store', '', ready],
  [
    'store',
    'Select at least one privilege or role before moving forward.',
    changed(ready, { auditItems: [{ sourceId: '1', entitlementType: 'CONTAINER' }] }),
  ],
  ['user', '', createDraft()],
  ['name', 'Campaign name field must not be empty.', createDraft()],
  ['name', 'Campaign description field must not be empty.', changed(ready, { description: '' })],
  ['name', 'You must select a auditor GROUP before moving  forward.', changed(ready, group)],
  ['name', 'You must select a auditor USER before moving  forward.', changed(ready, user)],
  [
    'name',
    'You must select a reviewer GROUP before moving  forward.',
    changed(ready, { reviewerAnalystType: 5 }),
  ],
  ['name', '', changed(dated(noon, later), { reviewerAnalystType: 5, useReviewers: false })],
  ['name', 'Campaign end date must be greater than the start date.', ready],
  ['name', '', dated(noon, later)],
  // The end date has the later local time, but is half an hour earlier in UTC.
  [
    'name',
    'Campaign end date must be greater than the start date.',
    dated('2024-10-27T02:30:00+01:00', '2024-10-27T03:00:00+02:00'),
  ],
  [
    'name',
    'Campaign start date must be equal or greater than the snapshot date.',
    dated(noon, '2024-04-30T12:00:00+02:00', later),
  ],
  ['name', '', draftFromCampaign(stored())],
  [
    'name',
    'Campaign name field must not be empty.',
    draftFromCampaign(withoutNullValues(stored({ name: null }))),
  ],
  [
    'name',
    'Campaign description field must not be empty.',
    draftFromCampaign(withoutNullValues(stored({ description: null }))),
  ],
  ['result', '', createDraft()],
])('in the step "%s", returns the error message "%s"', (step, expected, draft) => {
  expect(validateView(step, draft)).toBe(expected);
});

it('accepts a start date in the current minute', () => {
  // With the seconds kept, the snapshot would be at 10:00:40, after the selected start of
  // 10:00:00, and the step would be rejected.
  vi.setSystemTime('2024-03-31T10:00:40Z');
  const { campaign } = createDraft();
  // The real clock is restored before the assertion, so a failure can't leave the fixed time to
  // other tests.
  vi.useRealTimers();
  const draft = dated('2024-03-31T10:00:00Z', '2024-04-30T10:00:00Z', campaign.snapshotDate);
  expect(validateView('name', draft)).toBe('');
});
