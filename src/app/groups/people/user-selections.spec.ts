/*
 * Checks how `addMembers.load` decides whether another page follows, with a stubbed service that
 * returns a fixed reply. Each case asks for page 2 while `maxPageNumber` is 1 and users a and b
 * are already listed.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, it } from 'vitest';
import { userSelections } from './user-selections';

const people = (guids: string[]) => guids.map((objectGUID) => ({ objectGUID }));

it.each([
  ['new users', ['c'], 3],
  ['no users', [], 2],
  ['the previous page again', ['a', 'b'], 2],
])(
  'finds the last page of users if the page after `maxPageNumber` contains %s',
  async (_, guids, last) => {
    const reply = {
      responseCode: 0,
      userList: people(guids),
      maxPageNumber: 1,
      totalItemsReturned: guids.length,
    };
    const gss = { getAvailableUsers: () => of(reply) };
    const group = { connectorID: 4 };
    const on = { gss, group, listed: people(['a', 'b']), presentGuids: of([]) };
    const page = userSelections.addMembers.load(on as never, { text: '', sort: 'displayName' }, 2);
    // Only the unlisted user c raises the last page to 2 + 1 = 3.
    expect((await firstValueFrom(page)).maxPageNumber).toBe(last);
  },
);
