import { computed, inject, Injector, runInInjectionContext, signal } from '@angular/core';
import { EMPTY, Subscription, type Observable } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import type { AssetData, Grantor, GrantorOptions } from '../core/api/approver/request-details';
import { requestRecordKey } from '../core/api/approver/request-record';
import { onPageLeave, whileOnScreen } from '../core/events/on-screen';
import { showNumberedWarning } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { isSessionOver } from '../core/http/outcome';
import { savedDraft, type SavedDraft } from '../core/storage/draft-store';
import type { GrantorItemData } from './grantor-decision';
import { ItemAlreadyDone, itemLoadSteps, type FailedStep, type ItemParts } from './item-steps';
import type { WorkItemDetail } from './work-item';

/** Result of loading the item's data. "left" means that the user left the page or signed out. */
type LoadResult = 'ready' | 'left' | FailedStep;

const assetLabels = { make: 'Make', model: 'Model', serialNumber: 'Serial number' } as const;
const assetFields = Object.keys(assetLabels) as (keyof typeof assetLabels)[];
type EnteredAsset = Partial<Pick<AssetData, keyof typeof assetLabels>>;

/**
 * Data that the page of a work item needs for a decision. The data is loaded each time the page
 * opens. The values that the grantor enters are stored until the item is done.
 */
export class GrantorItem {
  readonly grantors = signal<readonly Grantor[]>([]);
  private readonly storedOptions = signal<GrantorOptions | undefined>(undefined);
  readonly options;
  /** Account proposed by the server. Undefined until it has loaded. */
  private readonly account = signal<ItemParts['account'] | undefined>(undefined);
  /** Asset data from the server, without the grantor's changes. */
  readonly storedAsset = signal<AssetData | undefined>(undefined);
  readonly asset = computed(() => {
    const stored = this.storedAsset();
    return stored && { ...stored, ...this.enteredAsset() };
  });
  readonly virtualUserId;
  readonly virtualPassword;
  readonly notes;
  private readonly enteredAsset;
  /** Summary of the entered values, which the decision dialog shows. */
  readonly enteredText = computed(() => {
    const [account, userId, password] = [
      this.account(),
      this.virtualUserId(),
      this.virtualPassword(),
    ];
    const hasPassword = !!password && password !== account?.password;
    const hasAccount = hasPassword || userId !== (account?.userID ?? '');
    const asset = this.enteredAsset();
    return [
      hasAccount && `User ID: ${userId || (account ? 'none' : '…')}`,
      hasPassword && 'with the password that you typed',
      ...assetFields
        .filter((field) => field in asset)
        .map((field) => `${assetLabels[field]}: ${asset[field] || 'none'}`),
    ]
      .filter(Boolean)
      .join(', ');
  });
  /** Deletes the entered values after the item is done. */
  readonly clearDraft: () => void;

  private readonly loadSteps: Observable<Partial<ItemParts>>;
  private readonly showFailure: (failed: FailedStep) => unknown;
  private loading = Subscription.EMPTY;
  private loadResult: Promise<LoadResult> = Promise.resolve('left');
  private isDecisionWaiting = false;
  private isDeciding = false;
  private isPageLeft = false;
  private pendingFailure?: FailedStep;

  constructor(
    steps: GrantorItem['loadSteps'],
    warn: GrantorItem['showFailure'],
    draft: SavedDraft,
  ) {
    this.loadSteps = steps;
    this.showFailure = warn;
    this.virtualUserId = draft.field('userId', () => this.account()?.userID ?? '');
    const memoryOnly = true;
    // After a reload, a typed password is lost. The field then stays empty, because users might
    // mistake the proposed password for their own.
    const isLost = () => draft.wasLostOnReload('password');
    this.virtualPassword = draft.field(
      'password',
      () => (isLost() ? '' : (this.account()?.password ?? '')),
      { memoryOnly },
    );
    this.options = computed(() => {
      const options = this.storedOptions();
      return options && { ...options, passwordIsRequired: options.passwordIsRequired || isLost() };
    });
    this.notes = draft.field('notes', () => {
      const account = this.account();
      return account && (account.notes ?? '');
    });
    this.enteredAsset = draft.field<EnteredAsset>('asset', () => ({}));
    this.clearDraft = () => draft.clear();
  }

  enterAsset(asset: AssetData) {
    const changed = assetFields.filter((field) => asset[field] !== this.storedAsset()?.[field]);
    this.enteredAsset.set(Object.fromEntries(changed.map((field) => [field, asset[field]])));
  }

