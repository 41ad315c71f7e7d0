/*
 * Moves people between organizational units, rehires them and transfers them to another role, and
 * serves the lookups of units, roles and privileges for these forms. Each change checks its input,
 * then gives `lifecycleAction` a row that describes it and an effect that carries it out.
 * `isAdmin` in the body makes the change direct. `actOn` finds the target for each route that
 * concerns a person.
 */
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { RequestKind, RequestType } from '../../src/app/core/constants/request-types.ts';
import type { MoveRequest, OuRecord } from '../../src/app/lifecycle/ou/move-ou.service.ts';
import type { RehireRequest } from '../../src/app/lifecycle/rehire/rehire.service.ts';
import type {
  TransferUserRequest,
  TransferUserService,
} from '../../src/app/lifecycle/transfer/transfer-user.service.ts';
import { accessesOf } from '../data/access.ts';
import { setDisabled } from '../data/accounts.ts';
import { NO_EXPIRATION } from '../data/dates.ts';
import { setPassword } from '../data/password-policy.ts';
import { privilegesOf, roles } from '../data/roles.ts';
import { move, ouInfoOf, placeOf, units } from '../data/units.ts';
import { actOn, lifecycleAction } from '../lifecycle-action.ts';
import { pageOf } from '../paging.ts';
import { route, type ReplyOf, type Route } from '../router.ts';

const PERSON = 'domain/:domain/user/:userId';
/**
 * The name must match exactly, including its case.
 */
const unitNamed = (name?: string) => units.find((unit) => unit.distinguishedName === name);
const roleWith = (id: unknown) => roles.find((role) => role.id === id);

