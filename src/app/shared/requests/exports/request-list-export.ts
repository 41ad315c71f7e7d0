/*
 * Defines the title and the columns for exports of the request list. The spreadsheet and the PDF
 * share the cells in `ownCells` and then add their own columns about the requester and the target.
 * `sheetRow` turns one request into a record of plain texts, while `listColumns` returns column
 * definitions whose name cells can include pictures, so those must be loaded first.
 */
import type { RequestCategory } from '../../../core/api/approver/approver-state';
import type { ApproverFilterMetadata } from '../../../core/api/approver/approver-filter';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { toPrintedDate } from '../../../core/formats/dates';
import { plainText } from '../../../core/formats/plain-text';
import type { PdfColumn } from '../../../core/export/pdf-table';
import { RequestStatus } from '../../../core/constants/request-status';
import { accountOf } from '../../people/person-name';
import { fullName, type Pictures } from './list-document';

/** Returns the title of the exported list, which is also the file name. */
export function listTitle(
  { type, itemType, onlyFlagged }: ApproverFilterMetadata,
  categories: readonly RequestCategory[],
) {
  // Both values must match, since the comparison is strict. With no match, the title names no
  // category.
  const category = categories.find((each) => each.type === type && each.itemType === itemType);
  // Adds a plain "s", so "Add Privilege" becomes "Add Privileges". The category names must be
  // singular for this to read well.
  const kind = category ? ` - ${category.friendlyTypeName}s` : '';
  return `Quillon Approve Requests${kind}${onlyFlagged ? ' (Only flagged)' : ''}`;
}

/**
 * Uses `||`, so an empty account also falls back to the name of the group.
 */
const target = ({ targetUser, targetGroup }: ApproverRequest) =>
  accountOf(targetUser) || targetGroup?.groupName;

type Cell = (request: ApproverRequest) => string | undefined;

/**
 * A change here affects both formats. Every status other than IN_PROGRESS is shown as "Delayed".
 */
const ownCells: [string, Cell][] = [
  ['Requested Item', ({ name }) => name],
  ['Description', ({ description }) => plainText(description)],
  ['Status', ({ status }) => (status === RequestStatus.IN_PROGRESS ? 'In-process' : 'Delayed')],
  ['Submit Date', ({ submitDate }) => toPrintedDate(submitDate)],
  ['Type', ({ typeFriendlyName }) => typeFriendlyName],
  ['Requestor User', ({ submittingUser }) => accountOf(submittingUser)],
];

const sheetCells: [string, Cell][] = [
  ...ownCells,
  ['Requestor Full Name', ({ submittingUser }) => submittingUser?.displayName],
  ['Requestor Email', ({ submittingUser }) => submittingUser?.email],
  ['Target User/Group', target],
  ['Target Full Name', ({ targetUser }) => targetUser?.displayName],
  ['Target Email', ({ targetUser }) => targetUser?.email],
];

export function sheetRow(request: ApproverRequest) {
  // The titles become the keys of the record, so they must be unique: a repeated title would
  // overwrite the earlier cell.
  return Object.fromEntries(sheetCells.map(([title, cell]) => [title, cell(request)]));
}

export function listColumns(pictures: Pictures): PdfColumn<ApproverRequest>[] {
  const columns: [string, PdfColumn<ApproverRequest>['cell']][] = [
    ...ownCells,
    ['Requestor Full Name', ({ submittingUser }) => fullName(submittingUser, pictures)],
    ['Requestor Email', ({ submittingUser }) => submittingUser?.email],
    ['For User/Group', target],
    ['For Full Name', ({ targetUser }) => fullName(targetUser, pictures)],
    ['For Email', ({ targetUser }) => targetUser?.email],
  ];
  // The widths add up to just under the full page: 2.5% + 11 × 8.86% = 99.96%. Adding or removing
  // a column means working out the shares again. The row number starts at 1 because `at` counts
  // from 0.
  return [
    { title: '#', width: '2.5%', alignment: 'center', cell: (_, at) => at + 1 },
    ...columns.map(([title, cell]) => ({ title, width: '8.86%', cell })),
  ];
}
