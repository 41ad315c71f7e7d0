/*
 * Creates groups for a connector and tells which types, containers and lifespans it allows.
 * `ofDirectory` resolves the connector of the path before a handler runs. The validation routes
 * check one step each and store nothing, and the final route runs the same `faultOf` functions
 * again on the complete body. There, `creating` turns the body into a `GroupChange`, and
 * `changeOrFile` takes it from there.
 */
import { groupTypes } from '../../src/app/core/api/groups/group-record.ts';
import type { UserReference } from '../../src/app/core/api/users/user-record.ts';
import { iconPathOf } from '../data/accounts.ts';
import { isNever, NO_EXPIRATION } from '../data/dates.ts';
import { directories, findDirectory, type Directory } from '../data/directories.ts';
import {
  badValue,
  changeOrFile,
  faultOfName,
  groupsNamed,
  type GroupChange,
} from '../data/group-changes.ts';
import { peopleNamed } from '../data/group-people.ts';
import { addGroup, findGroup } from '../data/groups.ts';
import { route, type Call } from '../router.ts';

const GR = '/vond/api/gr';
/**
 * Also becomes part of a regular expression without escaping, so it must not contain characters
 * with a special meaning there, such as a dot or a plus.
 */
const PREFIX = 'GRP-';

/**
 * The body of the final request, which repeats what the separate steps have sent for validation.
 */
interface Creation {
  general: {
    exchangeGroupType: number;
    groupName: string;
    description: string;
    justification: string;
    ouDN: string;
  };
  owners: { listOwnerGuids: UserReference[] };
  startDate: string;
  /**
   * Null stands for a group that never expires, which `faultOfSpan` accepts only if the connector
   * allows it.
   */
  expirationDate: string | null;
  listMemberGuidsToAdd: UserReference[];
  listGroupMemberGuidsToAdd: UserReference[];
  asAdmin: boolean;
}

/**
 * Routes for creating groups: what each system allows, the validation of each step, and the
 * creation itself.
 */
export default [
  route('GET', `${GR}/connectors`, () => ({
    responseCode: 0,
    connectorList: directories.map(({ connectorId, name }) => ({
      connectorID: connectorId,
      connectorName: name,
      imagePath: iconPathOf(connectorId),
    })),
  })),
  ofDirectory('GET', 'groupTypes', ({ types }) => ({
    responseCode: 0,
    groupTypeList: types.map((type) => ({
      groupType: type,
      groupTypeDesc: groupTypes[type]?.name,
    })),
  })),
  ofDirectory('POST', 'getOuLevel', ({ containers, connectorId }, { body }) => ({
    responseCode: 0,
    ouList: ((body as { ouDn?: string }).ouDn ? [] : containers).map((container, index) => ({
      ...container,
      connectorId,
      guid: `0c0e000${connectorId}-0000-4000-8000-00000000000${index}`,
    })),
  })),
  ofDirectory('POST', 'requestcreategroup/lifespan', ({ maxDays, mayNeverExpire }) => ({
    grMaxDaysExpiration: maxDays,
    grAllowGroupWithNoExpireDate: mayNeverExpire,
  })),

  ofDirectory('POST', 'requestcreategroup/general/validation', (directory, { body }) => {
    const general = body as Creation['general'];
    // Removes a typed prefix before adding it, so it doesn't appear twice: `Crew` and `GRP-Crew`
    // both become `GRP-Crew`.
    const groupName = PREFIX + general.groupName.trim().replace(new RegExp(`^${PREFIX}`), '');
    // Checks the name as it was typed first, and then, within `faultOfGeneral`, with its prefix.
    // The final request applies `faultOfGeneral` to the name it receives and adds no prefix.
    const fault =
      faultOfName(general.groupName) ?? faultOfGeneral(directory, { ...general, groupName });
    return { ...verdict(fault), groupNameWithPrefix: groupName };
  }),
  ofDirectory('POST', 'requestcreategroup/lifespan/validation', (directory, { body }) => {
    const { startDateTime, expirationDateTime, noExpiration } = body as {
      startDateTime: string;
      expirationDateTime: string;
      noExpiration: boolean;
    };
    // With `noExpiration`, the sent end is ignored, and null asks whether the connector allows
    // groups without an end.
    return verdict(faultOfSpan(directory, startDateTime, noExpiration ? null : expirationDateTime));
  }),
  ofDirectory('POST', 'requestcreategroup/owner/validation', (_, { body }) =>
    verdict(faultOfOwners(body as Creation['owners'])),
  ),
  ofDirectory('POST', 'requestcreategroup', (directory, { userId, body }) => {
    const { asAdmin, general } = body as Creation;
    // Checks everything again, because the validation routes leave no trace that this request
    // could refer to.
    const change = creating(directory, body as Creation);
    return changeOrFile(userId, { asAdmin, justification: general.justification }, [change]);
  }),
];

