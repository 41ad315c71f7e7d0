import { TestBed } from '@angular/core/testing';
import { expect, it, onTestFinished } from 'vitest';
import { GroupDraft } from './group-draft';

it('keeps people without their photos where these fill the storage', () => {
  const draft = TestBed.inject(GroupDraft);
  onTestFinished(() => draft.removeTempStorageData());
  const people = Array.from({ length: 200 }, (_, at) => ({ domain: 'HARBOR', userId: `u${at}` }));
  const withPhotos = people.map((person) => ({ ...person, image: 'A'.repeat(100_000) }));

  draft.storeOwners(withPhotos.slice(0, 2), true);
  draft.storeMembers(withPhotos);
  expect(draft.owners()[1].image).toHaveLength(100_000);
  expect(draft.members()).toEqual(people);
});
