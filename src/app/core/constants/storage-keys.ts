/**
 * Keys of the records that pages store for each other. The records are deleted when the user signs
 * out.
 */
export const RecordKeys = {
  /** Unsaved input on pages that the user may return to. */
  DRAFTS: 'drafts',
  MENU_ENTRY: 'menuEntry',
  PM_MFA_SESSION_ID: 'pmSessionId', // text
  /** The user and the menu entry for which `PM_MFA_SESSION_ID` is valid. */
  PM_VERIFICATION: 'pmVerification',
  /** Systems that the user has selected for unlocking the account or resetting the password. */
  KH_USER_CONNECTORS: 'khConnectors',
  /** Result of the last password change or reset on each system. */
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
  CREATE_GROUP_PROPERTIES_CACHE_DATA: 'createGroupProperties',
  CREATE_GROUP_OWNERS_CACHE_DATA: 'createGroupOwners',
  CREATE_GROUP_MEMBERS_CACHE_DATA: 'createGroupMembers',
  CREATE_GROUP_MEMBERSHIPS_CACHE_DATA: 'createGroupMemberships',
  OWNERS_COUNT: 'ownersCount',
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
 * Keys of everything that is stored on the device. Values marked `text` are plain strings, and all
 * others are JSON.
 */
export const StorageKeys = {
  BASE_URL: 'baseUrl', // text
  AG_BASE_URL: 'agBaseUrl', // text
  REPORTS_BASE_URL: 'reportingUrl', // text
  LOGGED_IN: 'loggedIn',
  ACCESS_TOKEN: 'accessToken', // text
  REFRESH_TOKEN: 'refreshToken', // text
  /** Username from the sign-in form. Password forms pass it to password managers. */
  LOGIN_NAME: 'loginName', // text
  SSO_TOKEN: 'ssoToken', // text
  OIDC_DATA: 'oidcData',
  FIREBASE_TOKEN: 'firebaseToken', // text
  /** The user that the device was last registered to, for push messages. */
  PUSH_PERSON: 'pushPerson', // text
  /**
   * ID of the active session. Each tab also remembers the ID of the session that its own data
   * belongs to.
   */
  SESSION_ID: 'sessionId', // text
  /**
   * The user whose session has expired on the server. With this value, other tabs can distinguish
   * an expired session from a logout.
   */
  LAPSED_PERSON: 'lapsedPerson', // text
  /**
   * Hashes of links that have signed a user in, and of sessions that a logout has ended. A link is
   * rejected if its own hash or that of its session is stored here.
   */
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
  BIOMETRIC_ID_ENABLED: 'enableBiometricId', // text: the user who signs in with biometrics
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
  /** Copy of the data in `CacheService`, so that it survives a reload. */
  MAIN_BUCKET: 'mainBucket',
  REDIRECT_FOR_NOTIFICATION: 'redirectForNotification', // text
  NOTIFICATION_TYPE: 'notificationType', // text
  NOTIFICATION_DATA: 'notificationData',
  /** The user that the notification was meant for. Empty if nobody had signed in on the device. */
  NOTIFICATION_PERSON: 'notificationPerson', // text
  ...RecordKeys,
} as const;

/**
 * Keys of data that each tab stores for itself, because the user may work on different records in
 * two tabs. The menu entry isn't included, because a new tab reads the entry that was selected
 * last.
 */
export const TabKeys: ReadonlySet<string> = new Set(
  [StorageKeys.ANON_PM_TOKEN, StorageKeys.ANON_USER_DATA, ...Object.values(RecordKeys)].filter(
    (key) => key !== RecordKeys.MENU_ENTRY,
  ),
);
