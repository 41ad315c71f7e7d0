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
 * Each module enters its samples into the stores that all share (`fileRequest`, `addGroup`, a person's fields),
 * and finds those of the modules before it. Data that is the module's alone is a `state` in the same file.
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

/** Forgets all that has happened, and enters the samples. */
export function resetToSamples() {
  reset();
  for (const enter of modules) enter();
}
