import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map, switchMap } from 'rxjs';
import { requireResult, requireSuccessfulResponse } from '../core/http/outcome';
import { toRequestBody } from '../core/http/to-request-body';
import { changeRequestContext, loaderHeader } from '../core/http/request-options';
import { AuthService } from '../core/session/auth.service';
import { ApiPaths } from '../core/constants/api-paths';
import type {
  AGProperty,
  AssignmentImport,
  AssignmentImportColumnMapping,
  ImportFile,
  NewAssignmentImport,
} from './assignment-import';
import type {
  AuditItemFilterType,
  Campaign,
  CampaignStatus,
  CampaignTemplate,
  NewCampaign,
  ThingToAuditNode,
} from './campaign';

interface Reply<Result> {
  result?: Result | null;
  /** Error message if there is no result. */
  message?: string;
}

/**
 * Loads and saves campaigns and imports, and loads the roles and privileges that campaigns can
 * audit.
 */
@Service()
export class CampaignService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  /** Returns the campaigns with a status. Omit `status` for all campaigns. */
  getCampaigns(status?: CampaignStatus, showLoader = true) {
    const query = status === undefined ? '' : `?campaignStatus=${status}`;
    return this.getResult<Campaign[]>(ApiPaths.CAMPAIGN + query, showLoader);
  }

  getCampaign(id: number | string, showLoader = true) {
    return this.getResult<Campaign>(itemPath(ApiPaths.CAMPAIGN, id), showLoader);
  }

  getCampaignCount(showLoader = true) {
    return this.getResult<{ campaignStatus: CampaignStatus; count: number }[]>(
      ApiPaths.CAMPAIGN_COUNT,
      showLoader,
    );
  }

  getCampaignPermissions(showLoader = false) {
    return this.get<{ canUserCreateCampaigns: boolean }>(ApiPaths.CAMPAIGN_PERMISSIONS, showLoader);
  }

  /**
   * Saves the settings of a new campaign as a template. Returns the template's ID, which
   * `createCampaign` needs.
   */
  createCampaignTemplate(template: CampaignTemplate, showLoader = true) {
    return this.post<Reply<number>>(ApiPaths.CAMPAIGN_TEMPLATE, template, showLoader);
  }

  createCampaign(campaign: NewCampaign, showLoader = true) {
    return this.post<Reply<unknown>>(ApiPaths.CAMPAIGN, campaign, showLoader);
  }

  /** Replaces the settings of an existing campaign, except its dates. */
  editCampaign(template: CampaignTemplate, showLoader = true) {
    const options = { headers: loaderHeader(showLoader), context: changeRequestContext() };
    const url = this.auth.agBaseUrl + ApiPaths.CAMPAIGN_TEMPLATE;
    return this.http.patch<Reply<unknown>>(url, template, options);
  }

  /** Returns the tree of roles and privileges. */
  getThingsToAudit(showLoader = true) {
    return this.get<ThingToAuditNode[]>(ApiPaths.CAMPAIGN_THINGS_TO_AUDIT, showLoader);
  }

  /** Returns the values that users can be filtered by, such as all cities. */
  getCampaignUserFilter(type: AuditItemFilterType, showLoader = true) {
    return this.get<string[]>(ApiPaths.CAMPAIGN_USER_FILTERS + type, showLoader);
  }

  /**
   * Returns the imports that users have created. With `isStatic`, returns the preconfigured
   * imports.
   */
  getAssignmentImports(isStatic = false, showLoader = true) {
    const path = ApiPaths.CAMPAIGN_ASSIGNMENT_IMPORTS + (isStatic ? '/static' : '');
    return this.get<Reply<AssignmentImport[]>>(path, showLoader).pipe(
      // The server may omit the list if there are no imports. If it sends a message instead, it has
      // refused the request.
      map((reply) => (reply.message ? requireResult(reply) : (reply.result ?? []))),
    );
  }

  getAssignmentImport(id: number | string, showLoader = true) {
    const path = itemPath(ApiPaths.CAMPAIGN_ASSIGNMENT_IMPORTS, id);
    return this.getResult<AssignmentImport>(path, showLoader);
  }

  /** Returns the ID of the new import. */
  createAssignmentImport(newImport: NewAssignmentImport, showLoader = true) {
    return this.post<Reply<number>>(ApiPaths.CAMPAIGN_ASSIGNMENT_IMPORTS, newImport, showLoader);
  }

  getColumnsPreview(file: ImportFile) {
    const path = ApiPaths.PREVIEW_ASSIGNMENT_IMPORT_COLUMNS;
    return this.post<Reply<string[]>>(path, file, true, false).pipe(map(requireResult));
  }

  /** Returns the properties that an import's columns can be mapped to. */
  getAgProperties(showLoader = true) {
    return this.get<AGProperty[]>(ApiPaths.CAMPAIGN_AG_PROPERTY, showLoader);
  }

  createAssignmentImportMapping(mapping: AssignmentImportColumnMapping, showLoader = true) {
    const path = ApiPaths.CAMPAIGN_ASSIGNMENT_IMPORT_MAPPING;
    return this.post<Reply<boolean>>(path, mapping, showLoader);
  }

  /** Returns the `result` unchanged, because the settings of a campaign are sent back later. */
  private getResult<Result>(path: string, showLoader: boolean) {
    return this.http
      .get<Reply<Result>>(this.auth.agBaseUrl + path, { headers: loaderHeader(showLoader) })
      .pipe(map(requireResult));
  }

  /** For responses without a `result`, and for those that may omit it. */
  private get<Answer>(path: string, showLoader: boolean) {
    return this.http
      .get<Answer>(this.auth.agBaseUrl + path, { headers: loaderHeader(showLoader) })
      .pipe(map(requireSuccessfulResponse));
  }

  private post<Answer>(path: string, body: object, showLoader = true, isChange = true) {
    const options = {
      headers: loaderHeader(showLoader),
      context: isChange ? changeRequestContext() : undefined,
    };
    // Some requests contain a large file. `toRequestBody` serializes them without blocking the page.
    return toRequestBody(body).pipe(
      switchMap((sent) => this.http.post<Answer>(this.auth.agBaseUrl + path, sent, options)),
    );
  }
}

const itemPath = (path: string, id: number | string) => `${path}/${encodeURIComponent(id)}`;
