import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import type { RequestForm, RolePrivilege } from '../../../core/api/approver/request-details';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { ApproverRequest, RequestUser } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { pictureUrl } from '../../../core/formats/data-url';
import type { PdfBlock, PdfDocument } from '../../../core/export/pdf-document';
import { labelled } from '../../../core/export/pdf-table';
import { UserService } from '../../../core/people/user.service';
import { personKey } from '../../../core/session/access-token';
import { RequestType } from '../../../core/vocabulary/request-types';
import { accountOf } from '../../people/person-name';
import {
  datesAndReason,
  descriptionAndResource,
  formSection,
  recordDocument,
  section,
  withPicture,
  type ResourceData,
} from './record-document';
import { requestTypeImage } from '../rows/request-kinds';
import {
  getMembershipsObject,
  getMembersObject,
  getOwnersObject,
  getRolePrivilegesObject,
  getWorkflowsObject,
  memberKey,
  type RouteStep,
} from './request-tables';

/** One request with all that its page shows, on paper. */
@Service()
export class RequestDocument {
  private readonly approverService = inject(ApproverService);
  private readonly userService = inject(UserService);
  private readonly untilLogout = logoutSignal();

  async getDetailDocumentDefinition(
    request: ApproverRequest,
    privilegeResourceData: ResourceData | undefined,
    workflows: readonly RouteStep[],
    roleData: readonly RolePrivilege[],
    formData: RequestForm | undefined,
  ): Promise<PdfDocument> {
    const signal = this.untilLogout();
    const { submittingUser, targetUser } = request;
    const name = request.name ?? '';
    const approvers = workflows.map(({ approverDomain = '', approverUserId }) => ({
      domain: approverDomain,
      userId: approverUserId,
    }));
    const people = await this.userService.picturesOf([submittingUser, targetUser, ...approvers]);
    const pictureOf = (user: RequestUser | undefined) => {
      const key = personKey(user?.domain, user?.userId);
      return people[key] ? key : 'neutral';
    };

    const content: PdfBlock[] = [
      withPicture(
        pictureOf(submittingUser),
        40,
        [{ text: 'Submitting User:', bold: true }, labelled('Account', submittingUser?.userId)],
        [5, 20, 0, 0],
      ),
    ];
    if (targetUser) {
      const account = labelled('Account', accountOf(targetUser));
      const lines = [{ text: 'Target User:', bold: true }, account];
      content.push(withPicture(pictureOf(targetUser), 40, lines, [5, 15, 0, 0]));
    }
    content.push(
      ...(await section('Workflow Users', workflows, (rows) => getWorkflowsObject(rows, people))),
      ...(await section('Role Privileges', roleData, getRolePrivilegesObject)),
      ...(await formSection(formData)),
      ...(request.type === RequestType.ADD_GROUP
        ? await this.groupSections(request, people, signal)
        : []),
    );

    const described = await recordDocument({
      name,
      typeImage: this.getRequestTypeImage(request),
      headerImage: 'ar-header.png',
      summary: [
        { text: name, style: 'name' },
        labelled('Request Type', request.typeFriendlyName),
        ...datesAndReason(request),
        ...descriptionAndResource(request.description, privilegeResourceData),
      ],
      content,
      people,
    });
    signal.throwIfAborted();
    return described;
  }

  getRequestTypeImage({ type }: ApproverRequest) {
    return requestTypeImage(type);
  }

  /** Adds the pictures of the group's people to the others. */
  private async groupSections(
    request: ApproverRequest,
    people: Record<string, string>,
    signal: AbortSignal,
  ) {
    signal.throwIfAborted();
    const owners = await this.getGroupOwners(request);
    signal.throwIfAborted();
    const members = await this.getGroupMembers(request);
    signal.throwIfAborted();
    const memberships = await this.getGroupMemberships(request);
    for (const each of [...owners, ...members]) {
      const picture = pictureUrl(each.image);
      if (picture) people[memberKey(each)] = picture;
    }
    return [
      ...(await section('Group Owners', owners, (rows) => getOwnersObject(rows, people))),
      ...(await section('Group Members', members, (rows) => getMembersObject(rows, people))),
      ...(await section('Group Memberships', memberships, getMembershipsObject)),
    ];
  }

  getGroupOwners({ id }: ApproverRequest) {
    const asked = this.approverService.getCreateGroupDetails(id, this.isAdmin);
    return listOf(asked, ({ owners }) => owners);
  }

  getGroupMembers({ id }: ApproverRequest) {
    const asked = this.approverService.getCreateGroupMembersDetail(id, this.isAdmin, 0, '');
    return listOf(asked, ({ members }) => members);
  }

  getGroupMemberships({ id }: ApproverRequest) {
    const asked = this.approverService.getCreateGroupMembershipDetail(id, this.isAdmin, -1, '');
    return listOf(asked, ({ membershipList }) => membershipList);
  }

  private get isAdmin() {
    return !!this.approverService.approverSettings()?.UserIsWorkflowAdmin;
  }
}

/** A list that can't be had is left out of the document. */
async function listOf<Reply, Row>(asked: Observable<Reply>, rows: (reply: Reply) => Row[]) {
  try {
    return rows(await firstValueFrom(asked)) ?? [];
  } catch {
    return [];
  }
}
