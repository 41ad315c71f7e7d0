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
const former = node(3, 'ROLE', [node(6, 'ROLE')], { enabled: false });
const roles = node('r', 'CONTAINER', [clerk, pilot, former]);
const all = [item('r', 'CONTAINER'), item('1', 'ROLE'), item('2', 'ROLE'), item('5', 'ROLE')];

it.each([
  ['chooses it with all that is on show below, itself first', [], defaultStoreFilter, all],
  [
    'keeps what was chosen below',
    [item('2', 'ROLE')],
    defaultStoreFilter,
    [all[2], all[0], all[1], all[3]],
  ],
  ['lets go of all below it', [...all, item('9', 'ROLE')], defaultStoreFilter, [item('9', 'ROLE')]],
  [
    'lets go of what is hidden too',
    [...all, item('3', 'ROLE'), item('6', 'ROLE')],
    defaultStoreFilter,
    [],
  ],
  [
    'reaches the disabled ones when they are on show',
    [],
    { ...defaultStoreFilter, showDisabled: true },
    [...all, item('3', 'ROLE'), item('6', 'ROLE')],
  ],
])('a tap on a node %s', (_, before, filter, after) => {
  expect(toggleThing(before, roles, filter)).toEqual(after);
});

it.each([
  ['some of it', [item('5', 'ROLE'), item('9', 'ROLE')]],
  ['all, and something hidden', [...all, item('6', 'ROLE')]],
])('a second tap brings back %s', (_, before) => {
  const once = toggleThing(before, roles, defaultStoreFilter);
  expect(once).not.toEqual(before);
  const twice = toggleThing(once, roles, defaultStoreFilter, selectedDescendants(before, roles));
  expect(new Set(twice)).toEqual(new Set(before));
  if (selectionStates(before, defaultStoreFilter)(roles) === 'some')
    expect(toggleThing(twice, roles, defaultStoreFilter, once)).toEqual([item('9', 'ROLE')]);
});

it('knows stored things by the number of their type, and ids by their text', () => {
  const markOf = selectionStates([item('1', 1), item('2', 'PRIVILEGE')], defaultStoreFilter);
  expect([clerk, pilot, node(1, 'PRIVILEGE'), node(2, 'PRIVILEGE')].map(markOf)).toEqual([
    ...['all', 'none', 'none', 'all'],
  ]);
});

const archive = node('a', 'CONTAINER', [former]);
it.each([
  ['all', roles, all.slice(1)],
  ['some', roles, [item('5', 'ROLE')]],
  ['some', roles, [item('3', 'ROLE')]],
  ['none', roles, [item('r', 'CONTAINER')]],
  ['all', archive, [item('3', 'ROLE')]],
  ['empty', archive, []],
])('marks as "%s" the folder %j where %j are chosen', (mark, folder, items) => {
  expect(selectionStates(items, defaultStoreFilter)(folder)).toBe(mark);
});

it.each<[Partial<ThingToAuditNode>, keyof typeof defaultStoreFilter]>([
  [{ enabled: false }, 'showDisabled'],
  [{ visible: false }, 'showHidden'],
  [{ deleted: true }, 'showDeleted'],
])('shows what is %j only on demand', (state, demand) => {
  const thing = node(1, 'ROLE', [], state);
  const shownBy = Object.keys(defaultStoreFilter).filter((name) =>
    isShown(thing, { ...defaultStoreFilter, [name]: true }),
  );
  expect(shownBy).toEqual([demand]);
});

it('sends roles and privileges by number, and stored things as they came', () => {
  const stored = [{ ...item('7', 'ROLE'), note: 'kept' }, item('8', 3)];
  const chosen = [...stored, item('r', 'CONTAINER'), item('1', 'ROLE'), item('4', 'PRIVILEGE')];
  expect(buildStoreDtoData(chosen, stored)).toEqual([...stored, item('1', 1), item('4', 2)]);
  expect(
    [[], [item('r', 'CONTAINER')], [item('1', 2)], [item('1', 'ROLE')]].map(hasEntitlement),
  ).toEqual([false, false, true, true]);
});
