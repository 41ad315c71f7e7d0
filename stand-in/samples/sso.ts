/*
 * Holds the sample applications of the sign-on portal and decides which of them a user gets.
 * `applicationsFor` picks a list by user ID. Most records are constants that several lists share,
 * while `ofManagers` generates its records from the `harbor` table at each call. `sampleOfSite`
 * goes the other way, from the name in an address back to the record, and searches the lists of
 * users as well as the catalog.
 */
import type { PortalRecord } from '../../src/app/sso/sso-app.ts';
import { daysFromNow } from '../data/dates.ts';
import type { Person } from '../data/person.ts';

/**
 * Number and cost of an application's licenses. Omitted values aren't configured. Without `yearly`,
 * the cost is paid only once.
 */
export type Licenses = Partial<Record<'bought' | 'assigned' | 'used' | 'cost' | 'yearly', number>>;

/**
 * All fields of a portal record are optional here except `Name`, which is declared again to make
 * it required. So a sample states only what sets it apart.
 */
export interface AppSample extends Partial<Omit<PortalRecord, 'TargetUser'>> {
  Name: string;
  /** Name of the application in addresses. */
  site: string;
  /** An icon of `@mdi/svg` and a color. The color fills the background, or with "pale" the icon. */
  picture: [icon: string, color: string, look?: 'pale'];
  /** Undefined if the server has no license figures for the application. */
  licenses?: Licenses;
  /** Number of sign-in pages, only for applications with a sign-in form. */
  pages?: 1 | 2;
  password?: string;
}
/**
 * Applications in a user's list need an ID, while entries of the catalog can do without.
 */
type Sample = AppSample & { Id: number };

/**
 * A cost of 0 is a configured value, unlike an omitted one. This object and `payroll` are also in
 * the catalog and in the lists of other users, so a change to them shows in all of these places.
 */
const wiki: Sample = {
  Id: 11,
  Name: 'Wiki',
  Description: 'Handbooks and house rules.',
  site: 'wiki',
  picture: ['book-open-page-variant', '#475069', 'pale'],
  Tags: 'green,blue',
  licenses: { bought: 25, assigned: 3, used: 3, cost: 0, yearly: 0 },
};
const payroll: Sample = {
  Id: 12,
  Name: 'Payroll',
  Description: 'HR portal',
  site: 'payroll',
  picture: ['cash-multiple', '#2b8a4b'],
  IsOIDCAuth: true,
  EnterpriseTags: 'finance',
  LastLoginDate: '2023-08-03T12:00:00.000Z',
  licenses: { bought: 30, assigned: 28, used: 26, cost: 100, yearly: 1200 },
};
const travel: Sample = {
  Id: 13,
  Name: 'Travel',
  Description: 'Book trips and hotels.',
  site: 'travel',
  picture: ['airplane', '#4a56c0', 'pale'],
  IsOIDCAuth: true,
  IsSAML2Auth: true,
  Tags: 'red,blue,green',
  LastLoginDate: '2023-08-20T12:00:00.000Z',
  licenses: { bought: 30, assigned: 20, used: 11, cost: 100, yearly: 1200 },
};
/**
 * More licenses are assigned than bought, 7 of 5, and without `yearly` the cost is paid once. The
 * password contains a quotation mark and a single backslash, which have to be escaped wherever it
 * is written into JSON or a script.
 */
const timeSheets: Sample = {
  Id: 14,
  Name: 'Time Sheets',
  Description: 'Hours, shifts and overtime.',
  site: 'time',
  picture: ['clock', '#1d8a70'],
  pages: 1,
  password: 'Ti"me\\2023',
  licenses: { bought: 5, assigned: 7, used: 7, cost: 50 },
};
const notes: Sample = {
  Id: 16,
  Name: 'Notes',
  Description: 'Lists and reminders.',
  site: 'notes',
  picture: ['note-text', '#a9860f', 'pale'],
  pages: 1,
  CredentialsPopulated: false,
  isPersonalApp: true,
  Tags: 'hr',
  licenses: {},
};

