import type { PageToOpen } from './fixture';
import approvals from './pages/approvals';
import campaigns from './pages/campaigns';
import fulfilment from './pages/fulfilment';
import governance from './pages/governance';
import groupPeople from './pages/group-people';
import groups from './pages/groups';
import helpDesk from './pages/help-desk';
import lifecycle from './pages/lifecycle';
import password from './pages/password';
import reports from './pages/reports';
import shell from './pages/shell';
import signin from './pages/signin';
import sso from './pages/sso';

/** All addresses that can be opened directly. Each module has its own list. */
export const pages: PageToOpen[] = [
  ...approvals,
  ...campaigns,
  ...fulfilment,
  ...governance,
  ...groups,
  ...groupPeople,
  ...helpDesk,
  ...lifecycle,
  ...password,
  ...reports,
  ...shell,
  ...signin,
  ...sso,
];
