import { defer, EMPTY, map } from 'rxjs';
import { fillPath } from '../../http/fill-path';
import { withoutNullEntries } from '../../http/without-null-entries';
import { ApiPaths } from '../../constants/api-paths';
import { ApproverSettings } from './approver-settings';
import type { ApproverRequest, FulfilmentRequest, RequestChanges } from './request-record';
import { RequestLists } from './request-lists';

export interface WorkflowItem {
  /** Position in the approval route. Entries with 0 aren't displayed. */
  routeOrder: number;
  /** Domain and user ID, separated by a backslash. */
  approverUserId: string;
  approverDisplayName?: string;
  approverEmail?: string;
  approverTitle?: string;
  approverAction?: string;
  approverComment?: string;
  startDate?: string;
  actionDate?: string;
  approverLocation?: string;
  approverDept?: string;
  approverOrg?: string;
  approverManager?: string;
}

export interface SodConflict {
  Name: string;
  BsrPath: string;
  Description: string;
  SodConflictAdded: string;
}

export interface RequestForm {
  Form?: { FormName: string; Answers: { Name: string; Answer: string }[] } | null;
}

/** An account that the user receives together with a privilege or role. */
export interface ProvisioningSystemRow {
  agentName: string;
  userName: string;
  /** "N/A" if the user has no manager. */
  manager: string;
}

/**
 * Planned actions on a user's accounts, for example to disable an account now and delete it later.
 * The types are codes of the server.
 */
export interface ActionSummary {
  typeRequestAction1?: string;
  effectiveDateRequestAction1?: string | null;
  typeRequestAction2?: string;
  effectiveDateRequestAction2?: string | null;
}

export interface RolePrivilege {
  privilegeImageFile: string;
  privilegeName: string;
  resourceName: string;
  typeText: string;
  owner: string;
}

export interface Grantor {
  routeOrder: number;
  /** Displayed if the grantor has no display name. */
  grantor?: string;
  grantorDisplayName?: string;
  grantorDomain: string;
  grantorUserId: string;
  grantorEmail?: string;
  grantorTitle?: string;
  /** "N/A" if the grantor has no manager. */
  grantorManager?: string;
  status?: string;
  /** Path of the image on the main server, not on the access-governance server. */
  statusImageFileName?: string;
  startDate?: string;
  grantorDate?: string;
  comment?: string;
}

export interface GrantorOptions {
  isNormal: boolean;
  isVirtual: boolean;
  isAsset: boolean;
  userIdIsRequired: boolean;
  passwordIsRequired: boolean;
  notesAreRequired: boolean;
}

export interface AssetData {
  make: string;
  model: string;
  serialNumber: string;
  makeIsRequired: boolean;
  modelIsRequired: boolean;
  serialIsRequired: boolean;
  allowUpdateOfMake: boolean;
  allowUpdateOfModel: boolean;
  allowUpdateOfSerialNumber: boolean;
}

export interface RequestRiskProfile {
  /** 0 if the signed-in user may see the risk profile. */
  responseCode: number;
  message?: string;
  riskScoreData?: { score: number | string };
  riskScoreRows?: {
    name: string;
    risk_Potential: string;
    /** For example, "62%". */
    risk_Weight: string;
    color: string;
  }[];
}

/** The privilege or role that an access review is about. */
export interface ReviewedAccess {
  Name?: string;
  System?: string;
  /** User ID and domain of the campaign owner. */
  OwnerUser: string;
  OwnerDomain: string;
}

/** Earlier campaign in which the same access was reviewed, with the decisions. */
export interface ReviewedCampaign {
  ProjectName: string;
  Decisions: { Audit?: ReviewDecision; Review?: ReviewDecision }[];
}

export interface ReviewDecision {
  UserDomain: string;
  UserId: string;
  DisplayName?: string;
  DecisionTypeText?: string;
  ReassignToDisplayName?: string;
  DecisionDate?: string;
  Sensitive?: boolean;
  Justification?: string;
  Evidence?: { Id: number; FileName: string }[];
}