/**
 * Returns a route below a connector. Handlers receive an existing directory, since an unknown
 * connector is refused here.
 */
function ofDirectory(
  method: string,
  path: string,
  answer: (directory: Directory, call: Call) => object,
) {
  return route(method, `${GR}/connectors/:connectorId/${path}`, (call) => {
    const directory = findDirectory((call.params as { connectorId: string }).connectorId);
    return directory ? answer(directory, call) : badValue('This connector holds no groups.');
  });
}

function verdict(fault: string | undefined) {
  return fault ? badValue(fault) : { responseCode: 0, message: '' };
}

/**
 * Returns the readable path of a container, or undefined if the directory doesn't have it.
 * `faultOfGeneral` uses that as its test for existence.
 */
function containerOf({ containers }: Directory, ouDN: string) {
  return containers.find(({ distinguishedName }) => distinguishedName === ouDN)?.canonicalName;
}

function faultOfGeneral(directory: Directory, general: Creation['general']) {
  if (!containerOf(directory, general.ouDN)) return 'The connector has no such container.';
  if (!directory.types.includes(general.exchangeGroupType)) {
    return 'The connector has no such group type.';
  }
  return faultOfName(general.groupName);
}

function faultOfSpan({ maxDays, mayNeverExpire }: Directory, start: string, end: string | null) {
  if (!end) return mayNeverExpire ? undefined : 'Groups of this connector must expire.';
  // A start in the past counts as now: for a group that started yesterday and ends in 12 hours,
  // this gives 12. With a `maxDays` of 30, the limit below is 30 * 24 + 1 = 721 hours.
  const hours = (Date.parse(end) - Math.max(Date.parse(start), Date.now())) / 3_600_000;
  // Written as a negation to catch NaN as well, which results from an unreadable date. `hours <=
  // 0` would be false for it and let it pass.
  if (!(hours > 0)) return 'The end must lie after the start.';
  // Allows one more hour, because the clocks may go back in between.
  return hours > maxDays * 24 + 1 ? `A group may live ${maxDays} days at most.` : undefined;
}

function faultOfOwners({ listOwnerGuids }: Creation['owners']) {
  // Counts the distinct people that were found, not the references that were sent. 2 and 100 are
  // accepted, 1 and 101 are not.
  const count = new Set(peopleNamed(listOwnerGuids)).size;
  return count < 2 || count > 100 ? 'A group has 2 to 100 owners.' : undefined;
}

function creating(directory: Directory, body: Creation): GroupChange {
  const { general, startDate, expirationDate } = body;
  const { groupName: name, description, exchangeGroupType: groupType } = general;
  const owners = peopleNamed(body.owners.listOwnerGuids);
  const members = peopleNamed(body.listMemberGuidsToAdd);
  const memberships = groupsNamed(body.listGroupMemberGuidsToAdd);
  // A missing date and one that `isNever` recognizes are stored as the same constant.
  const expirationDateTime =
    !expirationDate || isNever(expirationDate) ? NO_EXPIRATION : expirationDate;
  // The empty string only fills the type. A missing container is a fault of `faultOfGeneral`,
  // which is reported below.
  const place = { groupType, container: containerOf(directory, general.ouDN) ?? '' };
  // `asked` describes the request, while `apply` carries it out. `??` stops at the first fault, so
  // only one is reported even if several steps are wrong.
  return {
    kind: 'Create Group',
    name,
    asked: { expirationDate: expirationDateTime, owners, members, memberships, place },
    fault:
      faultOfGeneral(directory, general) ??
      faultOfSpan(directory, startDate, expirationDate) ??
      faultOfOwners(body.owners),
    // Runs only when the change is applied. A name in the decision replaces the requested one. The
    // nested groups are looked up again, so that those which no longer exist by then are left out.
    apply: (decision) =>
      addGroup({
        ...{ description, groupType, expirationDateTime, connectorId: directory.connectorId },
        name: decision?.GroupName || name,
        owners: owners.map(({ userId }) => userId),
        members: members.map(({ userId }) => userId),
        nested: memberships.map(({ groupId }) => groupId).filter((id) => findGroup(id)),
      }),
  };
}
