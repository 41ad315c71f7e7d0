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
  /** User who receives the request if it is reassigned or returned. */
  user?: UserRow;
  /** New name of a requested group. Undefined if the approver can't change the name. */
  groupName?: string;
}

/**
 * Complete dialog for the details of a decision on the main server. Projected fields appear below
 * the comment, and a projected `ion-toggle` appears at the end.
 */
@Component({
  selector: 'app-decision-dialog',
  host: { style: 'display: contents' },
  imports: [DecisionFieldsComponent, DialogFrameComponent, IonContent, IonInput],
  template: `
    <app-dialog-frame
      [heading]="action() + ' Action'"
      [action]="isCancelling() ? 'Cancel Request' : action()"
      [back]="isCancelling() ? 'Back' : 'Cancel'"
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
              helperText="As it will stand in the directory."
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
  /** ID of a request for a new group. The approver may be able to change the name of the group. */
  readonly newGroupRequest = input<number>();
  readonly groupName = input('');
  /** User who receives the request, if the approver can't select one. */
  readonly owner = input<UserRow>();
  readonly form = input.required<DecisionForm>();
  /** Converts the input to the result that the dialog returns. */
  readonly answer = input.required<(given: DecisionInput) => object>();

  protected readonly isCancelling = computed(() => this.action() === actionLabels.cancel);
  protected readonly shownName = computed(() => this.form().groupName() ?? this.groupName());
  protected readonly needsComment = computed(() =>
    isCommentRequired(this.action(), this.approverService.approverSettings()),
  );
  protected readonly canOverrideGroupName = signal(false);
  protected readonly confirming = pageAction();
  /** Resolves when the settings have loaded, which determine whether a comment is required. */
  private settings?: Promise<unknown>;
  private readonly fields = viewChild.required(DecisionFieldsComponent);

  ngOnInit() {
    if (hasCommentRule(this.action())) this.settings = this.readSettings();
    const requestId = this.newGroupRequest();
    if (this.action() !== 'Approve' || requestId === undefined) return;
    // If this call fails, the group keeps the requested name.
    this.approverService.groupProvisionOptions(requestId, true).subscribe({
      next: (options) => this.canOverrideGroupName.set(options?.canOverrideGroupName === true),
      error: () => undefined,
    });
  }

  /**
   * Closes the dialog if all required fields are filled in. The button is disabled until the user
   * has closed an error message, so that a double-click shows the message only once.
   */
  protected confirmAction() {
    return this.confirming.run(async () => {
      const { comment, files, user } = this.form();
      // The user may confirm before the settings have loaded.
      if (!comment()) await this.settings;
      const needs = { user: this.action() === 'Reassign', comment: this.needsComment() };
      if (!(await this.fields().isComplete(needs))) return;
      // Read all fields before the files, so that text that is typed while the files load isn't
      // sent.
      const groupName = this.canOverrideGroupName() ? this.finalGroupName() : undefined;
      const given = { comment: comment(), user: this.owner() ?? user(), groupName };
      const evidences = await readEvidences(files());
      await this.dialog.dismiss(this.answer()({ ...given, evidences }));
    });
  }

  /**
   * Returns the name for the new group. If the field is empty, returns the requested name, because
   * every group needs a name.
   */
  private finalGroupName() {
    return this.shownName().trim() || this.groupName();
  }

  private readSettings() {
    const reading = this.approverService.readSettingsOnce();
    return firstValueFrom(reading, { defaultValue: undefined }).catch(() => undefined);
  }
}
