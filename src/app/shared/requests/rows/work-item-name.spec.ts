/*
 * Checks when `withAction` puts an action before the name of a work item.
 */
import { expect, it } from 'vitest';
import { withAction } from './work-item-name';

// An action that the name already starts with isn't repeated, `actionDisplayText` replaces the
// default word, and a missing name leaves no dangling separator.
it.each([
  [{ name: 'Finance share', isRemove: true }, 'Remove- Finance share'],
  [{ name: 'Finance share' }, 'Grant- Finance share'],
  [{ name: 'Remove Finance share', isRemove: true }, 'Remove Finance share'],
  [{ name: 'Badge', actionDisplayText: 'Hand over' }, 'Hand over- Badge'],
  [{ actionDisplayText: 'Hand over' }, 'Hand over'],
  [{}, ''],
])('names the work item %j', (item, name) => {
  expect(withAction({ ...item, vondRequestType: 'grantoritems' }).name).toBe(name);
});

it('does not change the name of other requests without an action', () => {
  expect(withAction({ name: 'Crew', vondRequestType: 'creategroup' }).name).toBe('Crew');
});
