/**
 * Defines what the edit page can be doing, together with the tabs and messages that belong to it.
 * `EditApplications` is the one mode without a tab, because it applies when no tab is active.
 */
export type EditMode =
  | 'EditApplications'
  | 'UpdateAccount'
  | 'AutoSignOn'
  | 'licenseManagement'
  | 'AppTagApplications'
  | 'HideApplication'
  | 'RemoveApplication';

/** Tabs of the edit page. Each tab has either the name of an icon or its URL (`src`). */
export const tabs: readonly { mode: EditMode; text: string; icon?: string; src?: string }[] = [
  { mode: 'UpdateAccount', text: 'Account', icon: 'person-outline' },
  { mode: 'AutoSignOn', text: 'Sign-On', src: 'assets/images/svg/add-menu/auto-launch.svg' },
  { mode: 'licenseManagement', text: 'License', src: 'assets/images/edit-page/license.svg' },
  { mode: 'AppTagApplications', text: 'Tags', src: 'assets/images/svg/views-icons/tags.svg' },
  { mode: 'HideApplication', text: 'Hide', icon: 'ban-outline' },
  { mode: 'RemoveApplication', text: 'Remove', icon: 'trash-outline' },
];

/**
 * The keys decide which modes count as a `SendingMode`. `AppTagApplications` is no key here, so it
 * is left out, and `UpdateTags` is left out because it is no `EditMode`. A new key that is also a
 * mode needs its own case in `EditSession.saveOne`.
 */
export const SsoEditMessages = {
  UpdateAccount: 'Okay, got it username and password saved.',
  AutoSignOn: 'Your awesome auto sign-on options saved.',
  licenseManagement: 'Excellent! show cost options saved.',
  HideApplication: 'Done! Hidden options saved.',
  RemoveApplication: 'Done! Applications removed.',
  UpdateTags: 'Application Tags are updated successfully.',
};

export const NOTHING_TO_REMOVE =
  'You can remove only applications you added yourself. Select one of those.';
export const APP_NOT_FOUND = 'You no longer have this application.';

/** Modes in which the "Done" button saves changes. */
export type SendingMode = EditMode & keyof typeof SsoEditMessages;
