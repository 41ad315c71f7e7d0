/*
 * Lists the addresses of both generations of assignment pages. The older detail pages get a
 * complete record stored beforehand, while the newer edit page gets a draft that names the
 * assignments to edit.
 */
import type { PageToOpen } from '../fixture';

/**
 * Serves as both submitter and target of the older assignments.
 */
const hugo = { domain: 'HARBOR', userId: 'hugo.ivy', displayName: 'Hugo Ivy' };
/** Stores the same record as the list of legacy assignments. */
const oldAssignment = (requestId: number, assignmentTaskId: number, more: object = {}) => ({
  address: `/ag/v2/assignments/${requestId}`,
  userId: 'rita.shaw',
  stored: {
    approverDetail: {
      request: {
        ...{ requestId, name: 'Payroll Admin', vondRequestType: 'agassignment', type: 53 },
        ...{ submittingUser: hugo, targetUser: hugo, description: '<b>Changes</b> salaries.' },
        agData: { assignmentTaskId, isAuditorAssignment: true, projectName: 'Summer Review' },
        ...more,
      },
      isAdminMode: false,
    },
  },
});

/**
 * Offers 801 and 803 together. The key ends in a space, which is part of it.
 */
const manyOfferedByList = {
  key: 'Many of /ag/v3/assignments ',
  values: {
    offered: { value: { ids: [801, 803], campaign: 'Autumn Access', filterWords: '' } },
  },
};

/**
 * In 722 the additional values are spread last, so type 37 replaces 53 and the target user is
 * cleared.
 */
export default [
  { address: '/ag/v2/assignments', userId: 'olga.park' },
  {
    address: '/ag/v2/assignments/edit?viewType=Details&selectedView=Requestor',
    userId: 'olga.park',
  },
  oldAssignment(721, 651),
  oldAssignment(722, 652, { type: 37, routableItemID: 902, targetUser: undefined }),
  { address: '/ag/v3/assignments', userId: 'olga.park' },
  {
    address: '/ag/v3/assignments/edit',
    userId: 'olga.park',
    stored: { drafts: [manyOfferedByList] },
  },
  { address: '/ag/v3/assignments/801', userId: 'olga.park' },
] satisfies PageToOpen[];
