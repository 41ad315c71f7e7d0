/*
 * Lists the fulfilment addresses with the user for each, and stores a complete request for the
 * detail page.
 */
import type { PageToOpen } from '../fixture';

/**
 * Its requestId has to match the 602 in the address. The inner objects only group the properties,
 * and spreading them gives one flat record.
 */
const tablet = {
  ...{
    requestId: 602,
    routableItemID: 913,
    name: 'Grant- Tablet',
    vondRequestType: 'grantoritems',
  },
  ...{ type: 0, itemType: 0, privilegeType: 2, submitDate: '2026-01-05T10:00:00Z' },
  submittingUser: { domain: 'HARBOR', userId: 'anna.reed', displayName: 'Anna Reed' },
  targetUser: { domain: 'HARBOR', userId: 'hugo.ivy', displayName: 'Hugo Ivy' },
};

export default [
  { address: '/grantor/list', userId: 'paul.quinn' },
  { address: '/approver/requesttypes', userId: 'olga.park' },
  {
    address: '/grantor/detail/602',
    userId: 'olga.park',
    stored: { approverDetail: { request: tablet, isAdminMode: false } },
  },
  { address: '/grantor/users', userId: 'nora.park' },
  { address: '/grantor/user-contact-info', userId: 'nora.park' },
] satisfies PageToOpen[];
