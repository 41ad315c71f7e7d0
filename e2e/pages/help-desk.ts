/*
 * Lists help desk pages with the user who opens each. The first seven share a target user whose
 * `provenIn` equals `hdSessionId`; the page for alternative authentication gets a person without
 * either, and the rest store nothing.
 */
import type { PageToOpen } from '../fixture';

/**
 * `number` completes the last group of the GUID, which has ten zeros here, so it needs exactly two
 * digits: 11 gives `000000000011`.
 */
const person = (userId: string, number: number) => ({
  domain: 'HARBOR',
  userId,
  userGuid: `5c0e0000-0000-4000-8000-0000000000${number}`,
  email: `${userId}@harborline.test`,
});
const stored = {
  targetUser: { ...person('hugo.ivy', 11), provenIn: 'proof' },
  hdSessionId: 'proof',
  hdUserConnectors: [],
};

export default [
  // Without identity verification, "reset" only shows a message. help-desk.spec.ts checks its form.
  ...[
    'reset/user-selector',
    'change',
    'unenroll',
    'enroll-invite',
    'mapped-ids',
    'audit-logs',
    'account-info',
  ].map((page) => ({
    address: `/hd/${page}`,
    userId: 'gail.hunt',
    stored,
  })),
  {
    address: '/hd/reset/alternative-auth',
    userId: 'gail.hunt',
    stored: { targetUser: person('iris.jung', 12) },
  },
  { address: '/pm/account-info', userId: 'anna.reed' },
  { address: '/hd/batch-password-reset', userId: 'mia.nash' },
  { address: '/hd/batch-password-reset/create', userId: 'mia.nash' },
  { address: '/hd/batch-password-reset/72', userId: 'mia.nash' },
] satisfies PageToOpen[];
