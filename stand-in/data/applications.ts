import { createHash } from 'node:crypto';
import type { AppMetrics, PortalRecord } from '../../src/app/sso/sso-app.ts';
import { applicationsFor, type AppSample, type Licenses } from '../samples/sso.ts';
import { findPerson, stateOfEach } from './people.ts';
import type { Person } from './person.ts';

/** An application in the portal of one user, with that user's credentials and settings. */
export interface Application extends AppSample {
  Id: number;
  AccessKey: string;
  TargetUser: string;
  password: string;
}

export const applicationsOf = stateOfEach((person) =>
  applicationsFor(person).map((sample) => applicationFrom(sample, person)),
);

export function applicationFrom(
  sample: AppSample & { Id: number },
  { userId }: Person,
): Application {
  const { CredentialsPopulated = true, Id } = sample;
  // The key ends with the user ID, because some requests contain only the key and no token.
  const secret = createHash('sha256').update(`${userId}/${Id}`).digest('hex').slice(0, 32);
  return {
    AccessKey: `${secret}-${userId}`,
    TargetUser: CredentialsPopulated ? userId : '',
    password: CredentialsPopulated ? `Quay-${Id}` : '',
    ...sample,
    CredentialsPopulated,
  };
}

export function applicationOfKey(key = '') {
  const owner = findPerson(key.slice(33));
  return owner && applicationsOf(owner).find(({ AccessKey }) => AccessKey === key);
}

/**
 * Returns the portal's record of an application. `server` is the main server's address, as the
 * browser reaches it.
 */
export function portalRecordOf(app: Application, server: string): PortalRecord {
  const { Id, Name, site, password, pages, ...rest } = app;
  // JSON omits undefined fields, so these two aren't sent.
  const fields = { ...rest, picture: undefined, licenses: undefined };
  return {
    Id,
    Name,
    SsoEnterpriseInstanceId: `company-${site}`,
    TargetSiteUrl: `${server}/sites/${site}`,
    SmallImageFileName: `${server}/apps/${site}.svg`,
    Tags: '',
    EnterpriseTags: '',
    IsOIDCAuth: false,
    IsSAML2Auth: false,
    isWebFormAuth: !!pages,
    AutoSignOnEnabled: false,
    SharedCredentials: false,
    ShowCostEnabled: false,
    Hidden: false,
    isPersonalApp: false,
    LastLoginDate: null,
    // The portal never returns the real password.
    Password: password ? '********' : '',
    ...fields,
  };
}

export function metricsOf({ Id, LastLoginDate }: Application, licenses: Licenses): AppMetrics {
  const { bought = -1, assigned = -1, used = -1, cost = -1, yearly = -1 } = licenses;
  const isSetUp = bought > -1;
  const [spare, needed] = [Math.max(bought - used, 0), Math.max(assigned - bought, 0)];
  const count = (number: number) => (isSetUp ? number : -1);
  const money = (number: number) => count(number * (yearly > -1 ? yearly : cost));
  const percent = (number: number) => count(Math.round((number / bought) * 1000) / 10);
  const colors = (name: string, code: number) =>
    ['Dollars', 'Count', 'Percent'].map((unit) => [`color_${name}_${unit}`, isSetUp ? code : 0]);
  /**
   * Returns the color code of a number of licenses: 1 (green) for more than 80% of the purchased
   * licenses, 3 (red) for 40% or less.
   */
  const rating = (number: number) => (number > bought * 0.8 ? 1 : number > bought * 0.4 ? 2 : 3);
  const days = LastLoginDate ? (Date.now() - Date.parse(LastLoginDate)) / 86_400_000 : -1;

  return {
    Id,
    LicensesPurchased: bought,
    LicensesAssigned: assigned,
    LicensesUsed: used,
    CostPerLicense: cost,
    AnnualCostPerLicense: yearly,
    Owned_MonValue: money(bought),
    Assigned_MonValue: money(assigned),
    Used_MonValue: money(used),
    Savings_MonValue: money(spare),
    Needed_MonValue: money(needed),
    Owned_Percent: percent(bought),
    Assigned_Percent: percent(assigned),
    Used_Percent: percent(used),
    Savings_Percent: percent(spare),
    Needed_Percent: percent(needed),
    Savings_Count: count(spare),
    Needed_Count: count(needed),
    LastLoginDays: Math.floor(days),
    color_LastLaunched_Days: LastLoginDate ? 3 : 0,
    ...(Object.fromEntries([
      ...colors('Bought', 0),
      ...colors('Configured', rating(assigned)),
      ...colors('Used', rating(used)),
      ...colors('Savings', rating(used)),
      ...colors('Needed', needed ? 3 : 1),
    ]) as AppMetrics),
  };
}
