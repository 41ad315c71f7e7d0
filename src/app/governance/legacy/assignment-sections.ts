import { computed, inject, signal } from '@angular/core';
import { map, tap, type Observable } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { RequestForm, RolePrivilege } from '../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { showNumberedWarning } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { isNeverDate, toDateString, toMediumDate } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { requireResponse } from '../../core/http/outcome';
import { RequestType } from '../../core/constants/request-types';
import { hasValue, type Fact } from '../../shared/requests/sections/facts.component';
import { isAssignment } from './legacy-assignment';

interface FactSection {
  heading: string;
  facts: Fact[];
}

/**
 * Loads the data for the sections of an assignment's page. Each section is displayed as soon as its
 * data has loaded. Must be created in an injection context.
 */
export class AssignmentSections {
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);
  private readonly request: () => FulfilmentRequest | undefined;
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  private readonly isAdminMode: () => boolean;

  private readonly taskId = computed(() => this.request()?.agData?.assignmentTaskId);
  /**
   * IDs of the request through which the user got the access. The shared section components expect
   * the IDs in this form.
   */
  readonly grantingRequest = computed(() => {
    const { requestId = 0, routableItemID } = this.request() ?? {};
    return { id: requestId, routableItemId: routableItemID };
  });
  readonly isRole = computed(() => {
    const { routableItemID, type } = this.request() ?? {};
    return !!routableItemID && Number(type) === RequestType.SIMPLE_TRANSFER;
  });

  private readonly reviewedAccess = pageResource({
    params: this.taskId,
    load: (id) =>
      this.withCallWarning(11, this.approverService.getCertificationCampaignRolePrivData(id)).pipe(
        map(({ privilege, role }) => ({ access: privilege ?? role })),
      ),
    hidesErrorDialog: true,
  });
  /**
   * The privilege or role that the reviewer decides on. "Cc" is "certification campaign", an access
   * review.
   */
  readonly ccRolePrivData = computed(() => this.reviewedAccess.value()?.access);
  private readonly campaignDetails = pageResource({
    params: this.taskId,
    load: (id) => this.withCallWarning(12, this.approverService.getCampaignData(id)),
    hidesErrorDialog: true,
  });

  /** Privileges and form data that the page's sections have loaded. The export uses them too. */
  readonly roleData = signal<RolePrivilege[]>([]);
  readonly formData = signal<RequestForm | undefined>(undefined);

  /**
   * Organizational units for the account that comes with a role. No section displays them. They are
   * loaded only to show a warning if the server can't return them.
   */
  readonly provisioningOptions = pageResource({
    params: () =>
      this.request()?.isEnrollmentProvisioningRequest && this.roleData().length
        ? this.grantingRequest().id
        : undefined,
    load: (id) =>
      this.withCallWarning(
        2,
        this.approverService.getOrganizationUnitsbyRequestId(id, this.isAdminMode()),
      ),
    hidesErrorDialog: true,
  });

  readonly info = computed((): Fact[] => {
    const request = this.request()!;
    return [
      ['Submit Date:', toDateString(request.submitDate)],
      ['Description:', request.description, 'markup'],
      ['Campaign:', isAssignment(request) ? request.agData.projectName : undefined],
    ];
  });
  /** The reviewed access and its campaign. Empty if the request isn't part of an access review. */
  readonly campaignSections = computed(() => {
    if (!isAssignment(this.request()!)) return [];
    const access = this.ccRolePrivData();
    const campaign = this.campaignDetails.value();
    const blocks: FactSection[] = [
      {
        heading: 'Role/Privilege Details:',
        facts: [
          ['Name:', access?.Name],
          ['System:', access?.System],
          ['Owner:', access?.OwnerUser],
        ],
      },
      {
        heading: 'Campaign Details:',
        facts: [
          ['Name:', campaign?.Name],
          ['Description:', campaign?.Description],
          ['Dates:', campaignDatesText(campaign)],
          ['Evidence:', campaign?.AllowEvidence ? 'On' : undefined],
          ['Multi-Select:', campaign?.AllowMultiselect ? 'On' : undefined],
          ['Reviewer:', campaign?.UseReviewer ? 'On' : undefined],
        ],
      },
    ];
    return blocks.filter(({ facts }) => facts.some(hasValue));
  });

  constructor(request: () => FulfilmentRequest | undefined, isAdminMode: () => boolean) {
    this.request = request;
    this.isAdminMode = isAdminMode;
  }

  private withCallWarning<Reply>(call: number, response: Observable<Reply>) {
    return response.pipe(
      map(requireResponse),
      tap({ error: (error) => showNumberedWarning(this.utility, error, call) }),
    );
  }
}

function campaignDatesText({ StartDate, EndDate }: { StartDate?: string; EndDate?: string } = {}) {
  const day = (date: string) => (isNeverDate(date) ? 'Never' : toMediumDate(date));
  const lines = [StartDate && `Start: ${day(StartDate)}`, EndDate && `End: ${day(EndDate)}`];
  return lines.filter(Boolean).join('\n');
}
