/*
 * Builds the tables that go into the PDFs of requests and access reviews. Each exported table
 * function lists its columns as title, width and cell, and `table` turns them into the form that
 * `pdfTable` expects, with one shared margin. Cells with people don't contain a picture but refer
 * to it by key. The keys from `approverKey` and `memberKey` must therefore match those under which
 * the caller stored the pictures.
 */
import type {
  RequestedMember,
  RequestedMembership,
} from '../../../core/api/approver/group-requests';
import type {
  RequestForm,
  RolePrivilege,
  WorkflowItem,
} from '../../../core/api/approver/request-details';
import { toPrintedDate } from '../../../core/formats/dates';
import { plainText } from '../../../core/formats/plain-text';
import type { PdfContent, PdfMargin } from '../../../core/export/pdf-document';
import { pdfTable, pictureCell, type PdfColumn } from '../../../core/export/pdf-table';
import { personKey } from '../../../core/session/access-token';

/** Step of an approval route, with the approver's domain separated from the user ID. */
export type RouteStep = WorkflowItem & { approverDomain?: string };

/** Record with the data of an access review campaign. */
export interface AttestationItem {
  /** "Ag" is "access governance". */
  agData: {
    projectName?: string;
    projectDescription?: string;
    dateCompleted?: string;
    projectEndDate?: string;
    isAuditorAssignment: boolean;
  };
}

/**
 * Only tells the cells whether a picture exists under a key. The document itself must be given the
 * same pictures.
 */
type Pictures = Readonly<Record<string, string>>;

const CELL_MARGIN: PdfMargin = [12, 24, 0, 24];

/** Returns a table for a PDF. The widths of the columns are percentages. */
function table<Row>(
  rows: readonly Row[],
  columns: [title: string, width: number, cell: PdfColumn<Row>['cell']][],
) {
  // Turns a number such as 12.5 into "12.5%". The columns of a table should add up to no more than
  // 100.
  const described = columns.map(([title, width, cell]) => ({ title, width: `${width}%`, cell }));
  return pdfTable(rows, described, CELL_MARGIN);
}

/**
 * Returns a table cell with a user's picture and name. The PDF must contain the picture under the
 * name `key`, and a picture named "neutral" for users without their own.
 */
function nameCell(name: string | undefined, key: string, pictures: Pictures): PdfContent {
  // A key without a picture must not reach the document, since there would be no image of that
  // name. A missing name is printed as an empty text.
  return pictureCell(
    { image: pictures[key] ? key : 'neutral', width: 48, margin: [0, 12, 12, 12] },
    { text: name ?? '', fontSize: 12, margin: [6, 24, 0, 12] },
    [12, 0, 0, 0],
  );
}

/**
 * `RouteStep` keeps the domain apart from the user ID because the key needs both.
 */
export const approverKey = ({ approverDomain, approverUserId }: RouteStep) =>
  personKey(approverDomain, approverUserId);

/**
 * The widths fill the page: 5 + 20 + 6 × 12.5 = 100.
 */
export function getWorkflowsObject(workflows: readonly RouteStep[], pictures: Pictures) {
  return table(workflows, [
    ['Route order', 5, ({ routeOrder }) => routeOrder],
    ['Name', 20, (step) => nameCell(step.approverDisplayName, approverKey(step), pictures)],
    ['User ID', 12.5, ({ approverUserId }) => approverUserId],
    ['Email', 12.5, ({ approverEmail }) => approverEmail],
    ['Location', 12.5, ({ approverLocation }) => approverLocation],
    ['Department', 12.5, ({ approverDept }) => approverDept],
    ['Company', 12.5, ({ approverOrg }) => approverOrg],
    ['Manager', 12.5, ({ approverManager }) => approverManager],
  ]);
}

/**
 * Handed directly to `section`, which passes nothing but the rows, so any further parameter would
 * have to be optional.
 */
export function getRolePrivilegesObject(privileges: readonly RolePrivilege[]) {
  return table(privileges, [
    ['Name', 25, ({ privilegeName }) => privilegeName],
    ['Resource', 25, ({ resourceName }) => resourceName],
    ['Type', 25, ({ typeText }) => typeText],
    ['Owner', 25, ({ owner }) => owner],
  ]);
}

