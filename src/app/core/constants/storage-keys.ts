/** What pages leave for one another. It goes when the person signs out. */
export const RecordKeys = {
  /** What was chosen on pages that their person may come back to. */
  CHOICES: 'choices',
  MENU_ENTRY: 'menuEntry',
  PM_MFA_SESSION_ID: 'pmSessionId', // text
  /** When a user who isn't signed in last pressed something after verifying their identity, in ms. */
  PM_LAST_PRESS: 'pmLastPress',
  KH_USER_CONNECTORS: 'khConnectors',
  KH_CONNECTOR_RESULTS: 'khConnectorResults',
  HD_MFA_SESSION_ID: 'hdSessionId', // text
  TARGET_USER: 'targetUser',
  TARGET_LCM_USER: 'targetLcmUser',
  HD_USER_CONNECTORS: 'hdUserConnectors',
  REHIRE_PASS_CHANGES: 'rehirePassChanges',
  REHIRE_SELECTED_OU: 'rehireSelectedOu',
  TRANFER_USER_SELECTED_ROLE: 'transferUserSelectedRole',
  APPROVER_DETAIL: 'approverDetail',
  REQUEST_STATUS_DETAIL: 'requestStatusDetail',
  SELECTED_CAMPAIGN_STATUS: 'selectedCampaignStatus',
  SELECTED_ASSIGNMENT: 'selectedAssignment',
  SELECTED_USER: 'selectedUser',
  SELECTED_USER_MANAGER: 'selectedUserManager',
  SELECTED_GROUP: 'selectedGroup',
  SELECTED_NESTED_GROUP: 'selectedNestedGroup',
  PRIMARY_OWNER: 'groupPrimaryOwner',
  CREATE_GROUP_PROPERTIES_CACHE_DATA: 'createGroupProperties',
  CREATE_GROUP_OWNERS_CACHE_DATA: 'createGroupOwners',
  CREATE_GROUP_MEMBERS_CACHE_DATA: 'createGroupMembers',
  CREATE_GROUP_MEMBERSHIPS_CACHE_DATA: 'createGroupMemberships',
  GUIDS_TO_EXCLUDE: 'guidsToExclude',
  OWNER_GUIDS_TO_EXCLUDE: 'ownerGuidsToExclude',
  GROUP_GUIDS_TO_EXCLUDE: 'groupGuidsToExclude', // text
  OWNERS_COUNT: 'ownersCount',
  GROUP_OWNERS_UPDATED: 'groupOwnersUpdated',
  GROUP_OWNERS: 'groupOwners',
  GROUP_OWNERS_SEARCH_INPUT: 'groupOwnersSearchInput', // text
  GROUP_OWNERS_SORT_BY: 'groupOwnersSortBy', // text
  GROUP_MEMBERS: 'groupMembers',
  GROUP_MEMBERS_COUNT: 'groupMembersCount',
  GROUP_MEMBERS_PAGE_NUMBER: 'groupMembersPageNumber',
  GROUP_MEMBERS_MAX_PAGE_NUMBER: 'groupMembersMaxPageNumber',
  GROUP_MEMBERS_SEARCH_INPUT: 'groupMembersSearchInput', // text
  GROUP_MEMBERS_SORT_BY: 'groupMembersSortBy', // text
  GROUP_MEMBERSHIPS: 'groupMemberships',
  MEMBERSHIP_SEARCH_INPUT: 'membershipSearchInput', // text
  MEMBERSHIP_PAGE_NUMBER: 'membershipPageNumber',
  MEMBERSHIP_MAX_PAGE_NUMBER: 'membershipMaxPageNumber',
  MEMBERSHIP_COUNT: 'membershipCount',
} as const;

/**
 * The names of all that is kept on the device. `text` values are read back raw, the others as JSON.
 */
export const StorageKeys = {
  BASE_URL: 'baseUrl', // text
  AG_BASE_URL: 'agBaseUrl', // text
  REPORTS_BASE_URL: 'reportingUrl', // text
  LOGGED_IN: 'loggedIn',
  ACCESS_TOKEN: 'accessToken', // text
  REFRESH_TOKEN: 'refreshToken', // text
  SSO_TOKEN: 'ssoToken', // text
  OIDC_DATA: 'oidcData',
  FIREBASE_TOKEN: 'firebaseToken', // text
  /** For whom the device was last registered to receive push messages. */
  PUSH_PERSON: 'pushPerson', // text
  /** Names the session in force. Each tab notes beside what it keeps to itself whose session that is of. */
  SESSION_ID: 'sessionId', // text
  /** Whose session the server has ended. All tabs learn from it that nobody has signed out. */
  LAPSED_PERSON: 'lapsedPerson', // text
  /** Hashes of the links that handed a session over. Each counts once. */
  USED_LINKS: 'usedLinks', // text
  ANON_PM_TOKEN: 'anonPmToken', // text
  ANON_USER_DATA: 'anonUserData',
  SESSION_TOKEN: 'khAuthSessionToken', // text
  SOURCE: 'source', // text
  MEMO_USERNAME: 'memoUsername', // text
  MEMO_COMPANY_NAME: 'memoCompanyName', // text
  SHOW_CHATBOT: 'showChatBot',
  PIN: 'pin', // text
  PIN_ENABLED: 'pinEnabled',
  BIOMETRIC_ID_ENABLED: 'enableBiometricId', // text: whom the phone recognises
  DID_TUTORIAL: 'didTutorial', // text
  SHOW_UPDATE: 'showUpdate',
  APP_VERSION: 'appVersion', // text
  IS_DARK_MODE: 'isDarkMode', // text
  TEXT_SIZE: 'textSize', // text
  SSO_HOME_VIEW: 'ssoHomeView', // text
  OPENED_APPS: 'openedApps',
  AUTO_SIGN_ON_DONE: 'autoSignOnDone',
  FLAG: 'flag',
  ADD_APP_OPTIONS: 'addAppOptions',
  PORTAL_VIEW_OPTIONS: 'portalViewOptions',
  PG_REPORT_LIST: 'pgReportList',
  MAIN_BUCKET: 'mainBucket',
  REDIRECT_FOR_NOTIFICATION: 'redirectForNotification', // text
  NOTIFICATION_TYPE: 'notificationType', // text
  NOTIFICATION_DATA: 'notificationData',
  /** For whom the notification was. Empty where nobody had signed in on the device. */
  NOTIFICATION_PERSON: 'notificationPerson', // text
  ...RecordKeys,
} as const;

/**
 * What belongs to one tab, where somebody does one thing for one person: another tab may do it for somebody else.
 * The start reads the menu entry, also in a new tab.
 */
export const TabKeys: ReadonlySet<string> = new Set(
  [StorageKeys.ANON_PM_TOKEN, StorageKeys.ANON_USER_DATA, ...Object.values(RecordKeys)].filter(
    (key) => key !== RecordKeys.MENU_ENTRY,
  ),
);
