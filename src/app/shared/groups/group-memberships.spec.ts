/*
 * Covers memberships at two levels. The first group of tests calls the search, sort and icon
 * functions directly on three shared records. The second renders the list component and reads its
 * text, waiting for the view to settle before looking at rows or tapping them.
 */
import { describe, expect, it } from 'vitest';
import type { GroupRecord } from '../../core/api/groups/group-record';
import { GroupMembershipListComponent } from './group-membership-list.component';
import { openView } from '../people/people.fixture';
import {
  groupParamNames,
  imageOfGroup,
  sortMemberships,
  userMemberships,
} from '../people/views/user-memberships';

/**
 * The member counts 10, 9 and 2 tell numeric order from text order, which would put 10 first. Type
 * 9 has no known icon, and one record has no expiration date at all.
 */
const groups: GroupRecord[] = [
  { name: 'beta', groupType: 0, description: 'Night SHIFT', memberCount: 10 },
  { name: 'Alpha', groupType: 9, memberCount: 9, expirationDateTimeLocal: '2027-02-01T00:00:00Z' },
  { name: 'gamma', groupType: 7, memberCount: 2, expirationDateTimeLocal: '1970-01-01T00:00:00Z' },
];
const names = (list: GroupRecord[]) => list.map(({ name }) => name).join(' ');

describe('memberships', () => {
  it.each([
    ['', 'beta Alpha gamma'],
    ['sHiFt', 'beta'],
    ['MM', 'gamma'],
    ['none', ''],
  ])('are found by their name or description: "%s"', (text, found) =>
    expect(names(userMemberships(groups, text))).toBe(found),
  );

  // By expiration, the group with the 2027 date comes first, ahead of the one without a date and
  // the one dated 1970.
  it.each([
    ['Name', 'Alpha beta gamma'],
    ['Expiration Date', 'Alpha beta gamma'],
    ['Member Number', 'gamma Alpha beta'],
  ])('can be sorted by %s', (name, sorted) => {
    const param = groupParamNames.find(({ text }) => text === name)!;
    expect(names(sortMemberships(groups, param))).toBe(sorted);
  });

  it('have the icon of their type if the type is known', () => {
    expect(groups.map((group) => imageOfGroup(group)?.split('/').at(-1))).toEqual([
      'Local-Domain-SEC.svg',
      undefined,
      'BuiltIn-SEC.svg',
    ]);
  });
});

describe('the list of memberships', () => {
  // Text that can't be parsed as a date is shown as it is, and `hasExpiration: false` overrides a
  // real date. The last date has no offset, so it is read as local time and prints 12:00:00 in any
  // time zone. The expected text stops at "GMT" because the offset after it varies.
  it.each([
    [{ expirationDateTime: 'Never' }, 'Never'],
    [{ expirationDateTime: 'When the season ends' }, 'When the season ends'],
    [{ expirationDateTime: '0001-01-01T00:00:00.000+00:00' }, 'Never'],
    [{ expirationDateTime: '2031-02-01T12:00:00', hasExpiration: false }, 'Never'],
    [{ expirationDateTime: '2031-02-01T12:00:00' }, 'Sat Feb 01 2031 12:00:00 GMT'],
  ])('shows the expiration %j as "%s"', async (dates, shown) => {
    const group = { name: 'one', showGroup: true, isGssManagedGroup: true, ...dates };
    const { settle, texts } = openView(GroupMembershipListComponent, {
      groupMembershipList: [group],
    });
    await settle();
    expect(texts('.lines')[0]).toContain(`Expires: ${shown}`);
  });

  // `isEditable` keeps its default of false here, so opening depends on `nested` being "false" and
  // on the group being managed. The second group isn't managed and therefore has no arrow in
  // either case.
  it.each([
    ['false', 'one'],
    ['true', ''],
  ])(
    'with nested set to %s, shows an arrow only for groups that can be opened',
    async (nested, opens) => {
      const [one, two] = ['one', 'two'].map((name) => ({ name, showGroup: true }));
      const groupMembershipList = [{ ...one, isGssManagedGroup: true }, two];
      const { settle, texts } = openView(GroupMembershipListComponent, {
        nested,
        groupMembershipList,
      });
      await settle();
      const names = texts('ion-item:has(.chevron) .name').map((text) =>
        text.replace('Group: ', ''),
      );
      expect(names.join(' ')).toBe(opens);
    },
  );

  it('counts hidden groups in the positions, and shows only lines that have a value', async () => {
    const positions: number[] = [];
    const { view, settle, texts, fixture } = openView(GroupMembershipListComponent, {
      isEditable: true,
      groupMembershipList: [
        { name: 'hidden', groupType: 1 },
        { name: 'one', groupType: 1, showGroup: true, isGssManagedGroup: true },
        { name: 'two', groupType: 1, showGroup: true, createdDate: '2024-01-01', domain: 'CORP' },
      ],
    });
    view.selectGroupEvent.subscribe((position) => positions.push(position));
    await settle();
    // The second group has a creation date, but no "Created" line, because that line is limited to
    // managed groups. The first has no expiration date, which reads as "Never".
    expect(texts('.lines')).toEqual([
      'Group: one Managed: By GSS Expires: Never',
      'Group: two Managed: Not managed Domain: CORP',
    ]);
    const page = fixture.nativeElement as HTMLElement;
    // A tap on the row itself must not select the group. That is left to the button inside it.
    page.querySelectorAll<HTMLElement>('ion-item')[1].click();
    expect(positions).toEqual([]);
    // The second visible button belongs to the third group in the input. Positions are assigned
    // before hidden groups are filtered out, so it emits 2 and not 1, and the parent can use that
    // number as an index into its own list.
    page.querySelectorAll<HTMLElement>('.mark')[1].click();
    expect(positions).toEqual([2]);
  });
});
