/*
 * Lists the approval addresses with the user who opens each one and, where a page depends on it,
 * the record stored beforehand.
 */
import type { PageToOpen } from '../fixture';

/** Stores only what a notification would store, because the page loads the rest. */
const request = (id: number, userId: string) => ({
  address: `/approver/requests/${id}`,
  userId,
  stored: { approverDetail: { request: { id }, isAdminMode: false, isAllowDurationChange: true } },
});
/**
 * Has the same id as the address that uses it, 1201, and supplies the name and status with it.
 */
const requestStatusDetail = {
  requestId: 1201,
  objectName: 'Customs Ledger',
  statusDisplayText: 'In Process',
};

export default [
  { address: '/approver/requests', userId: 'nora.park' },
  { address: '/approver/requests/edit?viewType=List&selectedView=Requestor', userId: 'nora.park' },
  request(1002, 'nora.park'),
  request(1101, 'olga.park'),
  request(1102, 'olga.park'),
  { address: '/approver/request-status', userId: 'nora.park' },
  { address: '/grantor/request-status/1201', userId: 'nora.park', stored: { requestStatusDetail } },
] satisfies PageToOpen[];
