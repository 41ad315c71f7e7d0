import { StorageKeys } from '../../core/constants/storage-keys';

/**
 * Storage keys of data that pages pass to each other. The main menu deletes this data, because it
 * is no longer needed there.
 */
export const temporaryData = [
  StorageKeys.ANON_PM_TOKEN,
  StorageKeys.ANON_USER_DATA,
  StorageKeys.SELECTED_GROUP,
  StorageKeys.GROUP_MEMBERS_MAX_PAGE_NUMBER,
  StorageKeys.GROUP_OWNERS,
  StorageKeys.OWNERS_COUNT,
  StorageKeys.GROUP_OWNERS_SEARCH_INPUT,
  StorageKeys.GROUP_OWNERS_SORT_BY,
  StorageKeys.GROUP_MEMBERS,
  StorageKeys.GROUP_MEMBERS_SEARCH_INPUT,
  StorageKeys.GROUP_MEMBERS_SORT_BY,
  StorageKeys.GROUP_MEMBERSHIPS,
  StorageKeys.SELECTED_USER,
  StorageKeys.SELECTED_USER_MANAGER,
  StorageKeys.PM_MFA_SESSION_ID,
  StorageKeys.KH_USER_CONNECTORS,
  StorageKeys.KH_CONNECTOR_RESULTS,
  StorageKeys.HD_MFA_SESSION_ID,
  StorageKeys.HD_USER_CONNECTORS,
  StorageKeys.REQUEST_STATUS_DETAIL,
];
