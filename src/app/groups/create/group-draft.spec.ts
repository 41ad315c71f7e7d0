/*
 * Checks how the group draft stores people and when it deletes them, using the real service and
 * its storage. Each test removes the stored data when it ends, because the storage can outlive the
 * service instance.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it, onTestFinished } from 'vitest';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { GroupDraft } from './group-draft';
import { emptyProperties } from './group-properties';

// The members' photos add up to 200 × 100,000 = 20 million characters, so the first attempt to
// store them throws and the second omits the images. The two owners' photos fit.
it('stores users without photos if the photos exceed the storage limit', () => {
  const draft = TestBed.inject(GroupDraft);
  onTestFinished(() => draft.removeTempStorageData());
  const people = Array.from({ length: 200 }, (_, at) => ({ domain: 'HARBOR', userId: `u${at}` }));
  const withPhotos = people.map((person) => ({ ...person, image: 'A'.repeat(100_000) }));

  draft.storeOwners(withPhotos.slice(0, 2));
  draft.storeMembers(withPhotos);
  expect(draft.owners()[1].image).toHaveLength(100_000);
  // The first two users are owners, so they aren't stored as members. `members()` puts them back
  // in front, which keeps the order.
  expect(draft.members().map(({ userId }) => userId)).toEqual(people.map(({ userId }) => userId));
});

it('includes the current owners as members, and keeps directly selected members', () => {
  const draft = TestBed.inject(GroupDraft);
  onTestFinished(() => draft.removeTempStorageData());
  const [nora, ada, arne, hugo, iris] = ['nora', 'ada', 'arne', 'hugo', 'iris'].map((userId) => ({
    domain: 'HARBOR',
    userId,
  }));
  const members = () => draft.members().map(({ userId }) => userId);
  draft.storeOwners([nora, ada, iris]);
  expect(members()).toEqual(['nora', 'ada', 'iris']);

  // The user adds Hugo and removes Iris.
  draft.storeMembers([nora, ada, hugo]);
  // Storing the members recorded Hugo as a direct member and Iris as a removed owner. Of the new
  // owners, only Nora and Arne are therefore added in front of Hugo.
  draft.storeOwners([nora, arne, iris, hugo]);
  expect(members()).toEqual(['nora', 'arne', 'hugo']);
  // Storing the unchanged list must not turn Arne into a direct member. Hugo stays one, although
  // he is now an owner too.
  draft.storeMembers(draft.members());
  draft.storeOwners([nora]);
  expect(members()).toEqual(['nora', 'hugo']);
});

const propertiesWith = (connectorID: number, groupType: number, container: string) => ({
  ...emptyProperties(),
  selectedConnector: { connectorID, connectorName: '' },
  selectedGroupType: { groupType, groupTypeDesc: '' },
  selectedOU: { distinguishedName: container, canonicalName: container },
});

const selectionCounts = (draft: GroupDraft) =>
  [draft.owners(), draft.members(), draft.memberships()].map(({ length }) => length);

// Each row contains the changed property, the new properties, and the expected counts of owners,
// members and nested groups. The draft starts with connector 4, type 3 and container Staff.
it.each([
  ['container', propertiesWith(4, 3, 'Docks'), [1, 1, 1]],
  ['type', propertiesWith(4, 2, 'Staff'), [1, 1, 0]],
  ['connector', propertiesWith(1, 3, 'Staff'), [0, 0, 0]],
])('keeps only the matching users and groups when the %s changes', (_, changed, kept) => {
  const draft = TestBed.inject(GroupDraft);
  onTestFinished(() => draft.removeTempStorageData());
  const people = [{ domain: 'HARBOR', userId: 'anna.reed' }];
  // Must come before the selections, because storing the first properties deletes any people and
  // groups already stored.
  draft.storeProperties(propertiesWith(4, 3, 'Staff'));
  draft.storeOwners(people);
  draft.storeMembers(people);
  draft.storeMemberships([{ name: 'Sales Interns' } as ManagedGroup]);

  draft.storeProperties(changed);
  expect(selectionCounts(draft)).toEqual(kept);
});

it('deletes the selected users of a canceled group when a new group is started', () => {
  const draft = TestBed.inject(GroupDraft);
  onTestFinished(() => draft.removeTempStorageData());
  // Members without stored properties are what a canceled group leaves behind.
  draft.storeMembers([{ domain: 'HARBOR', userId: 'anna.reed' }]);
  draft.storeProperties(propertiesWith(4, 3, 'Staff'));
  expect(selectionCounts(draft)).toEqual([0, 0, 0]);
});

it('deletes the draft of a created group, but not of a group that was started later', () => {
  const draft = TestBed.inject(GroupDraft);
  onTestFinished(() => draft.removeTempStorageData());
  const [made, next] = [propertiesWith(4, 3, 'Staff'), propertiesWith(4, 3, 'Docks')];
  draft.storeProperties(next);
  // The stored container is Docks and the created one is Staff, so the draft stays.
  draft.finish(made);
  expect(draft.properties()).toEqual(next);
  draft.finish(next);
  expect(draft.properties()).toBeUndefined();
});
