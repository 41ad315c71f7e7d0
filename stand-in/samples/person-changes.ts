/*
 * Attaches changes to requests that are already filed, and sets what their approval does to the
 * person. `wants` and `wantsMove` find a request by its fixed ID, store the change in its details
 * and set `onApproved`. The requests must therefore be filed before `enter` runs, or the lookup
 * finds nothing and `enter` throws.
 */
import type { RequestChanges } from '../../src/app/core/api/approver/request-record.ts';
import { knownPerson } from '../data/people.ts';
import { changeReports, saveProfile, setExpiration, userDataOf } from '../data/person-changes.ts';
import type { Person } from '../data/person.ts';
import { portraitOf } from '../data/portraits.ts';
import { profileOf } from '../data/profiles.ts';
import { findRequest } from '../data/requests.ts';
import { move, ouInfoOf, unitAt } from '../data/units.ts';
import { removeFromSteps } from '../data/workflow-steps.ts';

/** Adds the changes that are made if the sample requests are approved. */
export default function enter() {
  // This attribute is required but empty, and the user can't see it. So Victor Young's profile
  // can't be saved.
  Object.assign(profileOf(knownPerson('victor.young'))['badgeNumber'], {
    value: '',
    isRequired: true,
  });

  const tina = knownPerson('tina.vale');
  const hugo = knownPerson('hugo.ivy');
  wants(1007, tina, { newUserData: { ...userDataOf(tina), orgTitle: 'Senior Tug Captain' } });
  wants(1008, tina, reports(['jon.kane', 'kim.lane'], ['walt.zane']));
  wants(1009, tina, {
    workflowParticipationRemoval: [{ workflowDetailID: 1 }, { workflowDetailID: 4 }],
  });
  // Adds no changes, but makes the approval carry out those that the request was filed with.
  wants(1010, tina);
  // The profile data is Hugo Ivy's own at this moment, so the picture is what changes.
  wants(1104, hugo, {
    newUserData: userDataOf(hugo),
    newUserPicture: portraitOf(77).toString('base64'),
  });
  wants(1108, hugo, reports(['cora.diaz'], []));
  wantsMove(1006, tina, 'Finance');
  wantsMove(1012, tina, 'Operations');
  wantsMove(1109, hugo, 'R&D');
}

function wantsMove(id: number, person: Person, path: string) {
  const request = findRequest(id)!;
  const { onApproved } = request;
  request.details.ouInfo = ouInfoOf(person, unitAt(path));
  // Wraps the earlier callback, so whatever it did still happens, before the move.
  request.onApproved = (decision) => {
    onApproved?.(decision);
    move(person, unitAt(path));
  };
}

function reports(added: string[], removed: string[]): RequestChanges {
  const entryOf = (name: string) => ({ connectorId: 4, objectGUID: knownPerson(name).guid });
  return {
    guidsToChange: {
      directReportGuidsToAdd: added.map(entryOf),
      directReportGuidsToRemove: removed.map(entryOf),
    },
  };
}

function wants(id: number, person: Person, more: RequestChanges = {}) {
  const request = findRequest(id)!;
  // The details and the callback below share this merged object. On equal keys, `more` wins over
  // what was filed.
  const changes = (request.details.changes = { ...request.details.changes, ...more });
  // Replaces an earlier callback, unlike `wantsMove`. For a request that needs both, call `wants`
  // first.
  request.onApproved = () => {
    const { newUserData, newUserPicture: picture, guidsToChange, connectorsIds = [] } = changes;
    if (newUserData) saveProfile(person, { ...newUserData, picture });
    if (guidsToChange) changeReports(person, guidsToChange);
    removeFromSteps(person, changes.workflowParticipationRemoval ?? []);
    for (const { connectorId, expires, expirationDate } of connectorsIds) {
      // An account that doesn't expire gives false here, which becomes `undefined`, so no date is
      // passed.
      setExpiration(person, [connectorId], (expires && expirationDate) || undefined);
    }
  };
}
