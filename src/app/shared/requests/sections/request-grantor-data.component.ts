import { Component, computed, DestroyRef, inject, input, model, signal } from '@angular/core';
import { Subscription, type Observable } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type {
  AssetData,
  Grantor,
  GrantorOptions,
} from '../../../core/api/approver/request-details';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { RequestStatus } from '../../../core/constants/request-status';
import { AssetTrackingComponent } from './asset-tracking.component';
import { GrantorListComponent } from './grantor-list.component';

/**
 * Sections with the grantors, who hand over a privilege to the user, and with the asset that they
 * hand over. Hidden until the page calls `getGrantorListData` or sets `grantorAssetData`. The data
 * is loaded with a series of server calls. If one fails, the following ones are skipped and no
 * error is displayed.
 */
@Component({
  selector: 'app-request-grantor-data',
  imports: [AssetTrackingComponent, GrantorListComponent],
  template: `
    <app-grantor-list [grantors]="grantorData()" />
    <app-asset-tracking
      [isEditable]="!!grantorRecipientOptions()?.isAsset"
      [(asset)]="grantorAssetData"
    />
  `,
})
export class RequestGrantorDataComponent {
  private readonly approverService = inject(ApproverService);
  private readonly calls = new Subscription();

  readonly request = input<Pick<ApproverRequest, 'id' | 'routableItemId' | 'status'>>();
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  readonly isAdminMode = input(false);
  readonly grantorRecipientOptions = model<GrantorOptions>();
  readonly grantorAssetData = model<AssetData>();
  readonly notes = model('');
  readonly virtualUserId = model('');
  /** Password of the account that is granted to the user. Never displayed or stored. */
  readonly virtualPassword = model('');

  protected readonly grantorData = signal<readonly Grantor[]>([]);
  private readonly id = computed(() => this.request()?.id ?? 0);
  private readonly privilegeId = computed(() => this.request()?.routableItemId ?? 0);
  private readonly isBeingGranted = computed(
    () => this.request()?.status === RequestStatus.APPROVED_EXECUTED_NOT_FULLY_GRANTED,
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.calls.unsubscribe());
  }

  getGrantorListData() {
    const call = this.approverService.getGrantorSummary(
      this.id(),
      this.isAdminMode(),
      this.privilegeId(),
    );
    this.handle(call, (reply) => {
      this.grantorData.set(reply?.grantors ?? []);
      if (!this.isBeingGranted()) return;
      this.getGrantorOptions();
      this.getGrantorRecipientOptions();
    });
  }

  private getGrantorOptions() {
    this.handle(
      this.approverService.getGrantorRequestOption(this.id(), this.privilegeId()),
      (options) => {
        this.grantorRecipientOptions.set(options);
        if (options?.isNormal || options?.isVirtual) this.getGrantorOptionsForNormalAndVirtual();
        else this.getGrantorAssetListData();
      },
    );
  }

  private getGrantorOptionsForNormalAndVirtual() {
    const call = this.approverService.getGrantorRequestOptionForNormalAndVirtual(
      this.id(),
      this.privilegeId(),
      this.isAdminMode(),
    );
    this.handle(call, (account) => {
      if (account?.userID) this.virtualUserId.set(account.userID);
      if (account?.password) this.virtualPassword.set(account.password);
      if (account?.notes) this.notes.set(account.notes);
      this.getGrantorAssetListData();
    });
  }

  private getGrantorAssetListData() {
    const call = this.approverService.getGrantorAssetSummary(
      this.id(),
      this.isAdminMode(),
      this.privilegeId(),
    );
    this.handle(call, (asset) => {
      this.grantorAssetData.set(asset);
      if (this.isBeingGranted()) this.getGrantorRecipientOptions();
    });
  }

  private getGrantorRecipientOptions() {
    const call = this.approverService.getGrantorRecipientOption(this.id(), this.privilegeId());
    this.handle(call, (options) => this.grantorRecipientOptions.set(options));
  }

  private handle<Reply>(call: Observable<Reply | null>, use: (reply: Reply | undefined) => void) {
    this.calls.add(
      call.subscribe({ next: (reply) => use(reply ?? undefined), error: () => undefined }),
    );
  }
}
