/*
 * Builds a fixed list of sample transfer roles from pairs of name and description, and derives a
 * role's privileges from its display name alone.
 */
import type { TransferRole } from '../../src/app/lifecycle/transfer/transfer-role.ts';

/**
 * The position in this list sets the role's ID: the first entry gets 2001, the third 2003. An
 * entry inserted in the middle shifts the IDs of all entries after it.
 */
const jobs = [
  ['Accountant', 'Keeps the books of the harbor.'],
  ['Berth Planner', 'Decides where each ship lies.'],
  ['Boatswain', 'Leads the crew on deck.'],
  ['Cargo Surveyor', 'Inspects what comes in and goes out.'],
  [
    'Crane Operator',
    'Moves containers. <b>Needs a licence</b> & a check-up.<script>document.title=`broken`</script>',
  ],
  ['Customs Clerk', 'Clears goods with the authorities.'],
  ['Deck Cadet', ''],
  ['Dispatcher', 'Sends out tugs and pilots.'],
  ['Diver', 'Works on hulls and quay walls.'],
  ['Dock Clerk', 'Books arrivals at the docks.'],
  ['Dredger', 'Holds the fairway at its depth.'],
  ['Ferry Steward', 'Looks after the passengers.'],
  ['Forklift Driver', 'Stacks pallets in the sheds.'],
  ['Gate Guard', 'Admits trucks and visitors.'],
  ['Guest', 'Has no privileges at all.'],
  ['Lighthouse Keeper', 'Tends the lights and buoys.'],
  ['Network Engineer', 'Runs radio and cables.'],
  ['Night Watch', 'Patrols the piers after dark.'],
  ['Pilot', 'Brings ships in and out.'],
  ['Rigger', 'Fastens heavy loads.'],
  ['Sales Agent', 'Finds new shipping lines.'],
  ['Tug Captain', 'Commands a tug.'],
  ['Warehouse Lead', 'Answers for the sheds.'],
];

/** Roles to which users can be transferred. */
export const roles: TransferRole[] = jobs.map(([displayName, description], at) => ({
  id: 2001 + at,
  displayName,
  description,
}));

/**
 * Returns the privileges of a role. `privilegeType` is 0 for normal, 1 for virtual and 2 for asset
 * privileges.
 */
export function privilegesOf({ displayName }: TransferRole) {
  // Guest is matched by its exact name, so renaming that entry would give it the three privileges.
  const names = displayName === 'Guest' ? [] : [`${displayName} Desk`, 'VPN Access', 'Gate Card'];
  // The index becomes the type, so the order of the names matters: for Diver, 'Diver Desk' gets 0,
  // 'VPN Access' 1 and 'Gate Card' 2.
  return names.map((name, privilegeType) => ({ name, privilegeType }));
}
