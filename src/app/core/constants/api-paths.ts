/**
 * Paths of all requests to the four servers: the discovery service, the main server, the
 * access-governance server and the reporting server. `fillPath` replaces `{{name}}` and `{name}`
 * with percent-encoded values.
 */
export const ApiPaths = {
  // Discovery service
  RDS_ANON_LOOKUP: 'anon-lookup',
  RDS_ANON_ALTERNATIVE_LOOKUP: 'anon-alternative-lookup',
  RDS_GET_DOMAINS: 'get-domains',
  RDS_ANON_TOKEN: 'anon-token',
  RDS_GET_CHECK_PASSWORDLESS: 'passwordless/check',
  RDS_PASSWORDLESS_CREATE_SESSION: 'passwordless/init',
  RDS_PASSWORDLESS_MFA_ACTION: 'passwordless/action',
  RDS_PASSWORDLESS_PICKLIST: 'passwordless/picklist',
  RDS_PASSWORDLESS_VALIDATE: 'passwordless/validate',
  RDS_GET_ANON_KH_TOKEN: 'password-management/anon-token',
  RDS_ANON_PM_MFA_CREATE_SESSION: 'password-management/mfa/init',
  RDS_ANON_PM_MFA_PICKLIST: 'password-management/mfa/picklist',
  RDS_ANON_PM_MFA_ACTION: 'password-management/mfa/action',
  RDS_PM_CONNECTORS: 'password-management/connectors',
  RDS_PM_UNLOCK_ACCOUNT: 'password-management/unlock',
  RDS_PM_RESET_PASSWORD: 'password-management/reset',

  // Main server: sign-in, permissions and general settings
  JWT_USER_AUTHORIZE: '/api/token',
  GET_AUTHORIZATIONS: 'api/authorizations',
  GET_PASSWORD_MFA_REQUIRED_MENU_ENTRY: 'api/mfa-password-required/{{menuEntry}}',
  GET_VOND_VERSION: 'api/generic/vondVersion',
  GET_SERVER_TIMEZONE: '/api/generic/timezone',
  GET_AG_BASE_URL: '/api/v1/ag/get-ag3-url',
  GET_TOKEN_BY_CAPTCHA: '/api/v1/anon-kh-auth/token',
  GET_APPROVER_REQUEST_COUNT: '/api/approver/requests-count',
  USER_PICTURE: '/api/domains/{{domain}}/users/{{userId}}/photo',

  // Main server, self-service password management
  CHANGE_PASSWORD_CONNECTORS: '/api/domains/{{domain}}/users/{{userId}}/changepassword/connectors',
  CHANGE_PASSWORD: '/api/domains/{{domain}}/users/{{userId}}/changepassword',
  GET_POLICY_NAMES:
    '/api/v1/pb/show_pb_rules/policyname?connectorId={{connectorId}}&userGuid={{userGuid}}',
  GET_POLICY_DETAILS:
    '/api/v1/pb/show_pb_rules/policydetails?connectorId={{connectorId}}&policyName={{policyName}}',
  GET_PASSWORD_VIOLATIONS: '/api/v1/pb/show_pb_rules/password_eval',
  GET_PB_ENABLED: '/api/v1/pb/enabled',
  GET_KH_AUTH_SESSION: '/api/domains/{{domain}}/users/{{userId}}/khAuthSession',
  PM_PICKLIST: '/api/domains/{{domain}}/users/{{userId}}/khAuthSession/{{khAuthSessionToken}}',
  KH_CONNECTORS:
    '/api/domains/{{domain}}/users/{{userId}}/khconnectors?khAuthSessionId={{khAuthSessionToken}}',
  RESET_PASSWORD: '/api/domains/{{domain}}/users/{{userId}}/khconnectors/resetPassword',
  UNLOCK_ACCOUNT: '/api/domains/{{domain}}/users/{{userId}}/khconnectors/unlock-multi',
  PM_ACCOUNT_INFO: '/api/kh/account-info',
  GET_PWD_MASKING_CONFIG: '/api/configurations/getPaswordMasking',
  PASSWORDLESS_MFA_ACTION:
    '/api/authentication/{{domain}}/users/{{userId}}/product/{{productType}}/challenge/{{khAuthSessionToken}}',

  // Main server, help desk
  HELPDESK_SEND_ENROLL_INVITATION: '/api/helpdesk-action/send-enroll-invitation',
  HELPDESK_GET_ACCOUNT_INFO: '/api/helpdesk-action/account-info',
  HELPDESK_GET_MAPPED_IDS: '/api/helpdesk-action/get-mapped-ids',
  HELPDESK_GET_AUDIT_DATA: '/api/helpdesk-action/audit-log-data',
  HELPDESK_UNENROLL_USER: '/api/helpdesk-action/unenroll',
  HELPDESK_SEARCH_USERS: '/api/helpdesk-action/user-search',
  HELPDESK_TARGET_USER_LOOKUP: '/api/helpdesk-auth/lookup-user',
  HELPDESK_GET_DOMAINS: '/api/helpdesk-action/get-domains',
  HELPDESK_INIT_AUTH_SESSION: '/api/helpdesk-auth/initiate-auth-session',
  HELPDESK_GET_PICKLIST: '/api/helpdesk-auth/picklist',
  HELPDESK_MFA_STEP: '/api/helpdesk-auth/auth',
  HELPDESK_CHANGE_PASSWORD: '/api/helpdesk-action/change-password',
  HELPDESK_GET_QUICK_PASSWORD_RESET_OPTIONS: '/api/helpdesk-action/quick-change-password-options',
  HELPDESK_GET_QUICK_PASSWORD_DATA: '/api/helpdesk-action/quick-change-passwords',
  HELPDESK_QUICK_PASSWORD_RESET: '/api/helpdesk-action/quick-change-password',
  HELPDESK_UNLOCK_ACCOUNT: '/api/helpdesk-action/unlock',

  // Main server, user accounts and target systems
  GET_USER_CONNECTORS: '/api/domains/{{domain}}/users/{{userId}}/connectors',
  GET_AVAILABLE_CONNECTORS: '/api/connectors',
  GET_AVAILABLE_USERS_BY_CONNECTOR_ID: '/api/lc/availableUsers',
  CHECK_LW_PERMISSIONS: '/api/lw/check',
  CHECK_LM_PERMISSIONS: '/api/requests/check',
  GET_USER_SPECIFIC_OPERATION: 'api/users/operation',
  NEW_GET_USER_SPECIFIC_OPERATION: 'api/users/lcm-operation-constraints',
  ENABLE_ACCOUNT_WITH_REQUEST: '/api/requests/user/enable',
  ENABLE_ACCOUNT_WITHOUT_REQUEST: '/api/domains/{{domain}}/users/{{userId}}/enabedstate',
  DISABLE_ACCOUNT_WITH_REQUEST: '/api/requests/user/disable',
  DISABLE_ACCOUNT_WITHOUT_REQUEST: '/api/domains/{{domain}}/users/{{userId}}/enabedstate',
  DELETE_ACCOUNT_WITH_REQUEST: '/api/requests/user/delete',
  DELETE_ACCOUNT_WITHOUT_REQUEST: '/api/domains/{{domain}}/users/{{userId}}/account',
  GET_USER_PROFILE_DATA: '/api/profiledata',
  GET_BASIC_USER_DATA: '/api/user-data',
  GET_AVAILABLE_COUNTRIES: '/api/profiledata/availableCountries',
  UPDATE_USER_PROFILE_WITHOUT_REQUEST: '/api/profiledata/{{domain}}/users/{{userId}}',
  UPDATE_USER_PROFILE_WITH_REQUEST: '/api/requests/user/updateprofile',
  UPDATE_DIRECT_REPORTS_WITHOUT_REQUEST: '/api/directreports/{{domain}}/users/{{userId}}',
  UPDATE_DIRECT_REPORTS_WITH_REQUEST: '/api/requests/user/directreports',
  GET_SECURITY_QUESTIONS_AND_ANSWERS: '/api/user/questionsandanswers',
  GET_AVAILABLE_SECURITY_QUESTIONS: '/api/user/availablequestions',
  GET_USERS_BY_GUID: '/api/usersByGuid',
  GET_USER_DIRECT_REPORTS: '/api/directreports',
  BATCH_CHANGE_ACCOUNT_EXPIRATION: '/api/batch/change-account-expiration',

  // Main server, requests and decisions
  GET_APPROVER_REQUEST_LIST: '/api/approver/requests',
  DISTINCT_REQUESTS: '/api/v2/requests/distinctgrantorrequests',
  DISTINCT_AGASSIGNMENTS: '/api/requests/distinctagassignments',
  SOD_CONFLICTS: '/api/requests/sodconflicts/request/{{request_id}}',
  ACTION_RESULT: '/api/bramble/requests/{{request_id}}/requestdecision',
  MULTIPLE_ACTION_RESULT: '/api/bramble/requests/multi-requestdecision',
  APPROVER_CONFIGURATION: '/api/configurations/approver',
  GET_WORKFLOW_ROUTE_BY_REQUEST_ID: '/api/bramble/requests/{{request_id}}/workflow/routes',
  GET_OU_VALUES_FOR_DROPDOWN:
    '/api/requests/user-provision-options?requestId={{request_id}}&adminMode={{isAdmin}}',
  GET_DETAILED_REQUESTOR_USER_INFO: '/api/requests/{{request_id}}/detailed-user-info/requestor',
  GET_DETAILED_TARGET_USER_INFO: '/api/requests/{{request_id}}/detailed-user-info/target',
  GET_DETAILED_MOVE_OU: '/api/requests/{{requestId}}/ou-info',
  GET_PRIVILEGE_SUMMARY: '/api/requesttypes/role/requests/{{request_id}}/privilegesummary',
  GET_ROLE_SUMMARY: '/api/userprovisioningdata/{{request_id}}',
  GET_GRANTOR_SUMMARY: '/api/requests/grantor-list',
  GET_GRANTOR_ASSET_SUMMARY: '/api/requests/asset-tracking-data',
  GRANTOR_ACTION_RESULT: '/api/grantor-request/requestdecision',
  RECIPIENT_ACTION_RESULT: '/api/recipient-request/requestdecision',
  GET_GRANTOR_OPTIONS: '/api/grantor-request/options',
  GET_GRANTOR_OPTIONS_DATA: '/api/grantor-request/normal-or-virtual-data',
  GET_GRANTOR_RECIPIENT_OPTIONS: '/api/recipient-request/options',
  GET_ENABLE_DISABLE_DELETE_SUMMARY: '/api/requests/user-management/requested-action-detail',
  GET_CERTIFICATION_CAMPAINGN_ROLE_PRIV_DATA: '/api/requests/cc/role-privilege-data',
  GET_CC_DETAILS: '/api/requests/cc/project-data',
  GET_MODIFY_GROUP_REQUEST_DATA: '/api/bramble/{{request_id}}/groupdata',
  GET_CREATE_GROUP_DETAILS: '/api/bramble/{{request_id}}/groupowners?adminMode={{isAdmin}}',
  GET_CREATE_GROUP_MEMBERS_DETAILS:
    '/api/bramble/{{request_id}}/groupmembers?adminMode={{isAdmin}}&pageNumber={{pageNumber}}&searchString={{search}}',
  GET_CREATE_GROUP_MEMBERSHIP_DETAILS:
    '/api/bramble/{{request_id}}/groupmemberships?adminMode={{isAdmin}}&pageNumber={{pageNumber}}&searchString={{search}}',
  REQUEST_STATUS:
    '/api/request-status/{{ag_type}}/{{status_var}}/{{is_ag}}/{{request_id}}?adminMode={{isAdmin}}',
  GROUP_PROVISION_OPTIONS:
    '/api/requests/group-provision-options?requestId={{requestId}}&adminMode={{isAdmin}}',
  APPROVER_FORM_DATA: '/api/requests/{{requestId}}/formdata',
  APPROVER_CC_REQUEST_HISTORY: '/api/requests/cc/history?assignmentTaskId={{assignmentTaskId}}',
  IN_PROCESS_REQUESTS: '/api/requests/request-status/in-process',
  APPROVER_ACCESS_HISTORY: '/api/requests/request-status/access-history',
  APPROVER_GET_REQUEST_HISTORY: '/api/requests/request-status/request-history',
  APPROVER_GET_PRIVILEGE_RESOURCE_DATA: '/api/requests/privilege-resource-data',

  // Main server, risk profiles
  APPROVER_RISK_SCORE: '/api/domains/{{targetDomain}}/users/{{targetUserId}}/approver/riskProfile',
  LW_RISK_SCORE: '/api/domains/{{targetDomain}}/users/{{targetUserId}}/lw/riskProfile',
  LCM_RISK_SCORE: '/api/domains/{{targetDomain}}/users/{{targetUserId}}/lc/riskProfile',
  HD_RISK_SCORE: '/api/domains/{{targetDomain}}/users/{{targetUserId}}/helpdesk/riskProfile',

  // Main server, group management and user details
  GET_GR_CONNECTOR_GROUPTYPES: '/api/gr/connectors/{{connector_id}}/groupTypes',
  CHECK_GR_AUTH: '/api/gr/check',
  CHECK_GR_ADMIN: '/api/gr/isAdmin',
  GET_AUTHORIZED_ACTIONS: '/api/gr/authorizedActions',
  GET_GR_CONNECTORS: '/api/gr/connectors',
  GET_MANAGED_GROUPS: '/api/gr/v2/groups',
  GET_MANAGED_GROUP: '/api/gr/group/{{group_id}}',
  GET_MANAGED_GROUP_OWNERS: '/api/gr/group/{{group_id}}/owners',
  SAVE_MANAGED_GROUP_OWNERS: '/api/gr/group/{{group_id}}/owners',
  GET_MANAGED_GROUP_MEMBERS: '/api/gr/group/{{group_id}}/members',
  GET_MANAGED_GROUP_MEMBERS_GUID: '/api/gr/group/{{group_id}}/membersguid',
  SAVE_MANAGED_GROUP_MEMBERS: '/api/gr/group/{{group_id}}/members',
  GET_CREATE_GROUP_LIFESPAN_DETAILS:
    '/api/gr/connectors/{{connector_id}}/requestcreategroup/lifespan',
  VERIFY_POTENTIAL_GROUP:
    '/api/gr/connectors/{{connector_id}}/requestcreategroup/general/validation',
  VERIFY_POTENTIAL_GROUP_OWNERS:
    '/api/gr/connectors/{{connector_id}}/requestcreategroup/owner/validation',
  VERIFY_POTENTIAL_GROUP_LIFESPAN:
    '/api/gr/connectors/{{connector_id}}/requestcreategroup/lifespan/validation',
  GET_GR_CONFIG_FOR_CONNECTOR: '/api/gr/connectors/{{connector_id}}/generalConfig',
  SUBMIT_CREATE_REQUEST_GROUP: '/api/gr/connectors/{{connector_id}}/requestcreategroup',
  GET_OU_LEVEL: '/api/gr/connectors/{{connector_id}}/getOuLevel',
  EXTENDED_USER_DETAILS: '/api/gr/user/{{user_id}}/domain/{{domain}}',
  EXTENDED_USER_DETAILS_V2: '/api/v2/{fromModule}/user/{{user_id}}/domain/{{domain}}',
  GET_MANAGED_GROUP_MEMBERSHIPS: '/api/gr/group/{{group_id}}/groupMembers',
  GET_AVAILABLE_GROUPS: '/api/gr/availableGroups',
  SAVE_MANAGED_GROUP_MEMBERSHIPS: '/api/gr/group/{{group_id}}/groupMembers',
  SAVE_EDIT_MULTIGROUPS: '/api/gr/group/multiselect',
  GET_MULTISELECT_OWNERS: '/api/gr/group/multiselect/owners',
  GET_MULTISELECT_MEMBERS: '/api/gr/group/multiselect/members',
  GET_MULTISELECT_MEMBERSHIPS: '/api/gr/group/multiselect/memberships',
  GET_USER_MEMBERSHIPS: '/api/{fromModule}/connectors/{connectorId}/user/{userId}/groupMemberships',
  GET_USER_MEMBERSHIPS_V2:
    '/api/v2/{fromModule}/connectors/{connectorId}/user/{userId}/groupMembership',
  GET_USER_ACCESSES: '/api/{fromModule}/connectors/{connectorId}/user/{userId}/lcmAssignments',
  REQUEST_RENAME_GROUP: '/api/gr/connectors/{connectorId}/renamegroup/{groupId}',
  REQUEST_DELETE_GROUP: '/api/gr/connectors/{connectorId}/deletegroup/{groupId}',
  REQUEST_ADD_GROUP_OWNER: '/api/gr/connectors/{connectorId}/addgroupowner/{groupId}',
  REQUEST_REMOVE_GROUP_OWNER: '/api/gr/connectors/{connectorId}/removegroupowner/{groupId}',
  REQUEST_ADD_GROUP_MEMBER: '/api/gr/connectors/{connectorId}/addgroupmember/{groupId}',
  REQUEST_REMOVE_GROUP_MEMBER: '/api/gr/connectors/{connectorId}/removegroupmember/{groupId}',
  REQUEST_CHANGE_GROUP_EXPIRATION:
    '/api/gr/connectors/{connectorId}/changegroupexpiration/{groupId}',
  CHANGE_MULTIPLE_GROUPS_EXPIRATION:
    '/api/gr/connectors/{connectorId}/changegroupexpiration/multiple',

  // Main server, legacy reports
  GET_PG_DELEGATED_REPORTS: '/api/reports/delegated',
  GET_PG_REPORT_METADATA: '/api/reports/metadata',
  GET_PG_REPORT_METADATA_FILTERS: '/api/reports/metadata/filters',
  GET_PG_REPORT_DATA: '/api/reports/data',

  // Main server, batch password reset
  BATCH_PASSWORD_CHECK: '/api/batch/passwordresetjob/check',
  BATCH_PASSWORD_CREATE_JOB: '/api/batch/passwordresetjob',
  BATCH_PASSWORD_UPLOAD_USERS: '/api/batch/passwordresetjob/{{jobId}}/upload',
  BATCH_PASSWORD_LIST_USERS_INPUT_JOB: '/api/batch/passwordresetjob/{{jobId}}/users',
  BATCH_PASSWORD_DELETE_USER_ENTRY_SUCCES_JOB:
    '/api/batch/passwordresetjob/{{jobId}}/users/{{entryId}}',
  BATCH_PASSWORD_MARK_JOB_UPLOAD_COMPLETE: '/api/batch/passwordresetjob/{{jobId}}/uploadComplete',
  BATCH_PASSWORD_LIST_JOBS_OWNED_BY_USER: '/api/batch/passwordresetjob/listMyJobs',
  BATCH_PASSWORD_JOB_EXECUTE: '/api/batch/passwordresetjob/{{jobId}}/execute',
  BATCH_PASSWORD_JOB_STATUS: '/api/batch/passwordresetjob/{{jobId}}/status',
  BATCH_PASSWORD_DETAILED_USER_JOB_RESULTS: '/api/batch/passwordresetjob/{{jobId}}/results',

  // Main server, enrollment of authentication methods
  ENROLLMENT_BEGIN_SESSION: '/api/authentication/enrol/{{domain}}/users/{{userId}}/KEYHOLD/begin',
  ENROLLMENT_GET_QUESTION_LIST:
    '/api/authentication/enrol/{{domain}}/users/{{userId}}/KEYHOLD/questionsconfig',
  ENROLLMENT_SUBMIT_QUESTION_ANSWERS:
    '/api/authentication/enrol/{{domain}}/users/{{userId}}/KEYHOLD/validatequestions',
  ENROLLMENT_INITIATE_GENERIC_ENROLLMENT:
    '/api/authentication/enrol/{{domain}}/users/{{userId}}/KEYHOLD/initiate',
  ENROLLMENT_SUBMIT_GENERIC_ENROLLMENT:
    '/api/authentication/enrol/{{domain}}/users/{{userId}}/KEYHOLD/submit',
  ENROLLMENT_VALIDATE_GENERIC_ENROLLMENT:
    '/api/authentication/enrol/{{domain}}/users/{{userId}}/KEYHOLD/validate',

  // Main server, lifecycle management
  WORKFLOW_PARTICIPATION_BASE: '/api/workflow-participation/domain/{domain}/user/{user}',
  WORKFLOW_PARTICIPATION_SEARCH:
    '/api/workflow-participation/domain/{domain}/user/{user}/search/{search}',
  WORKFLOW_PARTICIPATION_REMOVE: '/api/workflow-participation/domain/{domain}/user/{user}/remove',
  WORKFLOW_PARTICIPATION_WORKFLOW_DETAIL_ID:
    '/api/workflow-participation/domain/{domain}/user/{user}/workflow-detail',
  OU_BASE: '/api/ou/domain/{domain}',
  OU_USER: '/api/ou/domain/{domain}/user/{userId}',
  OU_SEARCH: '/api/ou/domain/{domain}/search/{search}',
  OU_DEFAULT: '/api/ou/default/domain/{domain}/user/{userId}',
  OU_PRIOR: '/api/ou/prior/domain/{domain}/user/{userId}',
  CHANGE_ACCOUNT_EXPIRATION_BASE: '/api/change-account-expiration/domain/{domain}/user/{userId}',
  REHIRE_BASE: '/api/v1/rehire',
  REHIRE_REQUEST: '/api/v1/rehire/domain/{domain}/user/{userId}',
  SIMPLE_TRANSFER_USER_BASE: '/api/transfer',
  SIMPLE_TRANSFER_USER_REQUEST: '/api/transfer/domain/{domain}/user/{userId}',
  GET_ALIVE_ROLES: '/api/transfer/alive-roles',
  GET_USER_HAS_ASSIGNED_ROLES: '/api/transfer/user-has-privileges-assigned',
  GET_PRIVILEGES_BY_ROLE: '/api/transfer/get-privileges-in-target-role',
  GET_USER_ACTIVE_PRIVILEGES:
    '/api/lcm/assignedPrivileges?domain={domain}&userId={userId}&searchInput={searchInput}',
  REMOVE_PRIVILEGE_ACCESS: '/api/lcm/removeaccess',

  // Main server, not called by this application
  CHECK_REQUIRED_MFA: '/api/check-required-mfa',
  CHECK_FOR_PASSWORDLESS: '/api/authentication/check-passwordless/{{productId}}',
  WINDOWS_AUTH_URL: '/api/ssowindowsauth',
  GET_DETAILED_USER_INFO: '/api/requests/{{request_id}}/detailed-user-info/requestor',
  GET_APPROVER_USER_PHOTO: '/api/requests/user-photo',
  GET_USER_BY_EMAIL: '/api/users/email',
  GET_LW_CONNECTORS: '/api/domains/{{domain}}/users/{{userId}}/lw/connectors',
  HELPDESK_GET_CHANGE_PASSWORD_OPTIONS: '/api/helpdesk-action/change-password-options',
  HELPDESK_GET_CHANGE_PASSWORD_INFO: '/api/helpdesk-action/change-password-dataset',
  HELPDESK_QUICK_PASSWORD_RESET_WITH_DELIVERY: 'api/helpdesk-action/quick-change-password-delivery',

  // Single-sign-on service on the main server, session calls
  GET_INCOMPLETE_AUTH_URL: '/aaapi/sso.svc/GetAllIncompleteAuthsForToken?access_token=',
  ENCRYPT_ITEMS: '/aaapi/sso.svc/gfsEncrypt?FormSignatureKey=',
  LOGOUT_URL: '/aaapi/sso.svc/logout?access_token=',

  // Single-sign-on service, portal
  PORTAL_URL: '/aaapi/sso.svc/portal?access_token=',
  USERINFO_URL: '/aaapi/sso.svc/getUserInfo?access_token=',
  IS_TOKEN_ALIVE_URL: '/aaapi/sso.svc/IsTokenAlive?access_token=',
  GET_APPS_METRIC_URL: '/aaapi/sso.svc/getAppMetrics?access_token=',
  UPDATE_INSTANCE_CREDENTIAL_URL: '/aaapi/sso.svc/updateInstanceCredentials',
  UPDATE_INSTANCE_AUTO_SIGNON_ATTRIBUTE_URL: '/aaapi/sso.svc/updateInstanceAutoSignOnAttribute',
  UPDATE_INSTANCE_SHOW_COST_ATTRIBUTE_URL: '/aaapi/sso.svc/updateInstanceShowCostAttribute',
  UPDATE_INSTANCE_TAGS_URL: '/aaapi/sso.svc/updateInstanceTags',
  UPDATE_INSTANCE_HIDDEN_ATTRIBUTE_URL: '/aaapi/sso.svc/updateInstanceHiddenAttribute',
  DELETE_INSTANCE_URL: '/aaapi/sso.svc/removeInstance',
  GET_CREDENTIALS_APP: '/aaapi/sso.svc/getCredentialsForApp',
  // Not used yet. This path follows the pattern of the other paths, but was never tested against a
  // server.
  UPDATE_APP_NAMES: '/aaapi/sso.svc/updateAppNames',
  GET_ADD_APPS_URL: '/aaapi/sso.svc/getApplicationsForAdd?access_token=',
  ADD_PERSONAL_APPS_URL: '/aaapi/sso.svc/addPersonalApps',

  // Single-sign-on service, not called by this application
  PRE_LOGIN_URL: '/aaapi/sso.svc/preLoginInfo',
  LOGIN_URL: '/aaapi/sso.svc/token',
  GET_SMS_CONFIG_URL: '/aaapi/sso.svc/getSMSConfig?access_token=',
  GET_SMS_MOBILE_NUMBER_URL: '/aaapi/sso.svc/getSMSMobileNumber?access_token=',
  GET_USERS_PREFERRED_SMS_URL: '/aaapi/sso.svc/getUsersPreferredSMSCarrier?access_token=',
  SMS_PIN_URL: '/aaapi/sso.svc/sendSMSPIN',
  COMPARE_SMS_PIN_URL: '/aaapi/sso.svc/compareSMSPIN',
  INIT_QUESTION_CHALLENGE_URL: '/aaapi/sso.svc/initQuestionsChallenge',
  GET_ENROLLMENT_QUESTIONS_URL: '/aaapi/sso.svc/getEnrollmentQuestion',
  CHECK_ENROLLMENT_ANSWER_URL: '/aaapi/sso.svc/checkEnrollmentQuestionAnswer',
  FIDO_INITIATE_PASSWORDLESS_LOGIN_URL: '/aaapi/sso.svc/initateFidoPasswordLessLogin',
  FIDO_INITIATE_PASSWORDLESS_VERIFY_URL: '/aaapi/sso.svc/verifyFidoPasswordLessLogin',

  // Access-governance server, assignments
  ACCESS_GOVERNANCE_ASSIGNMENTS: '/Assignment',
  ACCESS_GOVERNANCE_DECISION: '/Decision',
  ACCESS_GOVERNANCE_MULTI_DECISION: '/Decision/multi-decision',
  ACCESS_GOVERNANCE_CHANGE_FLAGS: '/AssignmentFlagHistory',
  ACCESS_GOVERNANCE_CAMPAIGN_ASSIGNMENTS: '/Assignment/campaign',
  ACCESS_GOVERNANCE_ATTESTATION_HISTORY: '/Assignment/attestation-history',
  ACCESS_GOVERNANCE_EVIDENCE: '/Evidence',

  // Access-governance server, certification campaigns
  CAMPAIGN_PERMISSIONS: '/UserPermissions',
  CAMPAIGN: '/Campaign',
  CAMPAIGN_COUNT: '/Campaign/count',
  CAMPAIGN_TEMPLATE: '/CampaignTemplate',
  CAMPAIGN_THINGS_TO_AUDIT: '/ThingsToAudit',
  PREVIEW_ASSIGNMENT_IMPORT_COLUMNS: '/AssignmentImport/preview',
  CAMPAIGN_ASSIGNMENT_IMPORTS: '/AssignmentImport',
  CAMPAIGN_AG_PROPERTY: '/AGProperty',
  CAMPAIGN_ASSIGNMENT_IMPORT_MAPPING: '/AssignmentImportColumnMapping',
  // This path has no placeholder: the server expects ":auditItemFilterType" as it is. Append the
  // filter type.
  CAMPAIGN_USER_FILTERS: '/UserFilterValues/:auditItemFilterType?auditItemFilterType=',

  // Reporting server
  REPORT: '/Report',
  REPORT_CATEGORIES: '/ReportCategory',
  REPORTS_BY_CATEGORY: '/Report/category/{categoryId}',
  GET_REPORT_FILTER: '/Report/filter/{reportId}',
  POST_ENQUEUE_REPORT_UPLOAD: '/Report/enqueue/{reportId}',
  GET_REPORT_DOWNLOAD: '/Report/queue/download/{reportId}',
} as const;