/** Loads a request and the sections of its detail page. */
export class RequestDetails extends RequestLists {
  getRequestById(id: number, isAdminMode = false) {
    return this.get<Partial<ApproverRequest> & Partial<FulfilmentRequest> & RequestChanges>(
      `/api/v1/requests/${encodeURIComponent(id)}`,
      { isAdminMode },
    );
  }

  getConfiguration(showLoader = false) {
    return this.get<{ settings: Record<string, string> }>(
      ApiPaths.APPROVER_CONFIGURATION,
      {},
      showLoader,
    );
  }

  /** Loads the approver settings again. If loading fails, the previous settings stay active. */
  renewSettings() {
    return this.getConfiguration().pipe(
      map(({ settings }) => this.approverSettings.set(new ApproverSettings(settings))),
    );
  }

  /**
   * Loads the approver settings unless another page has already loaded them. Pages need them to
   * know whether a decision requires a comment.
   */
  readSettingsOnce() {
    return defer(() => (this.hasSettings() ? EMPTY : this.renewSettings()));
  }

  getRequestFormData(requestId: number) {
    return this.get<RequestForm>(fillPath(ApiPaths.APPROVER_FORM_DATA, { requestId }), {});
  }

  getWorkflowRoutesByRequestId(requestId: number) {
    const path = this.createUrl(ApiPaths.GET_WORKFLOW_ROUTE_BY_REQUEST_ID, requestId);
    return this.get<{ workflowItems: WorkflowItem[] }>(path, {});
  }

  /**
   * Loads conflicts with the rules for segregation of duties (SoD). These rules list access that
   * one user must not have together. The response contains data only if `Message` is "Success".
   */
  sodConflictData(id: number) {
    return this.get<{ Message: string; PrivList: SodConflict[]; RoleList: SodConflict[] }>(
      this.createUrl(ApiPaths.SOD_CONFLICTS, id),
      {},
    );
  }

  getPrivilegeResourceData(requestId: number, privilegeId: number) {
    const adminMode = this.grantorAgFilterMetadata().isAdminMode;
    return this.get<{ topLevelResource: string; resourceName: string }>(
      ApiPaths.APPROVER_GET_PRIVILEGE_RESOURCE_DATA,
      { requestId, privilegeId, adminMode },
    );
  }

  /** Loads the privileges that belong to the requested role. */
  getPrivilegeSummary(requestId: number) {
    const path = this.createUrl(ApiPaths.GET_PRIVILEGE_SUMMARY, requestId);
    return this.get<RolePrivilege[]>(path, {});
  }

  getRoleSummary(requestId: number) {
    return this.get<ProvisioningSystemRow[]>(
      this.createUrl(ApiPaths.GET_ROLE_SUMMARY, requestId),
      {},
    );
  }

  getGrantorSummary(requestId: number, adminMode: boolean, privilegeId: number) {
    const query = { adminMode, requestId, privilegeId };
    return this.get<{ grantors: Grantor[] }>(ApiPaths.GET_GRANTOR_SUMMARY, query);
  }

  getGrantorAssetSummary(requestId: number, adminMode: boolean, privilegeId: number) {
    const query = { adminMode, requestId, privilegeId };
    return this.get<AssetData>(ApiPaths.GET_GRANTOR_ASSET_SUMMARY, query);
  }

  getGrantorRequestOption(requestId: number, privilegeId: number) {
    return this.get<GrantorOptions>(ApiPaths.GET_GRANTOR_OPTIONS, { requestId, privilegeId });
  }

  /** Loads the account that the grantor hands over to the recipient. */
  getGrantorRequestOptionForNormalAndVirtual(
    requestId: number,
    privilegeId: number,
    adminMode: boolean,
  ) {
    return this.get<{ userID: string; password: string; notes: string }>(
      ApiPaths.GET_GRANTOR_OPTIONS_DATA,
      { requestId, privilegeId, adminMode },
    );
  }

