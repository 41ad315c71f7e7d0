/*
 * Turns a compact table of notices into stored documents for one user, and adds the release notes
 * and a list of users. The table gives ages in minutes, and timestamps are computed from the
 * current time on each call, so the notices keep their age. The table and `day` are constants
 * below the function, so it can be called only after this module has loaded.
 */
import type { Fields } from '../../src/app/core/cloud-store/document-query.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { daysFromNow } from './dates.ts';
import { knownPerson } from './people.ts';
import { releaseNotes } from './release-notes.ts';

/** Returns the initial documents of the document store. */
export function sampleDocuments(): [path: string, fields: Fields][] {
  const { domain, userId, guid } = knownPerson('anna.reed');
  const tray = `user-data/${domain}\\${userId}\\${guid}/notifications`;
  return [
    ...notices.map(([minutes, isRead, jobType, title, body = '', report = {}], index) => {
      // Only notices about finished reports bring a `report`, whose three IDs become fields beside
      // the others. The other notices spread an empty object and lack these fields.
      const fields = {
        jobType,
        title,
        body,
        isRead,
        timestamp: daysFromNow(-minutes / day),
        ...report,
      };
      // IDs follow the position in the table, starting at notice-1, so a row inserted in the
      // middle renumbers all later notices.
      return [`${tray}/notice-${index + 1}`, fields] as [string, Fields];
    }),
    ...releaseNotes(),
    ['bugseeUsers/users', { users: ['nora.park@harborline.test'] }],
  ];
}

/**
 * Minutes in a day. A notice from 4 minutes ago is dated -4 / 1440 days from now.
 */
const day = 1440;

/**
 * The `vondId` values 4101 and 4102 are also the keys in finished-reports.ts, so change them
 * together.
 */
const notices: [
  minutesAgo: number,
  isRead: boolean,
  jobType: JobType,
  title: string,
  body?: string,
  report?: { reportId: number; vondId: number; categoryId: number },
][] = [
  [4, false, JobType.UNLOCK_ACCOUNT, 'Your accounts are unlocked.', 'HARBOR, Oracle OID'],
  [
    38,
    false,
    JobType.REPORT_DOWNLOAD,
    'Your report "Group owners" is ready.',
    'Group owners.pdf',
    { reportId: 12, vondId: 4101, categoryId: 1 },
  ],
  [95, false, JobType.CREATE_GROUP, 'The group "Crane Crew North" was created.'],
  [
    3 * 60,
    true,
    JobType.REPORT_DOWNLOAD,
    'Your report "Berth access" is ready.',
    'Berth access.csv',
    { reportId: 14, vondId: 4102, categoryId: 2 },
  ],
  [9 * 60, false, JobType.ADD_GROUP_MEMBERS, '4 members were added.', 'Crane Crew North'],
  [day + 60, true, JobType.UPDATE_PROFILE, 'Your profile was updated.', 'Mobile phone, location'],
  [3 * day, true, JobType.RENAME_GROUP, 'The group is now called "Night Shift Planning".'],
  [
    5 * day,
    true,
    JobType.CHANGE_GROUP_EXPIRATION,
    'The group has a new last day.',
    'Quay Visitors',
  ],
  [9 * day, true, JobType.ADD_GROUP_OWNERS, 'Tina Vale is now an owner.', 'Tugs and Pilots'],
  [
    20 * day,
    true,
    JobType.REMOVE_GROUP_MEMBERS,
    '2 members could not be removed.',
    'Quay Visitors: the directory did not answer. Please try again.',
  ],
  [45 * day, true, JobType.UPDATE_DIRECT_REPORTS, 'Hugo Ivy now reports to you.'],
  [400 * day, true, JobType.REMOVE_ACCESS, 'Your access to "Container Yard Map" has ended.'],
];
