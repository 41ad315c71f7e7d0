/*
 * Merges a user's current direct reports with those that a request would add, and passes them to
 * the user list as one array. The marks are the flags `toRemove` and `toAdd` on copies of the
 * users. If loading fails, an error with a retry button replaces the list.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { map } from 'rxjs';
import { LcmService, type DirectReportChange } from '../../core/api/users/lcm.service';
import { pageResource } from '../../core/http/page-resource';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { changedReports } from '../../shared/people/changed-reports';
import { GssUserListComponent } from '../../shared/people/choose/gss-user-list.component';

/** Lists a user's direct reports, and marks those that a request would add or remove. */
@Component({
  selector: 'app-approver-direct-reports-data',
  imports: [GssUserListComponent, IonContent, LoadFailedComponent, ModulesHeaderComponent],
  template: `
    <app-modules-header headerImg="approver" [isModal]="true" (backEvent)="dialog.dismiss()" />
    <ion-content>
      <div class="page-head"><h1>User Direct Reports</h1></div>
      @if (users.failure()) {
        <app-load-failed [text]="users.failure()" (retry)="users.reload()" />
      } @else {
        <app-gss-user-list
          key="displayName"
          [userDataList]="users.value()"
          [usersLoading]="users.isLoading()"
        />
      }
    </ion-content>
  `,
})
export class ApproverDirectReportsDataModal {
  private readonly lcm = inject(LcmService);
  protected readonly dialog = inject(IonModalToken);

  readonly targetDomain = input.required<string>();
  readonly targetUserId = input.required<string>();
  readonly guidsToChange = input<DirectReportChange>();

  /**
   * Domain and user ID together identify the person whose reports are loaded. The template shows
   * the failure itself, so no error dialog is needed.
   */
  protected readonly users = pageResource({
    params: () => ({ domain: this.targetDomain(), userId: this.targetUserId() }),
    load: (target) =>
      changedReports(this.lcm, target, this.guidsToChange()).pipe(
        map(({ current, added, removed }) => {
          // The set compares object identity, so `removed` must hold the same objects as
          // `current`. Equal copies would not be marked.
          const removedUsers = new Set(removed);
          // Users to be removed stay in their place, and added ones follow at the end. With A and
          // B as current reports, B removed and C added, the list is A, B with `toRemove` true,
          // then C with `toAdd` true.
          return [
            ...current.map((user) => ({ ...user, toRemove: removedUsers.has(user) })),
            ...added.map((user) => ({ ...user, toAdd: true })),
          ];
        }),
      ),
    hidesErrorDialog: true,
  });
}
