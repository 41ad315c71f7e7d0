/*
 * Files requests that are already approved and adds the work items that follow from them, for
 * people who have to hand out equipment or create accounts. `requests` maps request IDs to their
 * items. For each ID, `enter` first files the request and then passes the result to `addWorkItem`
 * with each item, so the order of these two steps matters. `ageOf` spreads the requests over time.
 */
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import { daysFromNow } from '../data/dates.ts';
import { fileRequest, requestUser, Status, type Details } from '../data/requests.ts';
import { addWorkItem, type WorkItem } from '../data/work-items.ts';
import { row } from './request-rows.ts';

/**
 * `device` and `virtual` belong in the `row` of a sample, while `account` belongs in its
 * `options`.
 */
const device = { privilegeType: 2 };
const virtual = { privilegeType: 1 };
const account = { isVirtual: true, userIdIsRequired: true, passwordIsRequired: true };

/**
 * `name` and `privilege` are the short form of two row fields. The other fields go to
 * `addWorkItem`, with `row` merged over the computed one.
 */
interface Sample {
  name: string;
  privilege: number;
  options: Partial<WorkItem['options']>;
  row?: Partial<WorkItem['row']>;
  account?: WorkItem['account'];
  asset?: WorkItem['asset'];
}

/**
 * The 41 names get the request IDs 605 to 645 and the privileges 916 to 956. The formula in
 * `ageOf` counts on this length: with more names, the oldest requests would be more than 90 days
 * old.
 */
const plain =
  `Gate Key, Parking Space, Safety Vest, Desk Lamp, Pier Map, Visitor Badge, Work Boots, Rain Gear, Tool Box,
  Night Lamp, Boat Hook, Life Vest, Sea Chest, Mooring Gloves, Helmet, Ear Plugs, Logbook, Ink Stamp, Tide Table,
  Flag Set, Whistle, First Aid Kit, Winter Jacket, Locker Key, Chart Case, Crane Pass, Signal Lamp, Rope Kit,
  Canteen Card, Harness, Thermos, Compass, Binoculars, Desk Phone, Door Sign, Name Tag, Ferry Card, Bicycle,
  Umbrella, Uniform, Berth Stool`.split(/,\s+/);

/** Work items by request ID. */
const requests = (): Record<number, { target?: string; details?: Details; items: Sample[] }> => ({
  601: {
    details: {
      form: {
        FormName: 'Equipment form',
        Answers: [
          { Name: 'Cost center', Answer: '<p>4410 Pilots</p>' },
          { Name: 'Needed from', Answer: 'The first of the month' },
        ],
      },
    },
    items: [
      { name: 'Locker', privilege: 911, options: { isNormal: true, notesAreRequired: true } },
      {
        name: 'Ledger Login',
        privilege: 912,
        options: account,
        row: virtual,
        account: { userID: 'hivy01', password: '', notes: '' },
      },
    ],
  },
  602: {
    details: {
      conflicts: [
        {
          Name: 'Chart Keeper',
          BsrPath: 'Harbor/Operations/Charts',
          Description: 'Whoever keeps the charts must not carry them <i>off the pier</i>.',
          SodConflictAdded: daysFromNow(-120),
        },
      ],
    },
    items: [
      {
        name: 'Tablet',
        privilege: 913,
        options: { isAsset: true },
        row: device,
        asset: {
          make: '',
          model: '',
          serialNumber: '',
          makeIsRequired: true,
          modelIsRequired: true,
          serialIsRequired: true,
          allowUpdateOfMake: true,
          allowUpdateOfModel: true,
          allowUpdateOfSerialNumber: true,
        },
      },
    ],
  },
  603: {
    items: [
      {
        name: 'Radio',
        privilege: 914,
        options: { isAsset: true },
        row: {
          ...device,
          vondRequestType: RequestKind.Recipient,
          requestTypeFriendlyName: 'Recipient Item',
        },
        asset: {
          make: 'Northwave',
          model: 'Deck 7',
          serialNumber: 'NW-7-20391',
          makeIsRequired: false,
          modelIsRequired: false,
          serialIsRequired: false,
          allowUpdateOfMake: false,
          allowUpdateOfModel: false,
          allowUpdateOfSerialNumber: false,
        },
      },
    ],
  },
  604: {
    target: 'rosa.stone',
    items: [{ name: 'Pier Login', privilege: 915, options: account, row: virtual }],
  },
  ...Object.fromEntries(
    plain.map((name, at) => [
      605 + at,
      { items: [{ name, privilege: 916 + at, options: { isNormal: true } }] },
    ]),
  ),
});

/** Adds the work items of Olga Park and Paul Quinn, and the approved requests that caused them. */
export default function enter() {
  // Object keys arrive as strings, so the ID has to be turned back into a number before it's
  // compared and calculated with. Keys that are whole numbers are visited in ascending order.
  for (const [id, { target = 'hugo.ivy', details, items }] of Object.entries(requests())) {
    const number = Number(id);
    const age = ageOf(number);
    // The request is named after its first item, so each entry needs at least one. Request 601 has
    // two items and is called Locker, although it also leads to a Ledger Login. The sample's
    // details are spread last and add a form or conflicts to the common route and verdict.
    const request = fileRequest({
      row: {
        ...row(RequestType.ADD, RoutableItemType.privilege, 'Add Privilege', items[0].name),
        id: number,
        status: Status.APPROVED,
        routableItemId: items[0].privilege,
        submitDate: daysFromNow(-age),
        submittingUser: requestUser('anna.reed'),
        targetUser: requestUser(target),
        justification: 'The new watch plan needs it.',
      },
      approvers: [],
      details: {
        route: ['nora.park'],
        verdicts: [{ isApproved: true, comment: 'Agreed.' }],
        ...details,
      },
    });
    // The new `row` replaces the one that came with `rest`, so `rest.row` is spread again at its
    // end; otherwise fields like `privilegeType` would be lost. The approval lies halfway between
    // submission and now: a request from 90 days ago was approved 45 days ago. Items of requests
    // 601 to 610 are unread, and only the item of 606 is flagged.
    for (const { name, privilege, ...rest } of items) {
      addWorkItem(request, {
        grantors: ['olga.park', 'paul.quinn'],
        ...rest,
        row: {
          name,
          description: `${name}, as used by the <b>pilots</b>`,
          routableItemID: privilege,
          approvalDate: daysFromNow(-age / 2),
          isRead: number > 610,
          isFlagged: number === 606,
          ...rest.row,
        },
      });
    }
  }
}

/**
 * Returns the age of a request in days. The first four requests are less than an hour old, and the
 * others are between an hour and three months old.
 */
function ageOf(number: number) {
  // The first four ages grow evenly: 601 gives 0.01 days, about 14 minutes, and 604 gives 0.04
  // days, about 58 minutes. After that, the age in hours grows by a constant factor, from 1 hour
  // for 605 over about 46 hours for 625 to 2160 hours, or 90 days, for 645. Recent requests are
  // thus close together and old ones far apart.
  return number < 605 ? (number - 600) / 100 : (90 * 24) ** ((number - 605) / 40) / 24;
}