/** Routes that move, rehire and transfer users. */
export default [
  route('GET', `/vond/api/ou/${PERSON}`, ({ params }) =>
    actOn(params, (target) => placeOf(target).current),
  ),
  ...(['default', 'prior'] as const).map((kind) =>
    route('GET', `/vond/api/ou/${kind}/${PERSON}`, ({ params }) =>
      actOn(params, (target): OuRecord => {
        const unit = placeOf(target)[kind];
        // The order of the spreads matters. If there is no such unit, spreading undefined adds
        // nothing, so the empty names remain and `isEnabled` is false.
        return { distinguishedName: '', canonicalName: '', ...unit, isEnabled: !!unit };
      }),
    ),
  ),
  route('GET', '/vond/api/ou/domain/:domain/search/:text', ({ params }) =>
    units.filter((unit) => unit.canonicalName.toLowerCase().includes(params.text.toLowerCase())),
  ),
  route('POST', `/vond/api/ou/${PERSON}`, (call) =>
    actOn(call.params, (target) => {
      const { newOU, justification, updateTime, isAdmin } = call.body as MoveRequest;
      const unit = unitNamed(newOU);
      // An unknown unit is refused here, before `lifecycleAction` is called, so `effect` can rely
      // on `unit`.
      if (!unit) return { responseCode: -1, message: 'There is no such OU.' };
      return lifecycleAction(call, {
        target,
        isDirect: isAdmin,
        jobType: JobType.MOVE_OU,
        row: {
          type: RequestType.MOVE_OU,
          vondRequestType: RequestKind.MoveOU,
          typeFriendlyName: 'Move OU',
          justification,
          ...datesOf(updateTime),
        },
        details: { ouInfo: ouInfoOf(target, unit) },
        effect: () => move(target, unit),
      });
    }),
  ),

  route('POST', `/vond/api/v1/rehire/${PERSON}`, (call) =>
    actOn(call.params, (target) => {
      const body = call.body as RehireRequest;
      // Unlike a move, a rehire without a known unit isn't refused: the person stays where they
      // are.
      const unit = unitNamed(body.ouAction?.ouDn) ?? placeOf(target).current;
      const { chkResetPassword, newPasswordTxt } = body.passwordAction ?? {};
      return lifecycleAction(call, {
        target,
        isDirect: body.isAdmin,
        jobType: JobType.RE_HIRE,
        row: {
          type: RequestType.REHIRE,
          vondRequestType: RequestKind.Rehire,
          typeFriendlyName: 'Rehire User',
          justification: body.justification,
          ...datesOf(body.enableDate, body.endDate),
        },
        details: { ouInfo: ouInfoOf(target, unit) },
        effect() {
          setDisabled(target, false);
          move(target, unit);
          // If a reset is wanted but no password is given, a random one replaces the old password,
          // which then no longer works.
          if (chkResetPassword) setPassword(target, newPasswordTxt || crypto.randomUUID());
        },
      });
    }),
  ),

  route('GET', '/vond/api/transfer/user-has-privileges-assigned', ({ query }) =>
    actOn({ domain: query.targetUserDomain, userId: query.targetUserId }, (target) => ({
      hasAssignedPrivileges: accessesOf(target).roleList.length > 0,
    })),
  ),
  route('GET', '/vond/api/transfer/alive-roles', ({ query }) => {
    // Query values are text, so this compares with the word "false". A missing value sorts by
    // name.
    const key = query.orderByName === 'false' ? 'description' : 'displayName';
    const wanted = (query.filter ?? '').trim().toLowerCase();
    // The line break between name and description keeps a search from matching across the two:
    // "leads" doesn't find a role named "Lead" whose description is "Sales". An empty search finds
    // every role. Since `filter` makes a new array, sorting it leaves the shared list in its
    // order.
    const found = roles
      .filter((role) => `${role.displayName}\n${role.description}`.toLowerCase().includes(wanted))
      .sort((one, other) => one[key].localeCompare(other[key]));
    const { rows, maxPageNumber } = pageOf(found, query.pageNumber, 10);
    return { roles: rows, maxPageNumber } satisfies ReplyOf<TransferUserService['getRoles']>;
  }),
  route('GET', '/vond/api/transfer/get-privileges-in-target-role', ({ query }) => {
    // IDs are compared strictly, so the text from the query must become a number first. A missing
    // ID gives NaN, which equals nothing and leads to the 404.
    const role = roleWith(Number(query.roleId));
    if (!role) return new Response(null, { status: 404 });
    // The type is an index into the names, so 0 gives Normal and 2 gives Asset.
    return privilegesOf(role).map(({ name, privilegeType }) => ({
      displayName: name,
      privilegeType: ['Normal', 'Virtual', 'Asset'][privilegeType],
    })) satisfies ReplyOf<TransferUserService['getPrivilegesByTargetRole']>;
  }),
  route('POST', `/vond/api/transfer/${PERSON}`, (call) =>
    actOn(call.params, (target) => {
      const body = call.body as TransferUserRequest;
      const role = roleWith(body.roleId);
      if (!role) return { responseCode: -1, message: 'There is no such role.' };
      // Without an end date the new role and its privileges get the date that stands for no
      // expiration.
      const expirationDate = body.endDate ?? NO_EXPIRATION;
      return lifecycleAction(call, {
        target,
        isDirect: body.isAdmin,
        jobType: JobType.SIMPLE_TRANSFER_USER,
        row: {
          type: RequestType.SIMPLE_TRANSFER,
          vondRequestType: RequestKind.SimpleTransferUser,
          typeFriendlyName: 'Transfer User',
          name: role.displayName,
          justification: body.justification,
          ...datesOf(body.enableDate, body.endDate),
        },
        // A transfer replaces both lists, so earlier roles and privileges are gone afterwards, not
        // merged. Each privilege is copied before it gets its date, which leaves the role's own
        // definition unchanged.
        effect() {
          const accesses = accessesOf(target);
          const { displayName: name, description } = role;
          accesses.roleList = [{ name, description, expirationDate }];
          accesses.privilegeList = privilegesOf(role).map((each) => ({ ...each, expirationDate }));
        },
      });
    }),
  ),
] satisfies Route[];

/**
 * Builds only the date fields that have a value, since spreading null or an empty string adds no
 * key. For example, a start of 2031-03-01 and an end of null give just `effectiveDate`, so the row
 * never holds an empty date.
 */
function datesOf(start: string | null, end?: string | null) {
  return { ...(start && { effectiveDate: start }), ...(end && { accountExpirationDate: end }) };
}
