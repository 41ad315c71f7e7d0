/*
 * Looks up people and their records: basic data, risk, direct reports, group memberships and
 * accesses. Routes for a single user pass the query or the address parameters to about(), which
 * finds the person and hands them to a function that builds the answer. The search and the lookup
 * by GUID work on lists and build their rows with rowOf(). Nothing is changed here.
 */
import type { GssService } from '../../src/app/core/api/groups/gss.service.ts';
import type { ConnectorListReply } from '../../src/app/core/api/users/connector.service.ts';
import type { UserPage } from '../../src/app/core/api/users/lcm.service.ts';
import { accessesOf, riskOf } from '../data/access.ts';
import { iconPathOf, systems } from '../data/accounts.ts';
import { groupRecordOf, groupsOf } from '../data/groups.ts';
import { searchPeople } from '../data/people-search.ts';
import { findPerson, people } from '../data/people.ts';
import type { Person } from '../data/person.ts';
import { basicDataOf, detailsOf, rowOf } from '../data/user-records.ts';
import { pageOf } from '../paging.ts';
import { route, type ReplyOf } from '../router.ts';

/**
 * A function, because the body of a Response can be read only once and each request needs a new
 * one.
 */
const noSuchUser = () =>
  Response.json({ responses: { message: 'No such user.' } }, { status: 500 });

/** Returns the response for a user, or an error if there is no such user. */
function about(
  { domain, userId }: { domain?: string; userId?: string },
  answer: (person: Person) => unknown,
) {
  // With the domain "north" and the user ID "kim", the key is "north/kim". Without a domain, the
  // user ID alone is looked up.
  const person = findPerson(domain ? `${domain}/${userId}` : userId);
  return person ? answer(person) : noSuchUser();
}

export default [
  route('GET', '/vond/api/user-data', ({ query }) => about(query, basicDataOf)),
  ...['lc', 'lw', 'approver', 'helpdesk'].map((module) =>
    route('GET', `/vond/api/domains/:domain/users/:userId/${module}/riskProfile`, ({ params }) =>
      about(params, riskOf),
    ),
  ),
  route(
    'GET',
    '/vond/api/connectors',
    () =>
      ({
        responseCode: 0,
        connectorList: systems.map(({ connectorId, connectorName }) => ({
          connectorID: connectorId,
          connectorName,
          imagePath: iconPathOf(connectorId),
          disabled: false,
        })),
      }) satisfies ConnectorListReply,
  ),

  route('POST', '/vond/api/lc/availableUsers', ({ body }) => {
    const { connectorId, searchString, sort, usersPerPage, pageNumber } = body as {
      connectorId: number;
      searchString: string;
      sort?: string;
      usersPerPage: number;
      pageNumber: number;
    };
    const found = searchPeople(connectorId, searchString, sort);
    // Paging comes after the search, so maxPageNumber refers to all matches.
    const { rows, maxPageNumber } = pageOf(found, pageNumber, usersPerPage);
    const userList = rows.map((person) => rowOf(person, connectorId));
    return { responseCode: 0, userList, maxPageNumber } satisfies UserPage;
  }),
  route('GET', '/vond/api/directreports', ({ query }) =>
    about(query, ({ userId }) =>
      people()
        .filter(({ manager }) => manager === userId)
        .map((person) => rowOf(person)),
    ),
  ),
  route('POST', '/vond/api/usersByGuid', ({ body }) => {
    // Duplicate GUIDs collapse in the set, and unknown ones are left out of the reply without an
    // error.
    const guids = new Set((body as { objectGUID: string }[]).map(({ objectGUID }) => objectGUID));
    // The rows follow the order of people(), not that of the request. rowOf() needs the arrow
    // function around it: map() would otherwise pass the index as its second argument, which is
    // the connector ID.
    return people()
      .filter(({ guid }) => guids.has(guid))
      .map((person) => rowOf(person));
  }),

  // Older servers use the second address of each pair.
  ...['v2/requests', 'gr'].map((module) =>
    route('GET', `/vond/api/${module}/user/:userId/domain/:domain`, ({ params }) =>
      about(params, detailsOf),
    ),
  ),
  ...['v2/requests/*/groupMembership', 'requests/*/groupMemberships'].map((path) =>
    route(
      'GET',
      `/vond/api/${path.replace('*', 'connectors/:connectorId/user/:userId')}`,
      ({ params }) =>
        about(
          params as { userId: string },
          (person) =>
            ({
              membershipList: groupsOf(person).map(groupRecordOf),
            }) satisfies ReplyOf<GssService['getUserMemberships']>,
        ),
    ),
  ),
  route(
    'GET',
    '/vond/api/requests/connectors/:connectorId/user/:userId/lcmAssignments',
    ({ params }) => about({ userId: params.userId }, accessesOf),
  ),
];
