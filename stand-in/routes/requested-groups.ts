/*
 * Answers the owners, members and memberships sections of a group request. `about` finds the
 * request by the ID in the path and passes on its group details, from which the routes build
 * records, with search and paging for the two longer lists.
 */
import { groupTypes } from '../../src/app/core/api/groups/group-record.ts';
import { memberRecordOf, ownerRecordOf, peopleCalled } from '../data/group-people.ts';
import { groupRecordOf, groupsCalled } from '../data/groups.ts';
import { findRequest, type Details } from '../data/requests.ts';
import { pageOf } from '../paging.ts';
import { route, type Received } from '../router.ts';

/**
 * Any field may be missing, since a request stores only what it changes. A renaming, for example,
 * may hold just the new name.
 */
type Asked = Partial<NonNullable<Details['group']>>;

function about(list: string, answer: (asked: Asked, query: Received['query']) => object) {
  return route('GET', `/vond/api/bramble/:id/${list}`, ({ params, query }) => {
    // Only an unknown ID gives a 404. A request without group details is answered as an empty
    // group.
    const request = findRequest((params as { id: string }).id);
    return request
      ? answer(request.details.group ?? {}, query)
      : new Response(null, { status: 404 });
  });
}

/** Routes for the users and groups in a group request. */
export default [
  about('groupowners', ({ owners = [], place }) => ({
    owners: owners.map((owner, index) => ownerRecordOf(owner, 4, !!place && !index)),
    groupTypeFriendlyName: place && groupTypes[place.groupType]?.name,
    ouDisplay: place?.container,
  })),
  about('groupmembers', ({ members = [] }, { searchString, pageNumber }) => {
    // The search runs before the paging, so page numbers count matches only.
    const { rows, maxPageNumber } = pageOf(peopleCalled(members, searchString), pageNumber, 50);
    return { members: rows.map((member) => memberRecordOf(member, 4)), maxPageNumber };
  }),
  about('groupmemberships', ({ memberships = [] }, { searchString, pageNumber }) => {
    const { rows, maxPageNumber } = pageOf(groupsCalled(memberships, searchString), pageNumber, 6);
    return { membershipList: rows.map(groupRecordOf), maxPageNumber };
  }),
];
