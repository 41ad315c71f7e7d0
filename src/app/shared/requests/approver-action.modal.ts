/*
 * Collects the comment, files and other entries for a decision and dismisses the dialog with them
 * as one `DecisionBody`. `confirm` first lets the fields component check that nothing required is
 * missing, then has `decision` read the files and assemble the body. If either step fails, the
 * dialog stays open with its entries. Separately, `ngOnInit` asks the server whether the name of a
 * new group may be changed.
 */
import {
  Component,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
  type OnInit,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionBody } from '../../core/api/approver/request-decisions';
import type { ApproverRequest } from '../../core/api/approver/request-record';
import type { UserRow } from '../../core/api/users/user-record';
import { UtilityService } from '../../core/feedback/utility.service';
import { sending } from '../../core/http/sending';
import { RequestType } from '../../core/vocabulary/request-types';
import { isCommentRequired, type ActionLabel } from './action-labels';
import { DecisionFieldsComponent } from './decision-fields.component';
import { readEvidences } from './evidence';
import { DialogFrameComponent } from '../forms/dialog-frame.component';

/** Asks for what goes with a decision. Whoever opened it sends the decision. */
@Component({
  selector: 'app-approver-action-modal',
  imports: [DecisionFieldsComponent, DialogFrameComponent, IonContent, IonInput, IonToggle],
  templateUrl: './approver-action.modal.html',
})
export class ApproverActionModal implements OnInit {
  protected readonly dialog = inject(IonModalToken);
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);

  readonly action = input.required<ActionLabel>();
  /** For a decision on a single request. */
  readonly request = input<Pick<ApproverRequest, 'id' | 'type'>>();
  /** The name that was asked for, when the request creates a group. */
  readonly groupName = input<string>();
  readonly isMultiple = input(false);

  protected readonly comment = signal('');
  protected readonly files = signal<readonly File[]>([]);
  protected readonly isSensitive = signal(false);
  /**
   * False until the server allows it. It also decides whether `decision` includes the name at all.
   */
  protected readonly canOverrideGroupName = signal(false);
  /**
   * Can be edited, but starts from the `groupName` input and returns to it if that input changes.
   */
  protected readonly newGroupName = linkedSignal(() => this.groupName() ?? '');
  /** Whom the request is given to. */
  protected readonly user = signal<UserRow | undefined>(undefined);
  protected readonly confirming = sending();
  /**
   * Available only after the template has been rendered, so it must not be read in the constructor
   * or in `ngOnInit`.
   */
  private readonly fields = viewChild.required(DecisionFieldsComponent);

  /**
   * Runs here because inputs aren't set yet in the constructor. The question is asked only when a
   * single request to add a group is being approved. The check on the type also rules out a
   * missing request, so `request.id` can be read below.
   */
  ngOnInit() {
    const request = this.request();
    if (this.isMultiple() || this.action() !== 'Approve' || request?.type !== RequestType.ADD_GROUP)
      return;
    // Without an answer the name stays as it was asked for.
    this.approverService.groupProvisionOptions(request.id, true).subscribe({
      // Compares with true, so an empty answer or a missing field leaves the name fixed.
      next: (options) => this.canOverrideGroupName.set(options?.canOverrideGroupName === true),
      // Without an error handler, RxJS would report a failed request as an uncaught error.
      error: () => undefined,
    });
  }

  /** Busy until an error is read, so that a double click gives one. */
  protected confirm() {
    return this.confirming.run(async () => {
      const settings = this.approverService.approverSettings();
      // Only "Reassign" needs a user. For "Deny" with its setting on, this gives `user: false` and
      // `comment: true`.
      const needs = {
        user: this.action() === 'Reassign',
        comment: isCommentRequired(this.action(), settings),
      };
      // Comes before `decision`, so that no files are read for an incomplete form.
      if (!(await this.fields().isComplete(needs))) return;
      // Reading the files is the only step in `decision` that waits for something, so a rejection
      // is taken as a failed upload and becomes undefined, which leads to the message below.
      const decision = await this.decision().catch(() => undefined);
      if (decision) await this.dialog.dismiss(decision);
      else {
        const message = 'An error occurred while trying to upload evidences.';
        await this.utility.ask({ type: 'error', message });
      }
    });
  }

  /**
   * The request ID, `adminMode` and the effective date are constants here, not taken from the
   * inputs. `GroupName` is undefined unless the name may be changed, and JSON omits undefined
   * properties, so an emptied name remains distinct from one that couldn't be edited.
   */
  private async decision(): Promise<DecisionBody> {
    return {
      requestId: 0,
      decision: this.action(),
      comment: this.comment(),
      adminMode: false,
      effectiveDate: '',
      reAssignToUserAndDomain: this.user()?.domainUserId ?? '',
      GroupName: this.canOverrideGroupName() ? this.newGroupName() : undefined,
      isSensitive: this.isSensitive(),
      evidences: await readEvidences(this.files()),
    };
  }
}
