/*
 * Defines the individually described people of the sample company as plain data. Each entry starts
 * from the base fields that one helper returns, and most entries then add what sets the person
 * apart, such as a menu, MFA methods, account states or a risk. Longer menus are put together from
 * shared lists of menu IDs, so a change to such a list reaches everyone whose entry spreads it.
 * Managers are given as strings like 'nora.park', which link the entries into a tree with Nora
 * Park at the top. Nothing here checks these strings, so they must be kept in step with the people
 * they name.
 */
import { MenuId } from '../../src/app/core/constants/menu-ids.ts';
import { passwordEntries, usualEntries, usualEntriesWithMfa, type PersonSample } from './person.ts';

/**
 * Goes into the menus of Nora Park and Otto Quinn, the same two users whom `lifecycleAction` names
 * as approvers. Entries added here therefore show up for both of them, but for nobody else in this
 * list.
 */
const lifecycle = [
  MenuId.ENABLE_ACCOUNT_ADMIN,
  MenuId.DISABLE_ACCOUNT_ADMIN,
  MenuId.DELETE_ACCOUNT_ADMIN,
  MenuId.REMOVE_ACCESS,
  MenuId.UPDATE_PROFILE,
  MenuId.UPDATE_DIRECT_REPORTS,
  MenuId.MOVE_OU,
  MenuId.WORKFLOW_PARTICIPATION,
  MenuId.CHANGE_ACCOUNT_EXPIRATION,
  MenuId.BATCH_CHANGE_ACCOUNT_EXPIRATION,
  MenuId.RE_HIRE,
  MenuId.SIMPLE_TRANSFER_USER,
];
/**
 * Nora Park alone gets the whole list. Anna Reed and Ben Cole each name a single one of these
 * entries directly, renaming for her and deleting for him, so their menus don't follow changes
 * made here.
 */
const groups = [
  MenuId.GROUP_SELFSERVICE_REQUEST_DELETE_GROUP,
  MenuId.GROUP_SELFSERVICE_REQUEST_RENAME_GROUP,
  MenuId.GROUP_SELFSERVICE_REQUEST_CHANGE_GROUP_EXPIRATION,
  MenuId.GROUP_SELFSERVICE_REQUEST_ADD_OWNERS,
  MenuId.GROUP_SELFSERVICE_REQUEST_REMOVE_OWNERS,
  MenuId.GROUP_SELFSERVICE_REQUEST_ADD_MEMBERS,
  MenuId.GROUP_SELFSERVICE_REQUEST_REMOVE_MEMBERS,
];
/**
 * Shared by Gail Hunt and Mia Nash, whose entries differ only in number and name. Keeping one list
 * ensures that the two agents have identical menus.
 */
const helpDesk = [
  MenuId.HELPDESK_UNLOCK_USER,
  MenuId.HELPDESK_QUICK_CHANGE_PASSWORD,
  MenuId.HELPDESK_CHANGE_PASSWORD,
  MenuId.BATCH_PASSWORD_RESET,
  MenuId.HELPDESK_VERIFY_USER,
  MenuId.HELPDESK_INVITE_USER,
  MenuId.HELPDESK_VIEW_AUDIT_LOGS,
  MenuId.HELPDESK_ACCOUNT_INFO,
  MenuId.HELPDESK_VIEW_MAPPED_IDS,
  MenuId.UNENROLL_USER,
];
/**
 * Numbers of authentication methods, offered to Dan Eng only. The list includes 9 and 2, which his
 * entry requires; the other entries that set both fields likewise offer whatever they require.
 */
const oneOfEachKind = [9, 2, 0, 1, 7, 4, 8, 11, 21, 22, 23, 13, 26, 20, 19, 16, 14, 15, 27];

