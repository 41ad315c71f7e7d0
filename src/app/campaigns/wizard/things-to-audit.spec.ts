/*
 * Checks how clicks in a tree of roles change the selection, which state each checkbox then has,
 * and what is sent to the server. The tests share one small tree and the list `all`, which holds
 * the items that the default filter displays in it. Sharing works because the tested functions
 * return new arrays and leave their input as it is.
 */
import { expect, it } from 'vitest';
import type { AuditItem, ThingToAuditNode } from '../campaign';
import {
  buildStoreDtoData,
  selectedDescendants,
  hasEntitlement,
  isShown,
  selectionStates,
  defaultStoreFilter,
  toggleThing,
} from './things-to-audit';

function node(
  id: number | string,
  type: string,
  children: ThingToAuditNode[] = [],
  state: Partial<ThingToAuditNode> = {},
): ThingToAuditNode {
  return {
    ...{ id, type, name: `${type} ${id}`, children },
    ...{ enabled: true, visible: true, deleted: false },
    ...state,
  };
}
const item = (sourceId: string, entitlementType: string | number): AuditItem => ({
  sourceId,
  entitlementType,
});

const clerk = node(1, 'ROLE');
const pilot = node('2', 'ROLE', [node(5, 'ROLE')]);
/**
 * Disabled, so the default filter drops this node together with its child 6, although the child
 * itself is enabled.
 */
const former = node(3, 'ROLE', [node(6, 'ROLE')], { enabled: false });
const roles = node('r', 'CONTAINER', [clerk, pilot, former]);
/**
 * Listed as a depth-first walk, parent before children. The order matters, because `toEqual`
 * compares arrays by position and the tables below pick items by index.
 */
const all = [item('r', 'CONTAINER'), item('1', 'ROLE'), item('2', 'ROLE'), item('5', 'ROLE')];

it.each([
  ['selects the node and its displayed descendants', [], defaultStoreFilter, all],
  [
    'keeps descendants that were already selected',
    [item('2', 'ROLE')],
    defaultStoreFilter,
    [all[2], all[0], all[1], all[3]],
  ],
  [
    'deselects the node and its descendants',
    [...all, item('9', 'ROLE')],
    defaultStoreFilter,
    [item('9', 'ROLE')],
  ],
  [
    'also deselects hidden descendants',
    [...all, item('3', 'ROLE'), item('6', 'ROLE')],
    defaultStoreFilter,
    [],
  ],
  [
    'selects disabled descendants if they are displayed',
    [],
    { ...defaultStoreFilter, showDisabled: true },
    [...all, item('3', 'ROLE'), item('6', 'ROLE')],
  ],
])('toggling a node %s', (_, before, filter, after) => {
  expect(toggleThing(before, roles, filter)).toEqual(after);
});

it.each([
  ['a partial selection', [item('5', 'ROLE'), item('9', 'ROLE')]],
  ['a full selection that includes a hidden item', [...all, item('6', 'ROLE')]],
])('toggling a node twice restores %s', (_, before) => {
  const once = toggleThing(before, roles, defaultStoreFilter);
  expect(once).not.toEqual(before);
  // The last argument is the selection within the node before the first click. Item 9 lies outside
  // the tree, so it isn't included, but must survive both clicks.
  const twice = toggleThing(once, roles, defaultStoreFilter, selectedDescendants(before, roles));
  // Sets ignore the order, which can change: [5, 9] comes back as [9, 5].
  expect(new Set(twice)).toEqual(new Set(before));
  // A third click matters only for a partial selection. The state is then "some" and the former
  // one "all", so everything within the node is deselected.
  if (selectionStates(before, defaultStoreFilter)(roles) === 'some')
    expect(toggleThing(twice, roles, defaultStoreFilter, once)).toEqual([item('9', 'ROLE')]);
});

it('recognizes stored items by the number of their type, and IDs as numbers or strings', () => {
  const markOf = selectionStates([item('1', 1), item('2', 'PRIVILEGE')], defaultStoreFilter);
  expect([clerk, pilot, node(1, 'PRIVILEGE'), node(2, 'PRIVILEGE')].map(markOf)).toEqual([
    ...['all', 'none', 'none', 'all'],
  ]);
});

const archive = node('a', 'CONTAINER', [former]);
// Selected items count even if they aren't displayed, so role 3 alone makes `roles` "some".
// `archive` displays no roles, so it's "all" once role 3 is selected, and "empty" otherwise.
it.each([
  ['all', roles, all.slice(1)],
  ['some', roles, [item('5', 'ROLE')]],
  ['some', roles, [item('3', 'ROLE')]],
  ['none', roles, [item('r', 'CONTAINER')]],
  ['all', archive, [item('3', 'ROLE')]],
  ['empty', archive, []],
])('returns "%s" for the folder %j if %j are selected', (mark, folder, items) => {
  expect(selectionStates(items, defaultStoreFilter)(folder)).toBe(mark);
});

it.each<[Partial<ThingToAuditNode>, keyof typeof defaultStoreFilter]>([
  [{ enabled: false }, 'showDisabled'],
  [{ visible: false }, 'showHidden'],
  [{ deleted: true }, 'showDeleted'],
])('displays items with %j only if their filter is on', (state, demand) => {
  const thing = node(1, 'ROLE', [], state);
  const shownBy = Object.keys(defaultStoreFilter).filter((name) =>
    isShown(thing, { ...defaultStoreFilter, [name]: true }),
  );
  expect(shownBy).toEqual([demand]);
});

it('sends the types of new items as numbers, and returns stored items unchanged', () => {
  // Type 3 isn't a known type, so item 8 would be dropped like a folder if it weren't stored.
  const stored = [{ ...item('7', 'ROLE'), note: 'kept' }, item('8', 3)];
  const chosen = [...stored, item('r', 'CONTAINER'), item('1', 'ROLE'), item('4', 'PRIVILEGE')];
  expect(buildStoreDtoData(chosen, stored)).toEqual([...stored, item('1', 1), item('4', 2)]);
  expect(
    [[], [item('r', 'CONTAINER')], [item('1', 2)], [item('1', 'ROLE')]].map(hasEntitlement),
  ).toEqual([false, false, true, true]);
});