/**
 * Each entry brings a case of its own, such as two sign-in pages, shared credentials or a hidden
 * application. Empty `licenses` mean that no figure is configured, whereas Printer Portal omits
 * them because there are no figures at all. Script Link has a `javascript:` URL: a browser that
 * ran it would leave an entry in `localStorage`, which shows that it happened.
 */
const ofAnna: Sample[] = [
  wiki,
  payroll,
  travel,
  timeSheets,
  {
    Id: 15,
    Name: 'Old Intranet',
    Description: 'News and forms of former years.',
    site: 'intranet',
    picture: ['web', '#6b7385'],
    pages: 2,
    licenses: {},
  },
  notes,
  {
    Id: 17,
    Name: 'Shared Mail',
    Description: 'The mailbox of the crane team.',
    site: 'mail',
    picture: ['email-multiple', '#d9603b'],
    SharedCredentials: true,
    licenses: {},
  },
  {
    Id: 18,
    Name: 'Hidden Docs',
    Description: 'Old documents.',
    site: 'docs',
    picture: ['folder', '#8a6d3b'],
    Hidden: true,
    licenses: {},
  },
  {
    Id: 19,
    Name: 'Printer Portal',
    Description: 'Print jobs and toner.',
    site: 'printer',
    picture: ['printer', '#47809a', 'pale'],
  },
  {
    Id: 20,
    Name: 'Script Link',
    Description: 'A link that is no address.',
    site: 'script',
    picture: ['script-text', '#b63f3f', 'pale'],
    TargetSiteUrl: "javascript:localStorage.setItem('hacked',1)",
    licenses: {},
  },
];

const autoNews: Sample = {
  Id: 21,
  Name: 'Auto News',
  Description: 'Opens by itself every morning.',
  site: 'news',
  picture: ['newspaper', '#1c5fa8'],
  AutoSignOnEnabled: true,
  licenses: {},
};

// prettier-ignore
const harbor: [name: string, about: string, picture: AppSample['picture'], more?: Partial<Sample>][] = [
  ['Berth Planner', 'Plans which ship lies where, and for how long.', ['anchor', '#1c5fa8'], { IsOIDCAuth: true }],
  ['Dock Mail', 'Mail and calendar.', ['email', '#d9603b', 'pale'], { IsSAML2Auth: true }],
  ['Time Sheets', 'Hours, shifts and overtime.', timeSheets.picture, { site: 'time', pages: 1 }],
  ['Cargo Ledger', 'Manifests, bills of lading and the history of every container that has passed the port.', ['package-variant-closed', '#a06a1a', 'pale']],
  ['Crew Roster', 'Who works which shift.', ['account-group', '#6650b5'], { Tags: 'daily' }],
  ['Tide Tables', 'High and low water.', ['waves', '#1586a8', 'pale'], { SharedCredentials: true }],
  ['Crane Watch', 'Load and wind at each crane.', ['crane', '#d08a14'], { Tags: 'daily' }],
  ['Gate Pass', 'Passes for visitors and lorries.', ['boom-gate-up', '#b63f3f']],
  ['Fleet Map', 'Where tugs and pilot boats are.', ['map-marker-radius', '#2b8a4b', 'pale']],
  ['Customs Desk', 'Declarations and releases.', ['stamper', '#29406b'], { SharedCredentials: true }],
  ['Help Line', 'Report a fault, ask for help.', ['lifebuoy', '#c8443c', 'pale']],
  ['Reefer Monitor', 'Temperatures of cooled containers.', ['snowflake', '#2a7fc4', 'pale']],
  ['Invoice Inbox', 'Invoices to check and release.', ['receipt-text', '#8a4a9c', 'pale'], { EnterpriseTags: 'finance' }],
  ['Pilot Booking', 'Order a pilot or a tug.', ['ferry', '#11707e']],
  ['Safety Drills and Training', 'Courses and certificates.', ['hard-hat', '#c46f14', 'pale']],
  ['Travel', 'Book trips and hotels.', travel.picture, { IsSAML2Auth: true }],
  ['Yard Inventory', 'Spare parts and tools.', ['warehouse', '#5c6a3a']],
  ['Expense Log', 'Receipts and mileage.', ['wallet', '#a8447a'], { pages: 1, CredentialsPopulated: false, EnterpriseTags: 'finance' }],
  ['Notes', 'Lists and reminders.', notes.picture, { pages: 1, CredentialsPopulated: false, isPersonalApp: true }],
  ['Weather Station', 'Wind and sight at the piers.', ['weather-windy', '#47809a'], { pages: 1, CredentialsPopulated: false }],
];

