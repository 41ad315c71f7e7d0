/*
 * Changes a user's profile or direct reports, either at once or through a request for approval.
 * Both ways end in the same function for each subject, which describes the change to
 * lifecycleAction() and supplies the effect that carries it out. The optional filed argument tells
 * the ways apart: without it the change is direct. The table of subjects links addresses, body
 * fields and functions.
 */
import type { DirectReportChange } from '../../src/app/core/api/users/lcm.service.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { RequestKind, RequestType } from '../../src/app/core/constants/request-types.ts';
import { changeReports, saveProfile } from '../data/person-changes.ts';
import type { Person } from '../data/person.ts';
import { actOn, lifecycleAction } from '../lifecycle-action.ts';
import { route, type Call } from '../router.ts';

/** Body of a change that needs approval. The body of a direct change contains only the new data. */
interface Filed {
  targetDomain: string;
  targetUserId: string;
  justification: string;
  scheduledOperationDateTime: string;
  userData: unknown;
  guidsToChange: unknown;
}

const countries = ['CA', 'DK', 'FR', 'DE', 'JP', 'MX', 'NL', 'NO', 'SG', 'GB', 'US'];
/**
 * Turns a region code into its English name, such as "CA" into "Canada".
 */
const countryNames = new Intl.DisplayNames('en', { type: 'region' });

function changeProfile(call: Call, target: Person, data: unknown, filed?: Filed) {
  // The picture is split off because the details show it apart from the other new data.
  const { picture, ...newUserData } = data as Record<string, unknown>;
  return lifecycleAction(call, {
    target,
    isDirect: !filed,
    jobType: JobType.UPDATE_PROFILE,
    row: {
      type: RequestType.UPDATE_USER_PROFILE,
      vondRequestType: RequestKind.UpdateProfile,
      typeFriendlyName: 'Update Profile',
      ...wordsOf(filed),
    },
    details: { changes: { newUserData, newUserPicture: picture as string } },
    // Puts the picture back, since saveProfile() takes everything in one object.
    effect: () => saveProfile(target, { picture, ...newUserData }),
  });
}

function changeDirectReports(call: Call, target: Person, data: unknown, filed?: Filed) {
  const guidsToChange = data as DirectReportChange;
  return lifecycleAction(call, {
    target,
    isDirect: !filed,
    jobType: JobType.UPDATE_DIRECT_REPORTS,
    row: {
      type: RequestType.UPDATE_DIRECT_REPORTS,
      vondRequestType: RequestKind.DirectReports,
      typeFriendlyName: 'Update Direct Reports',
      ...wordsOf(filed),
    },
    details: { changes: { guidsToChange } },
    effect: () => changeReports(target, guidsToChange),
  });
}

function wordsOf(filed: Filed | undefined) {
  const effectiveDate = filed?.scheduledOperationDateTime;
  // A missing or empty date adds no effectiveDate property at all. For a direct change, the
  // justification is undefined.
  return { justification: filed?.justification, ...(effectiveDate && { effectiveDate }) };
}

/**
 * Each row holds the direct path, the request path, the field of the filed body with the new data,
 * and the function. The first row gives PATCH on "profiledata" and POST on "updateprofile", which
 * reads userData. "as const" keeps the field names exact, so that they can index Filed.
 */
const subjects = [
  ['profiledata', 'updateprofile', 'userData', changeProfile],
  ['directreports', 'directreports', 'guidsToChange', changeDirectReports],
] as const;

/** Routes that change a user's profile and direct reports, directly or by request. */
export default [
  route('GET', '/vond/api/profiledata/availableCountries', () =>
    countries.map((value) => ({ value, text: countryNames.of(value) })),
  ),
  ...subjects.flatMap(([direct, request, field, change]) => [
    route('PATCH', `/vond/api/${direct}/:domain/users/:userId`, (call) =>
      actOn(call.params, (target) => change(call, target, call.body)),
    ),
    route('POST', `/vond/api/requests/user/${request}`, (call) => {
      const filed = call.body as Filed;
      // A request names its target in the body, because its address contains no user.
      const named = { domain: filed.targetDomain, userId: filed.targetUserId };
      return actOn(named, (target) => change(call, target, filed[field], filed));
    }),
  ]),
];
