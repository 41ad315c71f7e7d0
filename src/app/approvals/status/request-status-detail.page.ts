/*
 * Combines two sources for one request: the row that the list page stored before navigating here,
 * and the full request loaded by its ID. The stored row is available first and is replaced by a
 * refreshed version once that has loaded. Title, cards and facts are computed from these sources,
 * so they fill in as each one arrives. Both resources hide the error dialog.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { switchMap } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import { onBackButton } from '../../core/events/on-screen';
import { toLocalText } from '../../core/formats/dates';
import { pageResource } from '../../core/http/page-resource';
import { RequestKind } from '../../core/constants/request-types';
import { UserSummaryAuthType } from '../../core/constants/user-summary-auth-type';
import { goToPreviousPage } from '../../shared/forms/previous-page';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { UserSummaryComponent } from '../../shared/people/card/user-summary.component';
import { picturesFor } from '../../shared/people/pictures-for';
import {
  FactsComponent,
  hasValue,
  type Fact,
} from '../../shared/requests/sections/facts.component';
import { RequestWorkflowComponent } from '../../shared/requests/sections/request-workflow.component';
import { statusRecordId, requestStatusDetail, STATUS_LIST } from './request-status-detail';
import { refreshRow } from './status-rows';

/**
 * Shows the status of one request. The status and dates come from the request's row in the list,
 * and everything else from the full request.
 */
@Component({
  selector: 'app-request-status-detail',
  imports: [
    FactsComponent,
    IonContent,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    RequestWorkflowComponent,
    UserSummaryComponent,
  ],
  templateUrl: './request-status-detail.page.html',
  styles: `
    .people {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(18rem, 100%), 1fr));
      gap: var(--space-4);
      padding: 0 var(--space-4) var(--space-4);
    }
    .status {
      grid-column: 1 / -1;
    }
    /* This block has no heading, so its values need a different indent to align with the other
       blocks. */
    @container (min-width: 680px) {
      .status {
        --indent: -8px;
      }
    }
  `,
})
export class RequestStatusDetailPage {
  private readonly approverService = inject(ApproverService);
  /**
   * The list page writes this record to storage when a row is opened. It can also come from a
   * notification and then lacks most fields.
   */
  private readonly storedStatus = requestStatusDetail.injectRecord();
  /**
   * Current version of the stored row. The request may have been decided after the list was loaded,
   * especially if the user returns to this page later.
   */
  private readonly currentStatus = pageResource({
    // A row can only be refreshed with the filter of the list it came from. Records without `list`
    // therefore yield no parameters, and the non-null assertion in `load` relies on this check.
    params: () => (this.storedStatus()?.list ? this.storedStatus() : undefined),
    load: (row) => refreshRow(this.approverService, row, row.list!),
    hidesErrorDialog: true,
  });
  /**
   * Falls back to the stored row until the refreshed one is available, so the status and dates can
   * be shown without waiting.
   */
  private readonly requestStatus = computed(
    () => this.currentStatus.value() ?? this.storedStatus(),
  );

  protected readonly authType = UserSummaryAuthType.APPROVER;
  protected readonly Recipient = RequestKind.Recipient;

  /**
   * Uses the stored row rather than `requestStatus`, so that a refreshed row doesn't affect which
   * request is loaded. Without a record, the ID is undefined.
   */
  protected readonly id = computed(() => statusRecordId(this.storedStatus() ?? {}));
  protected readonly request = pageResource({
    params: this.id,
    // `switchMap` sends the request only after `renewSettings` has emitted. If renewing fails, the
    // request isn't sent and the error reaches the resource.
    load: (id) =>
      this.approverService
        .renewSettings()
        .pipe(switchMap(() => this.approverService.getRequestById(id))),
    hidesErrorDialog: true,
  });
  protected readonly title = computed(() => {
    const { name, typeFriendlyName } = this.request.value() ?? {};
    // `||` also skips empty strings. For example, an empty `objectName` and the name "VPN" give
    // "VPN", and "Request Status" remains until any of the names is known.
    return this.requestStatus()?.objectName || name || typeFriendlyName || 'Request Status';
  });
  protected readonly icon = computed(() =>
    this.approverService.approverTypeToImg(this.request.value()?.actionType ?? ''),
  );
  /**
   * The user ID from the row takes precedence over the one in the full request. The spread creates
   * a new object, so the loaded request isn't modified. Until the request has loaded, both users
   * are undefined and the filter leaves no cards.
   */
  protected readonly cards = computed(() => {
    const { targetUser, submittingUser } = this.request.value() ?? {};
    const userId = this.requestStatus()?.targetUser;
    return [
      {
        user: targetUser && { ...targetUser, userId: userId || targetUser.userId },
        options: { title: 'FOR USER' },
      },
      {
        user: submittingUser,
        options: { title: 'REQUESTED BY', ignoreRisk: true, ignoreConnectors: true },
      },
    ].filter(({ user }) => user);
  });
  protected readonly facts = computed((): Fact[] => {
    const row = this.requestStatus() ?? {};
    // A record from a notification may lack the status and dates, so their lines are omitted. For a
    // row of the list, "Status" and "Start" always appear, with a dash if empty.
    const placeholder = row.requestId === undefined ? '' : '–';
    // A row with `requestId` 7 but no start date shows "Start: –". A record with only `id` 7 gets
    // an empty text there instead. The other lines never get a dash.
    return [
      ['Status:', row.statusDisplayText || placeholder, 'bold'],
      ['Start:', toLocalText(row.effectiveDate) || placeholder],
      ['Expiration:', toLocalText(row.acctExpirationDateText)],
      ['Description:', row.description, 'markup'],
      ['Resource Name:', row.topLevelResource],
      ['Date Requested:', toLocalText(row.submitDate)],
    ];
  });
  protected readonly hasFacts = computed(() => this.facts().some(hasValue));

  constructor() {
    const router = inject(Router);
    onBackButton(() => goToPreviousPage(router, STATUS_LIST));
    picturesFor(() => this.cards().map(({ user }) => user));
  }
}