  getGrantorRecipientOption(requestId: number, privilegeId: number) {
    const query = { requestId, privilegeId };
    return this.get<GrantorOptions>(ApiPaths.GET_GRANTOR_RECIPIENT_OPTIONS, query);
  }

  /**
   * Loads the planned actions on the user's accounts, with their dates. Use the first entry that
   * contains an action, and ignore the others.
   */
  getEnableDisableDeleteActionSummary(requestId: number, adminMode: boolean) {
    return this.get<ActionSummary[]>(ApiPaths.GET_ENABLE_DISABLE_DELETE_SUMMARY, {
      adminMode,
      requestId,
    });
  }

  getOrganizationUnitsbyRequestId(requestId: number, isAdmin: boolean) {
    return this.get<{
      canonicalOuList: string[];
      dnOuList: string[];
      upns: string[];
      ouDisplay: string;
      upnDisplay: string;
    }>(fillPath(ApiPaths.GET_OU_VALUES_FOR_DROPDOWN, { request_id: requestId, isAdmin }), {});
  }

  getMoveRequestInfo(requestId: number) {
    return this.get<{ currentOu: string; targetOu: string }>(
      fillPath(ApiPaths.GET_DETAILED_MOVE_OU, { requestId }),
      {},
    );
  }

  /** Loads the access that the review is about: either a privilege or a role. */
  getCertificationCampaignRolePrivData(assignmentTaskId: number) {
    return this.get<{ privilege?: ReviewedAccess; role?: ReviewedAccess }>(
      ApiPaths.GET_CERTIFICATION_CAMPAINGN_ROLE_PRIV_DATA,
      { assignmentTaskId },
    );
  }

  getCampaignData(assignmentTaskId: number) {
    return this.get<{
      Name: string;
      Description: string;
      StartDate: string;
      EndDate: string;
      UseReviewer: boolean;
      AllowMultiselect: boolean;
      AllowEvidence: boolean;
    }>(ApiPaths.GET_CC_DETAILS, { assignmentTaskId });
  }

  getCCRequestHistory(assignmentTaskId: number) {
    return this.get<ReviewedCampaign[] | null>(
      fillPath(ApiPaths.APPROVER_CC_REQUEST_HISTORY, { assignmentTaskId }),
      {},
    );
  }

  /**
   * Loads the risk profile. If the server refuses, emits its response instead of an error, because
   * its code says that the signed-in user may not see the profile.
   */
  getRiskFactors(targetDomain: string, targetUserId: string) {
    const path = fillPath(ApiPaths.APPROVER_RISK_SCORE, { targetDomain, targetUserId });
    return this.http
      .get<RequestRiskProfile>(this.auth.baseUrl + path)
      .pipe(map(withoutNullEntries));
  }

  getRequestorForRequest(...args: PersonOfRequest) {
    return this.getPerson(ApiPaths.GET_DETAILED_REQUESTOR_USER_INFO, ...args);
  }

  getTargetUserForRequest(...args: PersonOfRequest) {
    return this.getPerson(ApiPaths.GET_DETAILED_TARGET_USER_INFO, ...args);
  }

  private getPerson(
    path: string,
    ...[request, adminMode, isPrivilege, isAg, privilegeId]: PersonOfRequest
  ) {
    const id = isAg && !isPrivilege ? request.agData?.assignmentTaskId : request.requestId;
    return this.get<Record<string, unknown>>(this.createUrl(path, id ?? request.requestId), {
      adminMode,
      privilegeId: isPrivilege ? privilegeId : undefined,
      cc: isAg,
    });
  }

  createUrl(path: string, id: number) {
    return fillPath(path, { request_id: id });
  }
}

type PersonOfRequest = [
  request: FulfilmentRequest,
  adminMode: boolean,
  isPrivilege: boolean,
  isAg: boolean,
  privilegeId?: number,
];
