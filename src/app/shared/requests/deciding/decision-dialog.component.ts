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

/** What goes with a decision. */
export interface DecisionInput {
  comment: string;
  evidences: Evidence[];
  /** Whom the request is given to. */
  user?: UserRow;
  /** Only where the name of a new group may be changed. */
  groupName?: string;
}

/**
 * The whole of a dialog that asks for what goes with a decision on the main server. Fields of its own stand below
 * the comment, an `ion-toggle` at the end.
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

  /** What the decision is called. It also says whether a comment is required. */
  readonly action = input.required<string>();
  /** The id of a request for a new group, which may get another name than it was asked for with. */
  readonly newGroupRequest = input<number>();
  readonly groupName = input('');
  /** Who gets the request, where the person has no choice. */
  readonly owner = input<UserRow>();
  readonly form = input.required<DecisionForm>();
  /** Turns what was entered into the answer with which the dialog closes. */
  readonly answer = input.required<(given: DecisionInput) => object>();

  protected readonly isCancelling = computed(() => this.action() === actionLabels.cancel);
  protected readonly shownName = computed(() => this.form().groupName() ?? this.groupName());
  protected readonly needsComment = computed(() =>
    isCommentRequired(this.action(), this.approverService.approverSettings()),
  );
  protected readonly canOverrideGroupName = signal(false);
  protected readonly confirming = pageAction();
  /** They say whether a comment is required. */
  private settings?: Promise<unknown>;
  private readonly fields = viewChild.required(DecisionFieldsComponent);

  ngOnInit() {
    if (hasCommentRule(this.action())) this.settings = this.readSettings();
    const requestId = this.newGroupRequest();
    if (this.action() !== 'Approve' || requestId === undefined) return;
    // Without an answer the name stays as it was asked for.
    this.approverService.groupProvisionOptions(requestId, true).subscribe({
      next: (options) => this.canOverrideGroupName.set(options?.canOverrideGroupName === true),
      error: () => undefined,
    });
  }

  /** Busy until an error has been read, so that a double click shows it once. */
  protected confirmAction() {
    return this.confirming.run(async () => {
      const { comment, files, user } = this.form();
      // Somebody quick confirms before the settings have come.
      if (!comment()) await this.settings;
      const needs = { user: this.action() === 'Reassign', comment: this.needsComment() };
      if (!(await this.fields().isComplete(needs))) return;
      // What was checked is what is sent, whatever is typed while the files are read.
      const groupName = this.canOverrideGroupName() ? this.chosenName() : undefined;
      const given = { comment: comment(), user: this.owner() ?? user(), groupName };
      const evidences = await readEvidences(files());
      await this.dialog.dismiss(this.answer()({ ...given, evidences }));
    });
  }

  /** No group is made without a name: where the field was emptied, it keeps the one that it was asked for with. */
  private chosenName() {
    return this.shownName().trim() || this.groupName();
  }

  private readSettings() {
    const reading = this.approverService.readSettingsOnce();
    return firstValueFrom(reading, { defaultValue: undefined }).catch(() => undefined);
  }
}
