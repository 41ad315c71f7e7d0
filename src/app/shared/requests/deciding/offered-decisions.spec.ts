/*
 * Checks which entries `moreDecisionsOf` offers, depending on the kind of decision, the holder of
 * the access, the campaign owner and the decision types that the campaign makes available.
 */
import { expect, it } from 'vitest';
import type { Assignment } from '../../../core/api/governance/assignment';
import { moreDecisionsOf } from './offered-decisions';

const me = { UserPrimaryDomain: 'HARBOR', UserId: 'olga.park' };
/**
 * The domain is in lower case here but in upper case in `me`, so the cases with `olga` also
 * require that case is ignored.
 */
const [olga, paul] = ['olga.park', 'paul.quinn'].map((userId) => ({ domain: 'harbor', userId }));

// For a reviewer, 7 instead of 6 brings both entries at once, because reassigning and returning to
// the owner use the same type.
it.each([
  [
    'an auditor',
    true,
    paul,
    paul,
    [3, 6],
    ['Reassign', 'Allow Exception', 'Return to Campaign Owner'],
  ],
  [
    'an auditor of an assignment without a user',
    true,
    null,
    paul,
    [3, 6],
    ['Reassign', 'Allow Exception', 'Return to Campaign Owner'],
  ],
  [
    'an auditor of their own access',
    true,
    olga,
    paul,
    [3, 6],
    ['Reassign', 'Return to Campaign Owner'],
  ],
  ['the campaign owner', true, paul, olga, [3, 6], ['Reassign', 'Allow Exception']],
  ['a reviewer', false, paul, paul, [3, 7], ['Reassign', 'Return to Campaign Owner']],
  ['a reviewer if only auditors can reassign', false, paul, paul, [3, 6], []],
])(
  'offers the right decisions in the "More" menu to %s',
  (_, isAuditorDecision, user, owner, types, texts) => {
    const offered = types.map((decisionType) => ({ decisionType, isAvailable: true }));
    // The list may contain null, which has to be skipped before `decisionType` is read.
    const decisionsConfig = [null, ...offered];
    const campaign = { owner, campaignTemplate: { decisionsConfig } };
    const assignment = { isAuditorDecision, user, campaign } as unknown as Assignment;
    expect(moreDecisionsOf(assignment, me).map(({ text }) => text)).toEqual(texts);
  },
);