/**
 * Prints one row per answer and repeats the name of the form in each. Without a `Form` the table
 * has no rows, so callers check for that first.
 */
export function getFormDataObject({ Form }: RequestForm) {
  return table(Form?.Answers ?? [], [
    ['Form Name', 33, () => Form?.FormName],
    ['Key', 33, ({ Name }) => Name],
    ['Value', 33, ({ Answer }) => Answer],
  ]);
}

/**
 * Prefers the `objectGUID`, and uses the domain and user ID if it is missing or empty. For
 * example, HARBOR and otto.quinn give "harbor/otto.quinn". `groupSections` stores the pictures
 * under this same key, so change it only here.
 */
export const memberKey = ({ domain, userId, objectGUID }: RequestedMember) =>
  objectGUID || personKey(domain, userId);

export function getMembersObject(members: readonly RequestedMember[], pictures: Pictures) {
  return table(members, [
    ['Name', 12.5, (member) => nameCell(member.displayName, memberKey(member), pictures)],
    ['User ID', 12.5, ({ displayText }) => displayText],
    ['Email', 12.5, ({ email }) => email],
    ['UPN name', 12.5, ({ userLogonName }) => userLogonName],
    ['Location', 12.5, ({ location }) => location],
    ['Department', 12.5, ({ department }) => department],
    ['Company', 12.5, ({ organization }) => organization],
    ['Manager', 12.5, ({ objectManager }) => objectManager?.displayName],
  ]);
}

/** Owners have the same columns as members. */
export const getOwnersObject = getMembersObject;

/**
 * Returns a table of groups. If `pictures` contains the `image` of a group, that icon is displayed
 * next to the name.
 */
export function getMembershipsObject(
  memberships: readonly (Partial<RequestedMembership> & { image?: string })[],
  pictures: Pictures = {},
) {
  // Unlike people, groups without an icon get no neutral picture: the name is plain text with the
  // margin of the other cells. That is the case for all groups when `pictures` is left out, as in
  // the PDF of a request. A missing creation date leaves its cell blank. The expiration date
  // counts only if `hasExpiration` is set; otherwise the cell says "Never", whatever the date. A
  // count of -1 is left blank, but 0 is passed on as a number.
  return table(memberships, [
    [
      'Name',
      12.5,
      ({ name, image = '' }) =>
        pictures[image]
          ? nameCell(name, image, pictures)
          : { text: name ?? '', fontSize: 12, margin: CELL_MARGIN },
    ],
    ['Type', 12.5, ({ groupTypeFriendlyName }) => groupTypeFriendlyName],
    ['Domain', 12.5, ({ domain }) => domain],
    ['Description', 12.5, ({ description }) => description],
    ['Creation Date', 12.5, ({ createdDate }) => createdDate && toPrintedDate(createdDate)],
    [
      'Expiration Date',
      12.5,
      ({ hasExpiration, expirationDateTime }) =>
        hasExpiration ? toPrintedDate(expirationDateTime) : 'Never',
    ],
    ['Email', 12.5, ({ email }) => email],
    ['Number of members', 12.5, ({ memberCount }) => (memberCount === -1 ? '' : memberCount)],
  ]);
}

/**
 * Not the function of the same name in item-list-export.service.ts, which adds columns about
 * people to any list. This one has five fixed columns of 20% each and reads nothing but `agData`.
 */
export function getApproverObject(items: readonly AttestationItem[]) {
  return table(items, [
    ['Requested/Attested Item', 20, ({ agData }) => agData.projectName],
    ['Description', 20, ({ agData }) => plainText(agData.projectDescription)],
    ['Completed Date', 20, ({ agData }) => toPrintedDate(agData.dateCompleted)],
    ['End Date', 20, ({ agData }) => toPrintedDate(agData.projectEndDate)],
    ['Is auditor?', 20, ({ agData }) => (agData.isAuditorAssignment ? 'Yes' : 'No')],
  ]);
}
