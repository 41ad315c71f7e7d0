import { Component, computed, DestroyRef, inject, input, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { map } from 'rxjs';
import type { Assignment, AssignmentDecision } from '../core/api/governance/assignment';
import { GssService } from '../core/api/groups/gss.service';
import type { UserRow } from '../core/api/users/user-record';
import { pageResource } from '../core/http/page-resource';
import { pageAction } from '../core/http/page-action';
import {
  AssignmentDecisionType,
  decisionNames,
  DecisionMakerType,
  type DecisionConfig,
} from '../core/constants/assignment-decisions';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import { picturesFor } from '../shared/people/pictures-for';
import { DecisionFieldsComponent } from '../shared/requests/deciding/decision-fields.component';
import { emptyForm } from '../shared/requests/deciding/decision-forms';
import { evidenceUpload } from '../shared/requests/deciding/evidence-upload';
import { decisionTitle } from './decision-title';

const { AUDITOR_REASSIGN, REVIEWER_REASSIGN } = AssignmentDecisionType;

/**
 * Dialog that asks for the comment, evidence and other details of a decision, and uploads the
 * evidence. It returns the decision without sending it.
 */
@Component({
  selector: 'app-assignment-decision-modal',
  imports: [DecisionFieldsComponent, DialogFrameComponent, IonContent, IonToggle],
  template: `
    <app-dialog-frame
      [heading]="title()"
      [action]="label()"
      [disabled]="confirming.isBusy() || owner.isLoading()"
      (cancelled)="backPage()"
      (confirmed)="confirmAction()"
    />

    <ion-content>
      <div class="form">
        <app-decision-fields
          [form]="form()"
          [needsComment]="decisionConfig().areCommentsRequired"
          [choosesUser]="isReassigned() && !isReturnToOwner()"
          [owner]="campaignOwner()"
        />
        <ion-toggle
          justify="space-between"
          [checked]="form().isSensitive()"
          (ionChange)="form().isSensitive.set($event.detail.checked)"
          >Is sensitive?</ion-toggle
        >
      </div>
    </ion-content>
  `,
})
export class AssignmentDecisionModal {
  private readonly dialog = inject(IonModalToken);
  private readonly evidence = evidenceUpload();
  private readonly gss = inject(GssService);
  private readonly fields = viewChild.required(DecisionFieldsComponent);

  /** The assignment to decide on. If there are several, the first one. */
  readonly assignment = input.required<Assignment>();
  readonly decisionConfig = input.required<DecisionConfig>();
  readonly isReturnToOwner = input(false);
  readonly isMultiple = input(false);
  readonly form = input(emptyForm());

  protected readonly confirming = pageAction();

  private readonly type = computed(() => this.decisionConfig().decisionType);
  protected readonly title = computed(() => decisionTitle(this.type(), this.isReturnToOwner()));
  protected readonly label = computed(() => decisionNames(this.type())?.shortName ?? '');
  protected readonly isReassigned = computed(() =>
    [AUDITOR_REASSIGN, REVIEWER_REASSIGN].some((each) => each === this.type()),
  );

  /**
   * Details of the campaign owner, if the decision returns the assignment to them. The confirm
   * button is disabled while the details load, so that the user sees who receives the assignment.
   */
  protected readonly owner = pageResource({
    params: () =>
      this.isReturnToOwner() && !this.isMultiple() ? this.assignment().campaign.owner : undefined,
    load: (owner) =>
      this.gss
        .getExtendedUserDetails(owner.userId, owner.domain)
        .pipe(map((details) => ({ ...details, userId: owner.userId, domain: owner.domain }))),
  });
  private readonly pictureOf = picturesFor(() => [this.owner.value()]);
  /**
   * Campaign owner who gets the assignment back by the decision. Undefined for other decisions, and
   * while the owner's details load.
   */
  protected readonly campaignOwner = computed((): UserRow | undefined => {
    const owner = this.owner.value();
    return owner && { ...owner, image: this.pictureOf(owner) ?? owner.image };
  });

  constructor() {
    // If the user closes the dialog with Escape, `backPage` isn't called. Cancel the upload here
    // too.
    inject(DestroyRef).onDestroy(() => this.confirming.cancel());
  }

  protected backPage() {
    this.confirming.cancel();
    void this.dialog.dismiss();
  }

  protected confirmAction() {
    // The decision needs the owner, and the user can't select someone else. If the owner's details
    // couldn't be loaded, load them again instead of confirming the decision.
    if (this.owner.failure()) return this.owner.reload();
    const { areCommentsRequired, isEvidenceRequired } = this.decisionConfig();
    const requiredFields = {
      user: this.isReassigned(),
      comment: areCommentsRequired,
      evidence: isEvidenceRequired,
    };
    return this.confirming.run(async () => {
      if (!(await this.fields().isComplete(requiredFields))) return;
      // Read the form before the upload, because the user can still edit it until the upload ends.
      const decision = this.decision();
      const evidencesIds = await this.upload();
      await this.dialog.dismiss({ decision: { ...decision, evidencesIds } });
    }, this.evidence.showFailure);
  }

  /**
   * Uploads the evidence files and returns the IDs of all of them. If the user confirms again after
   * a failure, files that the server already has aren't uploaded again.
   */
  private async upload() {
    const { evidenceIds, files } = this.form();
    const all = files();
    const newFiles = all.filter((file) => !evidenceIds.has(file));
    const ids = await this.evidence.upload(newFiles);
    newFiles.forEach((file, index) => evidenceIds.set(file, ids[index]));
    return all.flatMap((file) => evidenceIds.get(file) ?? []);
  }

  private decision(): AssignmentDecision {
    const { id, isAuditorDecision, decisionMakerType } = this.assignment();
    const { comment, isSensitive, user: chosen } = this.form();
    const user = this.campaignOwner() ?? chosen();
    return {
      idAssignment: id,
      decisionType: this.type(),
      decisionMakerType:
        typeof isAuditorDecision === 'boolean'
          ? DecisionMakerType[isAuditorDecision ? 'AUDITOR' : 'REVIEWER']
          : decisionMakerType!,
      isSensitive: isSensitive(),
      justification: comment(),
      evidencesIds: [],
      ...(user && {
        reassignToDomain: user.domain,
        reassignToUserId: user.userId,
        reassignToName: user.userId,
      }),
    };
  }
}
