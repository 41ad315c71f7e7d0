/*
 * Lists the privileges of a user and removes the selected ones, at once or by request. The access
 * data knows privileges by name while the client selects them by ID, and entryOf() connects the
 * two in both routes. A removal translates the IDs into names and passes lifecycleAction() an
 * effect that filters the privilege list.
 */
import { JobType } from '../../src/app/core/constants/job-types.ts';
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import type {
  ActivePrivilege,
  RemovalItem,
} from '../../src/app/lifecycle/access/remove-access.service.ts';
import { accessesOf } from '../data/access.ts';
import { daysFromNow, NO_EXPIRATION } from '../data/dates.ts';
import { findPerson } from '../data/people.ts';
import { lifecycleAction } from '../lifecycle-action.ts';
import { route } from '../router.ts';
import { nextId, state } from '../state.ts';

interface Removal {
  privilegeItems: RemovalItem[];
  justification: string;
  updateDateTime: string;
  isAdmin: boolean;
  targetDomain: string;
  targetUserId: string;
}

/**
 * Maps privilege names to their IDs and icons. It grows while the program runs, so it has to be
 * read through catalog() each time.
 */
const catalog = state(
  () =>
    new Map([
      ['VPN Access', { id: 901, icon: 'vpn' }],
      ['Harbour Ledger', { id: 911, icon: 'book-open-variant' }],
      ['Gate Card', { id: 912, icon: 'badge-account' }],
      ['Radio', { id: 913, icon: 'radio-handheld' }],
      ['Payroll', { id: 914, icon: 'cash' }],
      ['Fuel Card', { id: 915, icon: 'gas-station' }],
    ]),
);

/**
 * Returns the catalog entry of a privilege. Adds an entry if the privilege isn't in the sample
 * data.
 */
function entryOf(name: string) {
  // The new ID is stored right away. The removal route must get the same ID for a name as the list
  // did, or the selection would match nothing.
  if (!catalog().has(name)) catalog().set(name, { id: nextId(), icon: 'key' });
  return catalog().get(name)!;
}

export default [
  route('GET', '/vond/api/lcm/assignedPrivileges', ({ query }) => {
    const person = findPerson(`${query.domain}/${query.userId}`);
    if (!person) return new Response(null, { status: 404 });
    // The search is case-sensitive and matches any part of the name.
    return accessesOf(person)
      .privilegeList.filter(({ name }) => name.includes(query.searchInput ?? ''))
      .map(({ name, privilegeType }): ActivePrivilege => {
        const { id, icon } = entryOf(name);
        // For person number 12 and ID 901, the request ID is 1,200,901, and the submit date lies
        // 31 days back, as 901 % 300 is 1. Request IDs stay distinct between people while
        // privilege IDs are below 100,000.
        return {
          privilegeId: id,
          requestID: person.number * 100_000 + id,
          objectName: name,
          objectImageFile: `${icon}.svg`,
          resourceName: 'Harbor Systems',
          // The submit date of "Harbour Ledger" is unknown.
          submitDate: id === 911 ? NO_EXPIRATION : daysFromNow(-30 - (id % 300)),
          typeText: ['Normal', 'Virtual', 'Asset'][privilegeType],
        };
      });
  }),

  route('POST', '/vond/api/lcm/removeaccess', (call) => {
    const { privilegeItems, justification, updateDateTime, ...removal } = call.body as Removal;
    const target = findPerson(`${removal.targetDomain}/${removal.targetUserId}`);
    if (!target) return new Response(null, { status: 404 });
    const accesses = accessesOf(target);
    // Starts from what the user has, so selected IDs that they don't hold are ignored and
    // duplicates have no effect.
    const names = accesses.privilegeList
      .map(({ name }) => name)
      .filter((name) => privilegeItems.some(({ privilegeID }) => privilegeID === entryOf(name).id));
    if (!names.length) return { responseCode: -1, message: 'No privilege was selected.' };
    // The row names all removed privileges but carries only the first selected ID. That item
    // exists, because names would be empty without a selection.
    return lifecycleAction(call, {
      target,
      isDirect: removal.isAdmin,
      jobType: JobType.REMOVE_ACCESS,
      row: {
        type: RequestType.REMOVE,
        itemType: RoutableItemType.privilege,
        vondRequestType: RequestKind.Privilege,
        typeFriendlyName: 'Remove Privilege',
        name: names.join(', '),
        privilegeId: privilegeItems[0].privilegeID,
        justification,
        ...(updateDateTime && { effectiveDate: updateDateTime }),
      },
      effect: () => {
        // Filters the list as it is when the effect runs, not as it was when the request came in.
        // Privileges added in between are kept.
        accesses.privilegeList = accesses.privilegeList.filter(({ name }) => !names.includes(name));
      },
    });
  }),
];