/**
 * Turns each line of `harbor` into a record. The figures depend only on the position in the table,
 * so they vary between applications but are the same at each call. Moving a line changes its ID
 * and its figures.
 */
function ofManagers() {
  return harbor.map(([Name, Description, picture, more], at): Sample => {
    // Dock Mail at position 1 gets 20 + 1 * 10 = 30 bought, 30 * 0.7 = 21 assigned, 21 * 0.9 = 19
    // used after rounding, and a cost of 13. The share of assigned licenses goes up to 1.1, so
    // some applications exceed what was bought: Tide Tables has 77 of 70. The share in use is at
    // most 1, so it never exceeds the assigned number.
    const bought = 20 + ((at * 37) % 9) * 10;
    const assigned = Math.round(bought * (0.6 + ((at * 7) % 6) / 10));
    const used = Math.round(assigned * (0.4 + ((at * 5) % 7) / 10));
    const cost = 2 + ((at * 11) % 30);
    // IDs run from 31 to 50, clear of the 11 to 21 used above. The last sign-in moves back with
    // the square of the position, 30 days at position 10, and is null from position 14. `more`
    // comes last to replace derived values: Time Sheets gets the site "time" instead of
    // "time-sheets".
    return {
      Id: 31 + at,
      Name,
      Description,
      picture,
      site: Name.toLowerCase().replaceAll(' ', '-'),
      licenses: { bought, assigned, used, cost, yearly: cost * 12 },
      ShowCostEnabled: at % 3 === 0,
      LastLoginDate: at < 14 ? daysFromNow(-at * at * 0.3) : null,
      ...more,
    };
  });
}

/**
 * Users without a case of their own get Wiki and Payroll, and the two managers get the
 * applications of `harbor` as well.
 */
export function applicationsFor({ userId }: Person): Sample[] {
  if (userId === 'anna.reed') return ofAnna;
  if (userId === 'ben.cole') return [autoNews];
  if (userId === 'vera.west') return [];
  return [wiki, payroll, ...(['nora.park', 'owen.park'].includes(userId) ? ofManagers() : [])];
}

/** Applications that every user can add. */
export const catalog: AppSample[] = [
  {
    Name: 'Chart Maker',
    Description: 'Diagrams from your figures.',
    site: 'charts',
    picture: ['chart-bar', '#6650b5', 'pale'],
    pages: 1,
  },
  {
    Name: 'Meeting Rooms',
    Description: 'Book a room, with picture and sound.',
    site: 'rooms',
    picture: ['video', '#3a6fd4'],
    pages: 1,
  },
  wiki,
  payroll,
];

/**
 * The first match wins, so the order of the lists matters. "time", "travel" and "notes" also occur
 * in `harbor`, but the records from `ofAnna` are found, among them the one with a password. An
 * unknown site gives `undefined`.
 */
export const sampleOfSite = (site: string) =>
  [...ofAnna, autoNews, ...ofManagers(), ...catalog].find((sample) => sample.site === site);

/** Called for every module. My Apps has no samples in the shared data. */
export default function enter() {}
