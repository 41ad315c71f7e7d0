/*
 * Gathers the data of one request, loads what the caller couldn't pass, and builds a PDF from it.
 * Data flows from `listOf`, which turns each load into rows, undefined or an error, through
 * `section`, which turns that result into a table, a message or nothing, and on to
 * `recordDocument`. One `people` object is shared by all steps: it starts with the pictures of the
 * users and approvers, and `groupSections` adds to it before the document is put together. The
 * loads run one after another, and a sign-out signal is checked between stages so that no file is
 * made for a session that has ended.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom, map, type Observable } from 'rxjs';
import type { RequestForm, RolePrivilege } from '../../../core/api/approver/request-details';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { ApproverRequest, RequestUser } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { pictureUrl } from '../../../core/formats/data-url';
import type { PdfBlock, PdfDocument } from '../../../core/export/pdf-document';
import { withLabel } from '../../../core/export/pdf-table';
import { isSessionOver, Refusal } from '../../../core/http/outcome';
import { UserService } from '../../../core/people/user.service';
import { personKey } from '../../../core/session/access-token';
import { RequestType, RoutableItemType } from '../../../core/constants/request-types';
import { accountOf } from '../../people/person-name';
import {
  datesAndReason,
  descriptionAndResource,
  recordDocument,
  section,
  nextToPicture,
  type ResourceData,
} from './record-document';
import { requestTypeImage } from '../rows/request-kinds';
import { readableForm } from '../sections/readable-form';
import { routeSteps } from '../sections/route-steps';
import {
  getFormDataObject,
  getMembershipsObject,
  getMembersObject,
  getOwnersObject,
  getRolePrivilegesObject,
  getWorkflowsObject,
  memberKey,
  type RouteStep,
} from './request-tables';

/** Creates a PDF of a request with everything that its page shows. */
@Service()
export class RequestDocument {
  private readonly approverService = inject(ApproverService);
  private readonly userService = inject(UserService);
  private readonly untilLogout = logoutSignal();

  async getDetailDocumentDefinition(
    request: ApproverRequest,
    privilegeResourceData: ResourceData | undefined,
    route?: readonly RouteStep[],
    roles?: readonly RolePrivilege[],
    form?: RequestForm,
  ): Promise<PdfDocument> {
    // Taken before the first `await`, so that a sign-out during any of the loads below is noticed.
    const signal = this.untilLogout();
    const { id, submittingUser, targetUser } = request;
    // The page may still be loading some of this data, or may have failed to load it. If so, load
    // it here.
    const workflows =
      route ??
      (await listOf(
        'Workflow Users',
        this.approverService
          .getWorkflowRoutesByRequestId(id)
          .pipe(map(({ workflowItems }) => routeSteps(workflowItems))),
      ));
    // For other item types, the empty list makes `section` leave out the heading, and no request
    // is sent.
    const roleData =
      request.itemType === RoutableItemType.role
        ? (roles ?? (await listOf('Role Privileges', this.approverService.getPrivilegeSummary(id))))
        : [];
    const forms = form
      ? [form]
      : await listOf(
          'Form Data',
          this.approverService.getRequestFormData(id).pipe(map((reply) => [readableForm(reply)])),
        );
    // The user may have signed out during the loads above. Stops before the pictures are
    // requested.
    signal.throwIfAborted();
    const name = request.name ?? '';
    const approvers = (workflows ?? []).map(({ approverDomain = '', approverUserId }) => ({
      domain: approverDomain,
      userId: approverUserId,
    }));
    const people = await this.userService.picturesOf([submittingUser, targetUser, ...approvers]);
    // Returns the name under which the document holds the picture, not the picture itself. Users
    // without a picture get the shared "neutral" one.
    const pictureOf = (user: RequestUser | undefined) => {
      const key = personKey(user?.domain, user?.userId);
      return people[key] ? key : 'neutral';
    };

    const content: PdfBlock[] = [
      nextToPicture(
        pictureOf(submittingUser),
        40,
        [{ text: 'Submitting User:', bold: true }, withLabel('Account', submittingUser?.userId)],
        [5, 20, 0, 0],
      ),
    ];
    if (targetUser) {
      const account = withLabel('Account', accountOf(targetUser));
      const lines = [{ text: 'Target User:', bold: true }, account];
      content.push(nextToPicture(pictureOf(targetUser), 40, lines, [5, 15, 0, 0]));
    }
    // The order here is the order in the PDF. `push` runs only after every section is ready, so a
    // section that fails to load rejects the whole document. The rows may be undefined after a
    // 403, and `forms?.filter` keeps that undefined so that `section` prints the message about
    // permission. A form reply without a `Form` is filtered out and leaves no heading.
    content.push(
      ...(await section('Workflow Users', workflows, (rows) => getWorkflowsObject(rows, people))),
      ...(await section('Role Privileges', roleData, getRolePrivilegesObject)),
      ...(await section(
        'Form Data',
        forms?.filter(({ Form }) => Form),
        ([each]) => getFormDataObject(each),
      )),
      ...(request.type === RequestType.ADD_GROUP
        ? await this.groupSections(request, people, signal)
        : []),
    );

    // Must come after the group sections, because they add pictures to `people` that their table
    // cells refer to by name.
    const described = await recordDocument({
      name,
      typeImage: this.getRequestTypeImage(request),
      headerImage: 'ar-header.png',
      summary: [
        { text: name, style: 'name' },
        withLabel('Request Type', request.typeFriendlyName),
        ...datesAndReason(request),
        ...descriptionAndResource(request.description, privilegeResourceData),
      ],
      content,
      people,
    });
    // `recordDocument` waits for the page's pictures, so the user may have signed out since the
    // last check. The finished document is then dropped.
    signal.throwIfAborted();
    return described;
  }

