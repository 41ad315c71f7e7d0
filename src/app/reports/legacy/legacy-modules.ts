/** Maps the `color` of a report module to the part of the application that has this color. */
export const moduleOfColor = {
  'ag-logo': 'ag',
  'gss-logo': 'gss',
  'password-logo': 'pm',
  'sso-logo': 'sso',
  'user-logo': 'lcm',
  primary: 'general',
};

/** A group of reports, which the list displays as a section. */
export interface LegacyReportModule {
  /**
   * Key of the module in `moduleReports`, in the catalogue and in the user's stored selection. If
   * it changes, a selection stored under the old ID finds no reports in the catalogue and is no
   * longer displayed.
   */
  id: string;
  /**
   * Also the prefix that is cut from report names, followed by a colon and a space, so it must
   * match the server's text exactly, including the case. If a report has exactly this name,
   * neither module prefix is cut.
   */
  name: string;
  /**
   * Second prefix to cut, tried after `name`: with "Governance", the name "Governance: Spring 2021
   * Overdue" ends up as "Overdue". The order matters, because cutting this one first would turn
   * "Access Governance: Open" into "Access Open".
   */
  shortName: string;
  /**
   * Limited to the keys of `moduleOfColor`, so looking up a module's color there can't fail. A new
   * color needs an entry in that map first.
   */
  color: keyof typeof moduleOfColor;
  /** Path of the icon, for `app-menu-icon`. */
  image: string;
}

// prettier-ignore
const rows: [id: string, name: string, shortName: string, LegacyReportModule['color'], icon: string][] = [
  ['executivesummary', 'Executive Summary', 'Executive', 'sso-logo', 'admin-roamwide'],
  ['ag', 'Access Governance', 'Governance', 'ag-logo', 'review-campaigns'],
  ['campaigns', 'Campaigns', 'Campaigns', 'ag-logo', 'review-campaigns'],
  ['ag3', 'Access Governance v2', 'Governance v2', 'ag-logo', 'review-campaigns'],
  ['campaigns3', 'Campaigns v2', 'Campaigns v2', 'ag-logo', 'review-campaigns'],
  ['sod', 'Sarbanes-Oxley Segregation of Duties (SoD)', 'SOX - SOD', 'ag-logo', 'review-campaigns'],
  ['roleassigned', 'Role Assigned', 'Role Assgined', 'user-logo', 'request-access'],
  ['rolemanaged', 'Roles Managed', 'Roles Managed', 'user-logo', 'request-access'],
  ['privilegeassigned', 'Privilege Assigned', 'Privilege Assgined', 'user-logo', 'request-access'],
  ['privilegegranting', 'Privilege Granting', 'Privilege Granting', 'user-logo', 'request-access'],
  ['privilegemanage', 'Privilege Management', 'Privilege', 'user-logo', 'request-access'],
  ['gss', 'Group Self-Service', 'GSS', 'gss-logo', 'gss'],
  ['delegation', 'Delegation', 'Delegation', 'user-logo', 'request-access'],
  ['sso', 'Single Sign-On', 'SSO', 'sso-logo', 'sso'],
  ['selfservice', 'Self-Service', 'Self-Service', 'password-logo', 'change-password'],
  ['helpdesk', 'Help Desk', 'Help Desk', 'password-logo', 'change-password'],
  ['enrollment', 'Enrollment', 'Enrollment', 'password-logo', 'change-password'],
  ['password', 'Password Management', 'Password', 'password-logo', 'change-password'],
  ['user', 'Lifecycle Management', 'Lifecycle', 'user-logo', 'request-access'],
  ['email', 'Email Processing', 'Email', 'password-logo', 'change-password'],
  ['termination', 'Termination', 'Termination', 'user-logo', 'request-access'],
  ['approve', 'Approve Requests', 'Approve', 'user-logo', 'approve-request'],
  ['web', 'Web API', 'Web API', 'primary', 'web-logo'],
  ['requestflow', 'Request flow', 'Request flow', 'user-logo', 'request-access'],
];

/** Modules in their displayed order. */
export const modules = rows.map(([id, name, shortName, color, icon]): LegacyReportModule => ({
  id,
  name,
  shortName,
  color,
  image: `main-menu/${icon}.svg`,
}));