/** Staff of the sample company. The numbers from 30 to 5029 belong to the generated users. */
export const staff: PersonSample[] = [
  {
    ...staffMember(1, 'Anna Reed', 'Crane Planner', 'Operations', 'nora.park'),
    menu: [...usualEntries, MenuId.GROUP_SELFSERVICE_REQUEST_RENAME_GROUP],
    risk: 12,
  },
  {
    ...staffMember(2, 'Ben Cole', 'Customs Clerk', 'Customs', 'nora.park'),
    menu: [...usualEntries, MenuId.GROUP_SELFSERVICE_REQUEST_DELETE_GROUP],
    entriesWithMfa: [
      ...usualEntriesWithMfa,
      MenuId.CHANGE_PASSWORD_SELF,
      MenuId.GROUP_SELFSERVICE_REQUEST_DELETE_GROUP,
    ],
    mfaMethods: { required: [0, 13], offered: [0, 13] },
  },
  {
    ...staffMember(3, 'Cora Diaz', 'Trainee', 'Operations', 'anna.reed'),
    mfaMethods: { required: [0], offered: [0, 1, 13, 21], isEnrolled: false },
  },
  {
    ...staffMember(4, 'Dan Eng', 'Network Engineer', 'IT', 'otto.quinn'),
    passwordless: 'required',
    mfaMethods: { required: [9, 2], offered: oneOfEachKind },
  },
  { ...staffMember(5, 'Eva Fox', 'Accountant', 'Finance', 'nora.park'), passwordless: 'allowed' },
  {
    ...staffMember(6, 'Finn Gray', 'Forklift Driver', 'Operations', 'anna.reed'),
    accounts: { 4: 'locked', 1: 'locked', 9: 'stuck' },
  },
  {
    ...staffMember(7, 'Leo Moss', 'Night Watch', 'Security', 'nora.park'),
    isPasswordRefused: true,
    risk: 'secret',
  },
  {
    ...staffMember(8, 'Vera West', 'Visitor Desk', 'Security', 'leo.moss'),
    menu: passwordEntries,
    accounts: { 1: 'none', 9: 'none' },
    risk: 0,
  },
  {
    ...staffMember(9, 'Gail Hunt', 'Help Desk Agent', 'IT', 'otto.quinn'),
    menu: [...usualEntries, ...helpDesk],
  },
  {
    ...staffMember(10, 'Mia Nash', 'Help Desk Agent', 'IT', 'otto.quinn'),
    menu: [...usualEntries, ...helpDesk],
  },
  staffMember(11, 'Hugo Ivy', 'Pilot', 'Operations', 'anna.reed'),
  {
    ...staffMember(12, 'Iris Jung', 'Surveyor', 'Operations', 'anna.reed'),
    mfaMethods: { isEnrolled: false },
  },
  {
    ...staffMember(13, 'Jon Kane', 'Rigger', 'Operations', 'anna.reed'),
    atHelpDesk: 'needs no verification',
  },
  { ...staffMember(14, 'Kim Lane', 'Diver', 'Operations', 'anna.reed'), atHelpDesk: 'refused' },
  {
    ...staffMember(15, 'Nora Park', 'Harbor Master', 'Management'),
    menu: [...usualEntries, MenuId.APPROVE, MenuId.APPROVE_ADMIN, ...lifecycle, ...groups],
    isWorkflowAdmin: true,
  },
  {
    ...staffMember(16, 'Otto Quinn', 'Head of IT', 'IT', 'nora.park'),
    menu: [...usualEntries, MenuId.APPROVE, ...lifecycle],
    risk: 82,
  },
  {
    ...staffMember(17, 'Olga Park', 'Compliance Officer', 'Compliance', 'nora.park'),
    menu: [...usualEntries, MenuId.APPROVE, MenuId.AG3_CAMPAIGN],
  },
  {
    ...staffMember(18, 'Pia Ross', 'Team Lead', 'Customs', 'nora.park'),
    menu: [...usualEntries, MenuId.APPROVE],
  },
  {
    ...staffMember(19, 'Owen Park', 'Auditor', 'Compliance', 'olga.park'),
    menu: [...usualEntries, MenuId.AG3_CAMPAIGN, MenuId.REPORTS_V2, MenuId.REPORTS],
  },
  {
    ...staffMember(20, 'Rita Shaw', 'Auditor', 'Compliance', 'olga.park'),
    menu: [...usualEntries, MenuId.AG3_CAMPAIGN],
  },
  {
    ...staffMember(21, 'Tina Vale', 'Tug Captain', 'Operations', 'anna.reed'),
    accounts: { 1: 'locked', 9: 'none' },
    risk: 47,
  },
  staffMember(22, 'Zoë Müller', 'Translator', 'Management', 'nora.park'),
  { ...staffMember(23, 'Dora Dell', 'Former Pilot', 'Operations', 'anna.reed'), disabled: true },
  { ...staffMember(24, 'Paul Blank', 'Dredger', 'Operations', 'anna.reed'), photo: 'missing' },
  {
    ...staffMember(25, 'Fay Lure', 'Photographer', 'Management', 'nora.park'),
    photo: 'unreadable',
  },
  staffMember(26, 'Max Mercer', 'Group Collector', 'IT', 'otto.quinn'),
  staffMember(27, 'Mark Upton', 'Web Editor', 'IT', 'otto.quinn'),
  staffMember(28, 'Vic Stone', 'Crew Pool Manager', 'Operations', 'nora.park'),
  {
    ...staffMember(29, 'Tide Gauge', 'Service Account', 'IT', 'otto.quinn'),
    isServiceAccount: true,
  },
  {
    ...staffMember(6001, 'Paul Quinn', 'Head of Compliance', 'Compliance', 'nora.park'),
    menu: [...usualEntries, MenuId.APPROVE, MenuId.APPROVE_ADMIN, MenuId.AG3_CAMPAIGN],
    isWorkflowAdmin: true,
  },
  {
    ...staffMember(6002, 'Ursula West', 'Tug Engineer', 'Operations', 'tina.vale'),
    disabled: true,
  },
  staffMember(6003, 'Victor Young', 'Deck Cadet', 'Operations', 'tina.vale'),
  staffMember(6004, 'Walt Zane', 'Boatswain', 'Operations', 'tina.vale'),
  staffMember(6005, 'Xena Abbot', 'Tug Mate', 'Operations', 'tina.vale'),
  {
    ...staffMember(6006, 'Rosa Stone', 'Dock Clerk', 'Operations', 'nora.park'),
    domain: 'DOCKS',
    photo: 'missing',
  },
];

/**
 * Returns the base fields of one entry. This must stay a function declaration: it is hoisted, so
 * the array above can call it while the module loads. A `const` with an arrow function in this
 * place would not be initialized yet, and loading would throw. A new number must not be taken by
 * another entry and must stay out of the generated range, which is why the list jumps from 29 to
 * 6001.
 */
function staffMember(
  number: number,
  displayName: string,
  title: string,
  department: string,
  manager?: string,
) {
  // Entries spread this object first, so a field that they repeat afterwards wins over the value
  // from here. Without a fifth argument, as for Nora Park, `manager` is present but undefined.
  // Some people need nothing more: for Hugo Ivy, this object is the whole entry.
  return { number, displayName, title, department, manager };
}
