import { Component, computed, inject, input, viewChildren, type Signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import type { ApproverRequest } from '../../core/api/approver/request-record';
import { DialogService } from '../../core/feedback/dialog.service';
import { RequestType } from '../../core/constants/request-types';
import { ApproverNewUserDataComponent } from '../../shared/requests/changes/approver-new-user-data.component';
import { WorkflowParticipationTableComponent } from '../../shared/requests/changes/workflow-participation-table.component';
import { AccountExpirationDetailsComponent } from './account-expiration-details.component';
import { MoveOuComponent } from './move-ou.component';
import type { requestTypeDataOf } from './request-type-data';

const loadReports = () =>
  import('./approver-direct-reports-data.modal').then((m) => m.ApproverDirectReportsDataModal);

/** Shows what a request would change for a user. The content depends on the request type. */
@Component({
  selector: 'app-requested-changes',
  imports: [
    AccountExpirationDetailsComponent,
    MoveOuComponent,
    ApproverNewUserDataComponent,
    IonButton,
    WorkflowParticipationTableComponent,
  ],
  template: `
    @let type = request().type;
    @let target = request().targetUser;
    @if (type === RequestType.UPDATE_USER_PROFILE && target && hasProfile()) {
      <app-approver-new-user-data
        #block
        [targetUserData]="target"
        [newUserData]="data()!.newUserData"
      />
    }
    @if (type === RequestType.MOVE_OU || type === RequestType.REHIRE) {
      <app-approver-detail-move-ou #block [requestId]="request().id" />
    }
    @if (data(); as data) {
      <app-workflow-participation-v2
        #block
        [request]="request()"
        [requestWorkflows]="data.workflowParticipationRemoval"
      />
      @if (type === RequestType.CHANGE_ACCT_EXPIRATION) {
        <app-account-expiration-details
          #block
          [connectorsIds]="data.connectorsIds"
          [targetUser]="target"
        />
      }
    }
    @if (type === RequestType.UPDATE_DIRECT_REPORTS) {
      <section class="block">
        <ion-button
          fill="outline"
          [disabled]="!data() || !target"
          (click)="goToDirectReportsData()"
        >
          User Direct Reports
        </ion-button>
      </section>
    }
  `,
  styles: `
    ion-button {
      grid-column: -2;
    }
  `,
})
export class RequestedChangesComponent {
  private readonly dialogs = inject(DialogService);

  readonly request = input.required<ApproverRequest>();
  /** Undefined until the full request has loaded. */
  readonly data = input<ReturnType<typeof requestTypeDataOf>>();

  /** Components that load data. Add `#block` only to components that have `isLoading`. */
  private readonly blocks = viewChildren<{ isLoading: Signal<boolean> }>('block');
  /** False once every block has loaded or failed. */
  readonly isLoading = computed(() => this.blocks().some((block) => block.isLoading()));

  protected readonly RequestType = RequestType;
  /**
   * Whether the server sent a new profile. If it didn't, the profile isn't displayed, because every
   * attribute would look as if the request cleared it.
   */
  protected readonly hasProfile = computed(() =>
    Object.values(this.data()?.newUserData ?? {}).some(Boolean),
  );

  protected async goToDirectReportsData() {
    const { domain, userId } = this.request().targetUser!;
    const inputs = {
      targetDomain: domain,
      targetUserId: userId,
      guidsToChange: this.data()?.guidsToChange,
    };
    await this.dialogs.open('User Direct Reports', loadReports, inputs);
  }
}
