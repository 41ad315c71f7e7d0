/*
 * Checks two rules of the route table: it refuses routes that match the same method and path, and
 * the most specific match answers, whatever the order of the list.
 */
import { expect, it } from 'vitest';
import { answerFrom, route, routeTable } from './router.ts';

/**
 * The handler returns the path of its own route, so the body of a response shows which route was
 * chosen.
 */
const named = (path: string, method = 'GET') => route(method, path, () => path);

it.each([
  ['/groups', '/groups'],
  ['/groups/:id/owners', '/groups/:groupId/owners'],
])('the routes %s and %s are allowed together only if their methods differ', (one, other) => {
  // Parameter names don't tell routes apart: `:id` and `:groupId` match the same segment.
  expect(() => routeTable([named(one), named(other)])).toThrow(`Two routes match GET ${other}`);
  expect(routeTable([named(one), named(other, 'POST')])).toHaveLength(2);
});

it.each([
  ['/Campaign/count', {}, '/Campaign/count'],
  ['/Campaign/301', {}, '/Campaign/:id'],
  ['/Campaign/301', { cc: 'false' }, '/Campaign/:id'],
  ['/Campaign/301', { cc: 'true' }, 'with the query'],
  ['/Campaign/301/owner', {}, '/Campaign/*'],
])(
  'the most specific route responds to %s %o, even if it is listed last',
  async (path, query, name) => {
    const routes = routeTable([
      named('/Campaign/*'),
      named('/Campaign/:id'),
      { ...route('GET', '/Campaign/:task', () => 'with the query'), query: { cc: 'true' } },
      named('/Campaign/count'),
    ]);
    const received = { method: 'GET', url: path, path, query, headers: {}, body: '', at: '' };
    expect(await (await answerFrom(routes, received, 'anna.reed'))?.json()).toBe(name);
  },
);
