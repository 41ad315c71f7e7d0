/*
 * Expands a compact table of releases into documents for the cloud store, each a pair of path and
 * fields. `releaseNotes` starts with a fixed welcome post. It then adds a document for each
 * release, directly followed by its notes, whose paths lie below that of the release.
 */
import type { Fields } from '../../src/app/core/cloud-store/document-query.ts';
import { daysFromNow } from './dates.ts';

const module = (id: string, name: string, logo: string) => ({
  id,
  name,
  icon: `/assets/images/svg/logos/${logo}-logo.svg`,
});
/**
 * The keys are what notes in `releases` refer to. The type `Note` accepts no others, so a new
 * module must be added here first.
 */
const modules = {
  general: module('general', 'Passgate', 'passgate'),
  apps: module('1', 'My Apps', 'sso'),
  approvals: module('2', 'Workflow Approver', 'approve-request'),
  groups: module('3', 'Group Management', 'gm'),
  reports: module('20', 'Reports', 'reports'),
};

/**
 * Every string after the description names a picture. A note may have none.
 */
type Note = [module: keyof typeof modules, description: string, ...pictures: string[]];

/**
 * Keys are collection names and become the start of each path. A version must be unique within its
 * collection, because the document's ID is made from it.
 */
const releases: Record<string, [version: string, daysAgo: number, ...notes: Note[]][]> = {
  'news-post-2': [
    [
      '12.230823',
      6,
      ['approvals', 'Requests open at a tap, and what you have read is no longer bold.', 'Inbox'],
      ['approvals', 'You see who else is looking at a request, so nobody decides it twice.'],
      ['apps', 'Type the first letters of an application to find it.', 'My Apps', 'Search'],
      ['general', 'Dark mode follows your device, or stays the way you like it.'],
      ['general', 'Larger text in three sizes: look for it in your profile.'],
    ],
    [
      '12.230601',
      90,
      ['groups', 'Extend a group before it ends: the last day is now on its first page.'],
      ['reports', 'Finished reports wait for you under the bell.', 'Notifications'],
    ],
  ],
  'vond-news': [
    [
      '11.0.28000',
      20,
      ['approvals', 'Large decisions run in the background. You are told when they are done.'],
      ['groups', 'Nested groups are counted once.'],
    ],
  ],
  'agent-news': [
    [
      '7.4',
      34,
      ['general', 'Accounts on slow systems are unlocked in half the time.'],
      ['general', 'The agent starts again by itself after a power cut.'],
    ],
  ],
  'cloud-reports-news': [
    ['3.2', 12, ['reports', 'New: "Berth access", who may enter which berth, and since when.']],
  ],
};

export function releaseNotes() {
  const documents: [string, Fields][] = [
    [
      'news-post/welcome',
      {
        module: [modules.general],
        title: 'Welcome aboard',
        app_version: '11.0',
        description: 'Passgate replaces the old password page. Everything is in one place now.',
        mockups: [pictureOf('Welcome')],
      },
    ],
  ];
  for (const [collection, list] of Object.entries(releases)) {
    for (const [version, days, ...notes] of list) {
      const id = `release-${version}`;
      const date = daysFromNow(-days);
      // The first release gets the path `news-post-2/release-12.230823`, and both of its dates lie
      // 6 days back.
      documents.push([
        `${collection}/${id}`,
        { id, app_version: version, dtRelease: date, dtCreated: date },
      ]);
      // Numbering restarts at `note-1` for each release. Without pictures, `mockups.length` is 0,
      // and spreading 0 adds nothing, so the field is absent instead of an empty list.
      notes.forEach(([key, description, ...pictures], index) => {
        const mockups = pictures.map((name) => ({ filePath: pictureOf(name) }));
        documents.push([
          `${collection}/${id}/latest-news/note-${index + 1}`,
          { module: modules[key], description, ...(mockups.length && { mockups }) },
        ]);
      });
    }
  }
  return documents;
}

/**
 * Names may contain spaces: "My Apps" becomes `/cloud/pictures/My%20Apps.svg`.
 */
function pictureOf(name: string) {
  return `/cloud/pictures/${encodeURIComponent(name)}.svg`;
}