  getRequestTypeImage({ type }: ApproverRequest) {
    return requestTypeImage(type);
  }

  /**
   * Returns the sections about the group that the request creates. Also adds the pictures of its
   * owners and members to `people`.
   */
  private async groupSections(
    request: ApproverRequest,
    people: Record<string, string>,
    signal: AbortSignal,
  ) {
    // Checks before each load, so that none starts after a sign-out. For example, if the user
    // signs out while the owners load, the members are not requested even if the owners still
    // arrive.
    signal.throwIfAborted();
    const owners = await this.getGroupOwners(request);
    signal.throwIfAborted();
    const members = await this.getGroupMembers(request);
    signal.throwIfAborted();
    const memberships = await this.getGroupMemberships(request);
    // Fills `people` before the tables are built, because the cells look up each picture while
    // they are created. The key must come from `memberKey`, as it does in the cells. Either list
    // is undefined if the user may not read it.
    for (const each of [...(owners ?? []), ...(members ?? [])]) {
      const picture = pictureUrl(each.image);
      if (picture) people[memberKey(each)] = picture;
    }
    return [
      ...(await section('Group Owners', owners, (rows) => getOwnersObject(rows, people))),
      ...(await section('Group Members', members, (rows) => getMembersObject(rows, people))),
      ...(await section('Group Memberships', memberships, getMembershipsObject)),
    ];
  }

  /**
   * The title passed to `listOf` appears in its error message, so keep it equal to the heading in
   * `groupSections`. The same goes for the two methods below.
   */
  getGroupOwners({ id }: ApproverRequest) {
    const asked = this.approverService.getCreateGroupDetails(id, this.isAdmin);
    return listOf('Group Owners', asked.pipe(map(({ owners }) => owners)));
  }

  getGroupMembers({ id }: ApproverRequest) {
    const asked = this.approverService.getCreateGroupMembersDetail(id, this.isAdmin, 0, '');
    return listOf('Group Members', asked.pipe(map(({ members }) => members)));
  }

  getGroupMemberships({ id }: ApproverRequest) {
    const asked = this.approverService.getCreateGroupMembershipDetail(id, this.isAdmin, -1, '');
    return listOf('Group Memberships', asked.pipe(map(({ membershipList }) => membershipList)));
  }

  private get isAdmin() {
    // Counts as false while there are no settings.
    return !!this.approverService.approverSettings()?.UserIsWorkflowAdmin;
  }
}

/**
 * Loads the rows of a section. Returns undefined if the user has no permission to read them. If
 * loading fails for another reason, throws an error, so that no PDF is created. Users wouldn't
 * notice that a section is missing.
 */
async function listOf<Row>(title: string, asked: Observable<Row[]>) {
  try {
    // A reply without the list gives an empty array, which leaves the section out. Undefined is
    // reserved for missing permission, so the two must stay distinct.
    return (await firstValueFrom(asked)) ?? [];
  } catch (cause) {
    if (cause instanceof HttpErrorResponse && cause.status === 403) return undefined;
    // Passed on unchanged, so that callers can still recognize the end of the session. It must be
    // tested before the general error below, which would hide it behind advice to try again.
    if (isSessionOver(cause)) throw cause;
    // Covers all other failures, such as a 504 or an observable that completes without a value.
    // The original error stays available as `cause`.
    throw new Refusal(`Couldn't load "${title}", so the file wasn't created. Try again.`, {
      cause,
    });
  }
}
