import approvals from './samples/approvals.ts';
import campaigns from './samples/campaigns.ts';
import fulfilment from './samples/fulfilment.ts';
import governance from './samples/governance.ts';
import groups from './samples/groups.ts';
import helpDesk from './samples/help-desk.ts';
import lifecycle from './samples/lifecycle.ts';
import oldAssignments from './samples/old-assignments.ts';
import people from './samples/people.ts';
import personChanges from './samples/person-changes.ts';
import reports from './samples/reports.ts';
import sso from './samples/sso.ts';
import { reset } from './state.ts';

/**
 * Each module adds its samples to the shared data, such as requests, groups and users. Samples can
 * refer to those of previous modules, so the order matters. Data that only one module uses is a
 * `state` in the module's own file.
 */
const modules = [
  people,
  groups,
  lifecycle,
  approvals,
  personChanges,
  fulfilment,
  governance,
  oldAssignments,
  campaigns,
  helpDesk,
  sso,
  reports,
];

/** Replaces all data with the samples. */
export function resetToSamples() {
  reset();
  for (const enter of modules) enter();
}
