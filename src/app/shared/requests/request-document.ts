/*
 * Builds the definition of a PDF for one approver request, and loads the group lists that it may
 * contain. `getDetailDocumentDefinition` collects the content in reading order: the summary, the
 * people, then a headed table for each list that has rows. Blocks refer to pictures by key, while
 * the pictures themselves are returned separately in `images` and `people`. For a request of type
 * `ADD_GROUP`, `groupSections` loads three more lists and extends the same `people` object before
 * it is returned. An abort of the signal taken at the start rejects the promise at the next check,
 * so no document is returned.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import type { RequestForm, RolePrivilege } from '../../core/api/approver/request-details';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { ApproverRequest, RequestUser } from '../../core/api/approver/request-record';
import { logoutSignal } from '../../core/events/logout-signal';
import { pictureUrl } from '../../core/formats/data-url';
import { toDateString } from '../../core/formats/dates';
import type { PdfBlock, PdfDocument, PdfMargin } from '../../core/export/pdf-document';
import { documentStyles, headerPictures, labelled, pageHeader } from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';
import { UserService } from '../../core/people/user.service';
import { personKey } from '../../core/session/access-token';
import { RequestType } from '../../core/vocabulary/request-types';
import { accountOf } from '../people/person-name';
import { requestTypeImage } from './request-kinds';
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

/** One request with all that its page shows, on paper. */
@Service()
export class RequestDocument {
  private readonly approverService = inject(ApproverService);
  private readonly userService = inject(UserService);
  private readonly untilLogout = logoutSignal();

  async getDetailDocumentDefinition(
    request: ApproverRequest,
    privilegeResourceData: { topLevelResource: string; resourceName: string } | undefined,
    workflows: readonly RouteStep[],
    roleData: readonly RolePrivilege[],
    formData: RequestForm | undefined,
  ): Promise<PdfDocument> {
    // Taken before the first `await`, so that one signal covers the whole build, including the
    // group requests in `groupSections`.
    const signal = this.untilLogout();
    const { submittingUser, targetUser } = request;
    const name = request.name ?? '';
    const approvers = workflows.map(({ approverDomain = '', approverUserId }) => ({
      domain: approverDomain,
      userId: approverUserId,
    }));
    const people = await this.userService.picturesOf([submittingUser, targetUser, ...approvers]);
    // Returns a key for the `image` of a block, not the picture itself. A user who has no entry in
    // `people` gets the key `neutral`, so the block still has an image to refer to.
    const pictureOf = (user: RequestUser | undefined) => {
      const key = personKey(user?.domain, user?.userId);
      return people[key] ? key : 'neutral';
    };

    // The key `type` in the second block refers to the entry of the same name that is added to
    // `images` further down. Renaming one requires renaming the other.
    const content: PdfBlock[] = [
      { text: name, bold: true, fontSize: 20, alignment: 'center', margin: [0, 0, 0, 20] },
      withPicture('type', 30, summaryOf(request, privilegeResourceData), [5, 0, 0, 0]),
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
    // The sections are awaited one after another, in the order in which they appear on paper. The
    // form is wrapped in a list of one row so that `section` can treat it like the other tables:
    // without a `Form` the list is empty and the heading disappears too. The group lists are
    // requested only for `ADD_GROUP`.
    content.push(
      ...(await section('Workflow Users', workflows, (rows) => getWorkflowsObject(rows, people))),
      ...(await section('Role Privileges', roleData, getRolePrivilegesObject)),
      ...(await section('Form Data', formData?.Form ? [formData] : [], ([form]) =>
        getFormDataObject(form),
      )),
      ...(request.type === RequestType.ADD_GROUP
        ? await this.groupSections(request, people, signal)
        : []),
    );

    const type = `assets/images/svg/main-menu/${this.getRequestTypeImage(request)}`;
    const images = await pagePictures({ ...headerPictures('ar-header.png'), type });
    // For requests without group sections, this is the only check of the signal. For the others,
    // it also covers the request for the memberships, after which `groupSections` doesn't check
    // again.
    signal.throwIfAborted();
    return {
      pageSize: 'A3',
      pageOrientation: 'landscape',
      pageMargins: [40, 100, 40, 60],
      header: pageHeader({ width: 400, height: 40 }, { fit: [300, 40] }, [40, 10, 40, 10]),
      content,
      images,
      people,
      styles: documentStyles,
      info: {
        title: `${name}_APPROVER`,
        subject: 'Approve Request',
        keywords: 'Approve Request - Quillon',
      },
    };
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
    // The signal must be checked explicitly between the requests, because `listOf` turns a failed
    // request into an empty list. Without these checks, an abort while the owners are loading
    // would still be followed by the requests for members and memberships.
    signal.throwIfAborted();
    const owners = await this.getGroupOwners(request);
    signal.throwIfAborted();
    const members = await this.getGroupMembers(request);
    signal.throwIfAborted();
    const memberships = await this.getGroupMemberships(request);
    // Must run before the tables are built, because they receive `people`. It changes the caller's
    // object, which also ends up in the finished document. If somebody is both owner and member,
    // the member's picture replaces the owner's. An entry without a picture leaves an existing one
    // in place.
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

  /**
   * Evaluated again for each request, so settings that arrive later are taken into account. As
   * long as there are no settings, the user counts as a non-administrator.
   */
  private get isAdmin() {
    return !!this.approverService.approverSettings()?.UserIsWorkflowAdmin;
  }
}

/** A table with its heading, if there is anything in it. */
export async function section<Row>(
  text: string,
  rows: readonly Row[],
  table: (rows: readonly Row[]) => Promise<PdfBlock>,
): Promise<PdfBlock[]> {
  // Returns either two blocks or none, so that callers can spread the result into their content.
  // `table` is never called with an empty list, which is why the callback for the form data can
  // use the first row without checking it.
  return rows.length ? [{ text, style: 'header', headlineLevel: 1 }, await table(rows)] : [];
}

/** A list that can't be had is left out of the document. */
async function listOf<Reply, Row>(asked: Observable<Reply>, rows: (reply: Reply) => Row[]) {
  try {
    // `firstValueFrom` takes the first reply and rejects if the observable completes without one.
    // That case ends in the `catch` like a failed request, and so does an error thrown by `rows`.
    // A reply whose list is null or undefined also gives an empty list.
    return rows(await firstValueFrom(asked)) ?? [];
  } catch {
    return [];
  }
}

/** Lines beside a picture. */
export function withPicture(
  image: string,
  width: number,
  stack: PdfBlock['stack'],
  margin: PdfMargin,
): PdfBlock {
  return {
    columns: [
      { image, width, margin: [-15, 8, -15, 8] },
      { stack, margin: [0, 8, 0, 0] },
    ],
    margin,
  };
}

function summaryOf(
  request: ApproverRequest,
  resource: { topLevelResource: string; resourceName: string } | undefined,
) {
  const { description, justification } = request;
  // The description gets a line only if it isn't empty, and the two resource lines appear together
  // or not at all. The other lines are always there.
  return [
    { text: request.name ?? '', style: 'name' },
    labelled('Request Type', request.typeFriendlyName),
    `Submit Date: ${toDateString(request.submitDate)}`,
    `Effective (Start) Date: ${toDateString(request.effectiveDate)}`,
    `Expiration (End) Date: ${toDateString(request.accountExpirationDate)}`,
    labelled('Reason', justification),
    ...(description ? [`Description: ${description}`] : []),
    ...(resource
      ? [
          labelled('Top Level Resource', resource.topLevelResource),
          labelled('Resource Name', resource.resourceName),
        ]
      : []),
  ];
}
