/*
 * Turns calls that enable, disable or delete a person's accounts into lifecycle actions. PATCH and
 * DELETE carry the change itself, while the POST routes wrap it in a request with a justification;
 * all of them end in `change`. That function tells the kind of change from the body, and gives
 * `lifecycleAction` a description and an effect to run.
 */
import type {
  accountRequest,
  deleteBody,
  enabledStateBody,
} from '../../src/app/core/api/users/account-actions.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { RequestKind, RequestType } from '../../src/app/core/constants/request-types.ts';
import { systems } from '../data/accounts.ts';
import type { Account, Person } from '../data/person.ts';
import { actOn, lifecycleAction } from '../lifecycle-action.ts';
import { changeOn } from '../planned-changes.ts';
import { route, type Call, type Route } from '../router.ts';

type StateBody = ReturnType<typeof enabledStateBody>;
type DeleteBody = ReturnType<typeof deleteBody>;
type RequestBody = ReturnType<typeof accountRequest> & {
  enabledStateRequestDto: StateBody;
  deleteUserRequestDto: DeleteBody;
};

const PERSON = '/vond/api/domains/:domain/users/:userId';

/**
 * `change` unpacks these tuples by position: job type, request type, request kind and verb. The
 * keys also form the last part of the POST addresses.
 */
const kinds = {
  enable: [JobType.ENABLE_ACCOUNT, RequestType.ENABLE_ACCOUNT, RequestKind.EnableAccount, 'Enable'],
  disable: [
    JobType.DISABLE_ACCOUNT,
    RequestType.DISABLE_ACCOUNT,
    RequestKind.DisableAccount,
    'Disable',
  ],
  delete: [JobType.DELETE_ACCOUNT, RequestType.DELETE_ACCOUNT, RequestKind.DeleteAccount, 'Delete'],
} as const;

/** Routes that enable, disable and delete accounts. */
export default [
  route('PATCH', `${PERSON}/enabedstate`, (call) =>
    actOn(call.params, (target) => change(call, target, call.body as StateBody)),
  ),
  route('DELETE', `${PERSON}/account`, (call) =>
    actOn(call.params, (target) => change(call, target, call.body as DeleteBody)),
  ),
  ...Object.keys(kinds).map((kind) =>
    route('POST', `/vond/api/requests/user/${kind}`, (call) => {
      const body = call.body as RequestBody;
      const asked = kind === 'delete' ? body.deleteUserRequestDto : body.enabledStateRequestDto;
      return actOn({ domain: body.targetDomain, userId: body.targetUserid }, (target) =>
        change(call, target, asked, body),
      );
    }),
  ),
] satisfies Route[];

function change(call: Call, target: Person, asked: StateBody | DeleteBody, request?: RequestBody) {
  // The presence of the key decides, not its value: `enable: false` means disable, and a body
  // without the key is a deletion.
  const isState = 'enable' in asked;
  const kind = isState ? (asked.enable ? 'enable' : 'disable') : 'delete';
  const [jobType, type, vondRequestType, verb] = kinds[kind];
  // Accounts hold a connector ID but the request lists connector names, so `systems` translates
  // between them.
  const isNamed = ({ connectorId }: Account) =>
    systems.some(
      (system) =>
        system.connectorId === connectorId && asked.connectorList.includes(system.connectorName),
    );
  // A deletion has two dates. The accounts are disabled on the first, which is the effective date
  // of the action, and removed on the second.
  const effectiveDate = isState ? asked.scheduledOperationDateTime : asked.disableDateTime;
  const deleteDate = isState ? '' : asked.deleteDateTime;
  return lifecycleAction(call, {
    target,
    isDirect: !request,
    jobType,
    row: {
      ...{ type, vondRequestType, typeFriendlyName: `${verb} Account` },
      justification: request?.justification,
      ...(effectiveDate && { effectiveDate }),
    },
    details: { schedule: { deleteDate } },
    effect(decision) {
      // The accounts are looked up when the effect runs, so it applies to those the person has by
      // then.
      const named = target.accounts.filter(isNamed);
      for (const account of named) account.isDisabled = kind !== 'enable';
      // Users sign in with their account on this system.
      if (named.some(({ connectorId }) => connectorId === 4)) target.disabled = kind !== 'enable';
      if (kind !== 'delete') return;
      // A date set in the decision takes precedence, and an empty one falls back to the requested
      // date. The list is filtered anew on that day, so accounts gained on other systems in the
      // meantime are kept.
      changeOn(decision?.secondaryDate || deleteDate, () => {
        target.accounts = target.accounts.filter((each) => !isNamed(each));
      });
    },
  });
}
