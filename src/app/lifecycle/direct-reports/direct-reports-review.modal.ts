import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { chevronDown, chevronForward } from 'ionicons/icons';
import { map } from 'rxjs';
import { LcmService, type DirectReportChange } from '../../core/api/users/lcm.service';
import type { UserRow } from '../../core/api/users/user-record';
import { onUnknownOutcome } from '../../core/events/record-changes';
import { UtilityService } from '../../core/feedback/utility.service';
import { pageResource } from '../../core/http/page-resource';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { changedReports } from '../../shared/people/changed-reports';
import { GssUserListComponent } from '../../shared/people/choose/gss-user-list.component';
import { accountOf } from '../../shared/people/person-name';
import type { LifecycleFlow } from '../lifecycle-flow';
import { noChangeError, withoutUsers } from './report-change';

/**
 * Dialog for reviewing and sending changes to a user's direct reports. Loads the current direct
 * reports first, because they may have changed since the user selected the changes.
 */
@Component({
  selector: 'app-direct-reports-review',
  imports: [
    GssUserListComponent,
    IonButton,
    IonContent,
    IonIcon,
    IonToolbar,
    LoadFailedComponent,
    ModulesHeaderComponent,
  ],
  template: `
    <app-modules-header headerImg="approver" [isModal]="true" (backEvent)="dialog.dismiss()" />
    <ion-toolbar>
      <div class="title-bar">
        <hgroup>
          <h1>Review direct reports</h1>
          <p class="muted">{{ accountOf(flow().person()) }}</p>
        </hgroup>
        <ion-button fill="solid" [disabled]="!reports.value()" (click)="confirm()"
          >Confirm</ion-button
        >
      </div>
    </ion-toolbar>
    <ion-content>
      @if (reports.failure()) {
        <app-load-failed [text]="reports.failure()" (retry)="reports.reload()" />
      } @else if (reports.value()) {
        <div class="record stacked">
          @for (section of sections(); track section.title) {
            @let isOpen = !foldedSections()[section.title];
            <section class="block">
              <h2>
                <button [attr.aria-expanded]="isOpen" (click)="setFolded(section.title, isOpen)">
                  {{ section.title }} ( {{ section.users.length }} )
                  <ion-icon
                    [name]="isOpen ? 'chevron-down' : 'chevron-forward'"
                    aria-hidden="true"
                  />
                </button>
              </h2>
              @if (isOpen && section.users.length) {
                <app-gss-user-list key="displayName" [userDataList]="section.users" />
              }
            </section>
          }
        </div>
      } @else {
        <app-gss-user-list [usersLoading]="true" />
      }
    </ion-content>
  `,
})
export class DirectReportsReviewModal {
  private readonly lcm = inject(LcmService);
  private readonly utility = inject(UtilityService);
  protected readonly dialog = inject(IonModalToken);

  readonly flow = input.required<LifecycleFlow>();
  readonly guidsToChange = input.required<DirectReportChange>();

  protected readonly reports = pageResource({
    load: () =>
      changedReports(this.lcm, this.flow().target(), this.guidsToChange()).pipe(
        // Omit users who are already direct reports. An earlier request may have added them,
        // although it got no response.
        map((reports) => ({ ...reports, added: withoutUsers(reports.added, reports.current) })),
      ),
    hidesErrorDialog: true,
  });
  protected readonly sections = computed(() => {
    const { current = [], added = [], removed = [] } = this.reports.value() ?? {};
    return [
      { title: 'Current Users', users: current },
      { title: 'Added', users: added },
      { title: 'Users Removed', users: removed },
    ];
  });
  /** Changes that are still necessary. Excludes those that other users have already made. */
  private readonly effectiveChange = computed((): DirectReportChange => {
    const { added = [], removed = [] } = this.reports.value() ?? {};
    const { directReportGuidsToAdd, directReportGuidsToRemove } = this.guidsToChange();
    const isAmong = (users: UserRow[]) => (entry: { objectGUID: string }) =>
      users.some(({ objectGUID }) => objectGUID === entry.objectGUID);
    return {
      directReportGuidsToAdd: directReportGuidsToAdd.filter(isAmong(added)),
      directReportGuidsToRemove: directReportGuidsToRemove.filter(isAmong(removed)),
    };
  });
  protected readonly accountOf = accountOf;
  protected readonly foldedSections = signal<Partial<Record<string, boolean>>>({});

  constructor() {
    addIcons({ chevronDown, chevronForward });
    onUnknownOutcome(this.reports.reload);
  }

  protected setFolded(title: string, isFolded: boolean) {
    this.foldedSections.update((folded) => ({ ...folded, [title]: isFolded }));
  }

  protected async confirm() {
    const flow = this.flow();
    const target = flow.target();
    const change = this.effectiveChange();
    const error = noChangeError(change);
    if (error) return this.utility.displayErrorAlert(error);
    const isAccepted = await flow.send(
      () =>
        target.isAdmin
          ? this.lcm.updateDirectReports(target, change)
          : this.lcm.updateDirectReportsRequest(target, change),
      'There was an unexpected error. Please try again.',
    );
    if (!isAccepted) return;
    await this.dialog.dismiss();
    await flow.finish(
      target.isAdmin
        ? 'You successfully updated the direct reports.'
        : 'You have successfully created the request.',
    );
  }
}
