import { Component, computed, inject, input, signal, viewChild, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { Evidence } from '../../../core/api/approver/request-record';
import type { UserRow } from '../../../core/api/users/user-record';
import { UtilityService } from '../../../core/feedback/utility.service';
import { pageAction } from '../../../core/http/page-action';
import { DialogFrameComponent } from '../../forms/dialog-frame.component';
import { actionLabels, hasCommentRule, isCommentRequired } from './action-labels';
import { DecisionFieldsComponent } from './decision-fields.component';
import type { DecisionForm } from './decision-forms';
import { readEvidences } from './evidence';

export interface DecisionInput {
  comment: string;
  evidences: Evidence[];
  /** User who receives the record if it is reassigned or returned. */
  user?: UserRow;
  /** Name for the new group that the request creates. Undefined if the approver can't change it. */
  groupName?: string;
}

/**
 * Dialog for the comment, files and other details of a decision. Used for records of the main
 * server, not for those of the access-governance server. Projected fields appear below the comment,
 * and a projected `ion-toggle` appears at the end.
 */
@Component({
  selector: 'app-decision-dialog',
  host: { style: 'display: contents' },
  imports: [DecisionFieldsComponent, DialogFrameComponent, IonContent, IonInput],
  template: `
    <app-dialog-frame
      [heading]="action() + ' Action'"
      [action]="isCancelling() ? 'Cancel Request' : action()"
      [cancelLabel]="isCancelling() ? 'Back' : 'Cancel'"
      [disabled]="confirming.isBusy()"
      (cancelled)="dialog.dismiss()"
      (confirmed)="confirmAction()"
    />

    <ion-content>
      <div class="form">
        <app-decision-fields
          [form]="form()"
          [needsComment]="needsComment()"
          [choosesUser]="action() === 'Reassign'"
          [owner]="owner()"
        >
          <ng-content />
          @if (canOverrideGroupName()) {
            <ion-input
              label="Group Name"
              labelPlacement="stacked"
              helperText="This name will appear in the directory."
              [value]="shownName()"
              (ionInput)="form().groupName.set($event.detail.value ?? '')"
            />
          }
        </app-decision-fields>
        <ng-content select="ion-toggle" />
      </div>
    </ion-content>
  `,
})
export class DecisionDialogComponent implements OnInit {
  protected readonly dialog = inject(IonModalToken);
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);

  /** Label of the decision, which also determines whether a comment is required. */
  readonly action = input.required<string>();
  /**
   * ID of the request, if it creates a group. The approver may then be allowed to change the name
   * of the group.
   */
  readonly newGroupRequest = input<number>();
  readonly groupName = input('');
  /** User who receives the record, if the approver can't select one. */
  readonly owner = input<UserRow>();
  readonly form = input.required<DecisionForm>();
  /** Converts the input to the value that the dialog returns. */
  readonly answer = input.required<(given: DecisionInput) => object>();

  protected readonly isCancelling = computed(() => this.action() === actionLabels.cancel);
  protected readonly shownName = computed(() => this.form().groupName() ?? this.groupName());
  protected readonly needsComment = computed(() =>
    isCommentRequired(this.action(), this.approverService.approverSettings()),
  );
  protected readonly canOverrideGroupName = signal(false);
  protected readonly confirming = pageAction();
  /** Resolves when the settings have loaded. They determine whether a comment is required. */
  private settings?: Promise<unknown>;
  private readonly fields = viewChild.required(DecisionFieldsComponent);

  ngOnInit() {
    if (hasCommentRule(this.action())) this.settings = this.readSettings();
    const requestId = this.newGroupRequest();
    if (this.action() !== 'Approve' || requestId === undefined) return;
    // If this call fails, the approver can't change the name of the group.
    this.approverService.groupProvisionOptions(requestId, true).subscribe({
      next: (options) => this.canOverrideGroupName.set(options?.canOverrideGroupName === true),
      error: () => undefined,
    });
  }

  /**
   * Closes the dialog if all required fields are filled in. Otherwise, shows an error message. The
   * button stays disabled until the user closes the message, so that a double-click shows it only
   * once.
   */
  protected confirmAction() {
    return this.confirming.run(async () => {
      const { comment, files, user } = this.form();
      // Wait for the settings, because they determine whether an empty comment is allowed.
      if (!comment()) await this.settings;
      const needs = { user: this.action() === 'Reassign', comment: this.needsComment() };
      if (!(await this.fields().isComplete(needs))) return;
      // Copy the input before the files are read. Otherwise, the dialog could return text that the
      // user typed after the check above.
      const groupName = this.canOverrideGroupName() ? this.finalGroupName() : undefined;
      const given = { comment: comment(), user: this.owner() ?? user(), groupName };
      const evidences = await readEvidences(files());
      await this.dialog.dismiss(this.answer()({ ...given, evidences }));
    });
  }

  /**
   * Returns the name for the new group. If the user has cleared the field, returns the requested
   * name, because every group needs a name.
   */
  private finalGroupName() {
    return this.shownName().trim() || this.groupName();
  }

  private readSettings() {
    const reading = this.approverService.readSettingsOnce();
    return firstValueFrom(reading, { defaultValue: undefined }).catch(() => undefined);
  }
}
