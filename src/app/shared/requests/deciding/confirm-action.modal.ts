import { Component, computed, inject, input, signal } from '@angular/core';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { catchError, map, of, switchMap, tap } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { GrantorOptions, ReviewedAccess } from '../../../core/api/approver/request-details';
import type { Evidence, FulfilmentRequest } from '../../../core/api/approver/request-record';
import { GssService } from '../../../core/api/groups/gss.service';
import type { UserRow } from '../../../core/api/users/user-record';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pageResource } from '../../../core/http/page-resource';
import { UserService } from '../../../core/people/user.service';
import { RequestKind } from '../../../core/constants/request-types';
import { DecisionDialogComponent, type DecisionInput } from './decision-dialog.component';
import { emptyForm } from './decision-forms';

/** Input for a decision on several assignments or work items. */
export interface ConfirmActionResult {
  comments: string;
  files: Evidence[];
  isSensitive: false;
  /** User in the form `domain\userId`. Empty if no user was selected. */
  userToReassign: string;
}

/**
 * Dialog for the comment, files and other details of a decision on an assignment or a work item.
 * The dialog returns the input to its opener, which sends the decision.
 */
@Component({
  selector: 'app-confirm-action-modal',
  imports: [DecisionDialogComponent, IonTextarea],
  template: `
    <app-decision-dialog
      [action]="action()"
      [newGroupRequest]="isNewGroup() ? request()?.requestId : undefined"
      [groupName]="groupName()"
      [owner]="owner.value()"
      [form]="form()"
      [answer]="result"
    >
      @if (hasNotes()) {
        <ion-textarea
          label="Notes (Visible to End Users)"
          labelPlacement="stacked"
          helperText="If you leave this blank, end users will see your comment."
          [rows]="4"
          [spellcheck]="true"
          [value]="shownNotes()"
          (ionInput)="writtenNotes.set($event.detail.value ?? '')"
        />
      }
    </app-decision-dialog>
  `,
})
export class ConfirmActionModal {
  private readonly approverService = inject(ApproverService);
  private readonly gss = inject(GssService);
  private readonly userService = inject(UserService);
  private readonly utility = inject(UtilityService);

  readonly action = input.required<string>();
  /** Assignment or work item to decide on. Undefined for a decision on several. */
  readonly request = input<FulfilmentRequest>();
  readonly isMultiple = input(false);
  readonly form = input(emptyForm());
  /**
   * Returns which data the user must enter for the work item, or undefined while this is loading.
   */
  readonly grantorRecipientOptions = input<() => GrantorOptions | undefined>();
  /** Returns the stored notes of the work item, or undefined while they are loading. */
  readonly notes = input<() => string | undefined>();

  protected readonly isNewGroup = computed(
    () => !this.isMultiple() && this.request()?.vondRequestType === RequestKind.CreateGroup,
  );
  /** Requested name of the new group. */
  protected readonly groupName = computed(() => this.request()?.targetGroup?.groupName ?? '');
  protected readonly hasNotes = computed(() => {
    const options = this.grantorRecipientOptions()?.();
    const isGrantor = this.request()?.vondRequestType === RequestKind.Grantor;
    // Hide the field until the stored notes have loaded. An empty field would overwrite them.
    const isKnown = this.notes()?.() !== undefined;
    return isGrantor && isKnown && !!options?.isNormal && options.notesAreRequired;
  });
  protected readonly writtenNotes = signal<string | undefined>(undefined);
  protected readonly shownNotes = computed(() => this.writtenNotes() ?? this.notes()?.() ?? '');

  /**
   * Owner of the campaign, who receives the assignment if the decision is "Return to Owner". If the
   * owner can't be loaded, the decision can still be sent.
   */
  protected readonly owner = pageResource({
    params: () =>
      this.action() === 'Return to Owner' && !this.isMultiple()
        ? this.request()?.agData?.assignmentTaskId
        : undefined,
    load: (taskId) =>
      this.approverService
        .getCertificationCampaignRolePrivData(taskId)
        .pipe(switchMap((reply) => this.getOwner((reply.privilege ?? reply.role)!))),
    hidesErrorDialog: true,
  });

  private getOwner({ OwnerDomain: domain, OwnerUser: userId }: ReviewedAccess) {
    const picture = this.userService.getUserPicture(domain, userId).pipe(catchError(() => of('')));
    return this.gss.getExtendedUserDetails(userId, domain).pipe(
      switchMap((details) =>
        picture.pipe(map((image): UserRow => ({ ...details, domain, userId, image }))),
      ),
      tap({ error: (error) => showError(this.utility, error) }),
    );
  }

  protected readonly result = ({ comment, evidences, user, groupName }: DecisionInput) => {
    const request = this.request();
    if (this.isMultiple() || !request) {
      return {
        comments: comment,
        files: evidences,
        isSensitive: false,
        userToReassign: user?.domainUserId ?? '',
      } satisfies ConfirmActionResult;
    }
    const isNamed = this.isNewGroup() && this.action() === 'Approve';
    return {
      ...request,
      comments: comment,
      files: evidences,
      isSensitive: false,
      domainUserId: user ? user.domainUserId : request.domainUserId,
      canOverrideGroupName: groupName !== undefined,
      groupName: (isNamed && (groupName ?? this.groupName())) || null,
      notes: this.hasNotes() ? this.shownNotes() : undefined,
    } satisfies FulfilmentRequest;
  };
}
