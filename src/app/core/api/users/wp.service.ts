import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { fillPath } from '../../http/fill-path';
import { requireSuccessfulResponse, type ActionReply } from '../../http/outcome';
import { toHttpParams, ticketOptions } from '../../http/request-options';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';

/**
 * An approval step in a workflow. Servers send more fields than these, and expect all of them back.
 */
export interface WorkflowParticipationItem {
  name: string;
  approverDomain?: string;
  approverUser?: string;
  /** A `RoutableItemType`. */
  itemType: number;
  itemTypeText?: string;
  description?: string;
  resourceName?: string;
  routeOrder?: number;
  numberOfApprovers?: number;
  /** Picture of the approver, as a data URL. */
  image?: string;
  isChecked?: boolean;
}

/** Client for the workflows in which a user is an approver. */
@Service()
export class WpService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  getList(domain: string, user: string, isAdmin: boolean) {
    return this.get(ApiPaths.WORKFLOW_PARTICIPATION_BASE, { domain, user }, isAdmin);
  }

  getListByWorkflowId(domain: string, user: string, ids: number[], isAdmin: boolean) {
    const url = this.url(ApiPaths.WORKFLOW_PARTICIPATION_WORKFLOW_DETAIL_ID, { domain, user });
    return this.http
      .post<WorkflowParticipationItem[]>(url, ids, { params: toHttpParams({ isAdmin }) })
      .pipe(map(requireSuccessfulResponse));
  }

  searchList(domain: string, user: string, search: string, isAdmin: boolean) {
    return this.get(ApiPaths.WORKFLOW_PARTICIPATION_SEARCH, { domain, user, search }, isAdmin);
  }

  /**
   * Removes the approver from the workflows. If `updateTime` is empty, the change takes effect
   * immediately.
   */
  removeWorkflows(
    domain: string,
    user: string,
    justification: string,
    updateTime: string,
    workflows: WorkflowParticipationItem[],
    isAdmin: boolean,
  ) {
    return this.http.post<ActionReply | null>(
      this.url(ApiPaths.WORKFLOW_PARTICIPATION_REMOVE, { domain, user }),
      { justification, updateTime, workflows, isAdmin },
      ticketOptions(true, this.auth),
    );
  }

  private get(path: string, values: Record<string, string>, isAdmin: boolean) {
    return this.http
      .get<WorkflowParticipationItem[]>(this.url(path, values), {
        params: toHttpParams({ isAdmin }),
      })
      .pipe(map(requireSuccessfulResponse));
  }

  private url(path: string, values: Record<string, string>) {
    return this.auth.baseUrl + fillPath(path, values);
  }
}