  load(isRepeated = false) {
    this.loadResult = new Promise((finish) => {
      this.loading = this.loadSteps.subscribe({
        next: (part) => this.applyPart(part),
        error: (failed: FailedStep) => {
          // If a confirmed decision is waiting for the data, `waitForData` shows the error. If
          // loading was repeated, the user has already seen an error. If the decision dialog is
          // open, it would cover the error, so show the error after the dialog has closed.
          const showsFailure = !this.isDecisionWaiting && !isRepeated;
          if (showsFailure && this.isDeciding) this.pendingFailure = failed;
          else if (showsFailure) this.showFailure(failed);
          finish(failed);
        },
        complete: () => finish('ready'),
      });
      this.loading.add(() => finish('left'));
    });
  }

  /**
   * Runs a decision. If the user leaves the page in the meantime, the item's data continues to
   * load, so that a confirmed decision can still be sent.
   */
  async whileDeciding(decide: () => Promise<unknown>) {
    this.isDeciding = true;
    await decide().finally(() => (this.isDeciding = false));
    if (this.isPageLeft) this.loading.unsubscribe();
  }

  /**
   * Shows a loading error that occurred while the decision dialog was open. Called if the user
   * cancels the dialog. If they confirm the decision, `waitForData` shows the error.
   */
  showPendingFailure() {
    if (this.pendingFailure && !this.isPageLeft) this.showFailure(this.pendingFailure);
    this.pendingFailure = undefined;
  }

  leave() {
    this.isPageLeft = true;
    if (!this.isDeciding) this.loading.unsubscribe();
  }

  /**
   * Waits for the data that a decision requires. If loading fails, shows an error and returns
   * undefined.
   */
  async waitForData(): Promise<GrantorItemData | undefined> {
    this.isDecisionWaiting = true;
    const end = await this.loadResult.finally(() => (this.isDecisionWaiting = false));
    if (end === 'left') return undefined;
    if (end !== 'ready') {
      if (isSessionOver(end.cause)) return undefined;
      this.pendingFailure = undefined;
      this.showFailure(end);
      // Load the data again, so that the next decision can succeed.
      if (!this.isPageLeft) this.load(true);
      return undefined;
    }
    return {
      options: this.options(),
      asset: this.asset(),
      virtualUserId: this.virtualUserId(),
      virtualPassword: this.virtualPassword(),
      notes: this.notes() ?? '',
    };
  }

  private applyPart({ grantors, options, account, asset }: Partial<ItemParts>) {
    if (grantors) this.grantors.set(grantors);
    if (options) this.storedOptions.set(options);
    if (asset) this.storedAsset.set(asset);
    if (account) this.account.set(account);
  }
}

/**
 * Returns the data of the work item that the page shows. When the user leaves the page, the loaded
 * data is discarded. `leave` closes the page if a colleague has already completed the item.
 *
 * Must be called in the page's injection context.
 */
export function grantorItem(detail: () => WorkItemDetail | undefined, leave: () => unknown) {
  const approverService = inject(ApproverService);
  const utility = inject(UtilityService);
  const injector = inject(Injector);
  const emptyItem = new GrantorItem(
    EMPTY,
    () => undefined,
    savedDraft(() => undefined),
  );
  const currentItem = signal(emptyItem);
  whileOnScreen(() => {
    const currentDetail = detail();
    if (!currentDetail) return Subscription.EMPTY;
    const { request, isAdminMode } = currentDetail;
    const showFailure = async ({ cause, call }: FailedStep) => {
      if (!(cause instanceof ItemAlreadyDone)) return showNumberedWarning(utility, cause, call);
      await utility.ask({ type: 'warning', header: request.name, message: cause.message });
      // Close the page only if it still shows this item. The user may have opened another page
      // while a decision was waiting for the data.
      if (currentItem() === item) leave();
    };
    const { kind, id } = requestRecordKey(request);
    const draft = runInInjectionContext(injector, () => savedDraft(() => `${kind} ${id}`));
    const item = new GrantorItem(
      itemLoadSteps(approverService, request, isAdminMode),
      showFailure,
      draft,
    );
    item.load();
    currentItem.set(item);
    return new Subscription(() => item.leave());
  });
  onPageLeave(() => currentItem.set(emptyItem));
  return currentItem.asReadonly();
}
