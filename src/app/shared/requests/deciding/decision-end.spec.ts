/*
 * Checks that `acceptedAlert` turns confetti on for the "Approve" label and off for three other
 * decisions.
 */
import { expect, it } from 'vitest';
import type { ActionLabel } from './action-labels';
import { acceptedAlert } from './decision-end';

it.each<[ActionLabel, boolean]>([
  ['Approve', true],
  ['Deny', false],
  ['Revoke', false],
  ['Remind', false],
])('celebrates only approvals: %s', (label, hasConfetti) => {
  expect(acceptedAlert(label, { title: 'VPN', lines: [], rows: [] })).toMatchObject({
    hasConfetti,
  });
});
