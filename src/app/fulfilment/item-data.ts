import { inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import type { AssetData, Grantor, GrantorOptions } from '../core/api/approver/request-details';
import { onLeave, whileOnScreen } from '../core/events/on-screen';
import { warnOfCall } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { isSessionOver } from '../core/http/outcome';
import type { HandedOver } from './grantor-decision';
import { itemSteps, type FailedStep, type ItemParts } from './item-steps';
import type { WorkItemDetail } from './work-item';

/** How the loading ended, if the page wasn't left before. */
type End = 'ready' | 'left' | FailedStep;

/**
 * What the page of a work item knows of handing it over, and what is entered there. All of it is gone when the
 * page is left. Make it while the page is being constructed.
 */
export class ItemData {
  private readonly approverService = inject(ApproverService);
  private readonly utility = inject(UtilityService);

  readonly grantors = signal<readonly Grantor[]>([]);
  readonly options = signal<GrantorOptions | undefined>(undefined);
  readonly asset = signal<AssetData | undefined>(undefined);
  readonly virtualUserId = signal('');
  readonly virtualPassword = signal('');
  readonly notes = signal('');

  private readonly detail: () => WorkItemDetail | undefined;
  private visit = Subscription.EMPTY;
  private end: Promise<End> = Promise.resolve('left');
  private isAwaited = false;

  constructor(detail: () => WorkItemDetail | undefined) {
    this.detail = detail;
    whileOnScreen(() => {
      this.visit = new Subscription();
      this.load((failed) => {
        // A decision that waits for it tells it too.
        if (!this.isAwaited) warnOfCall(this.utility, failed.cause, failed.call);
      });
      return this.visit;
    });
    onLeave(() => this.forget());
  }

  /**
   * Waits for what a decision needs to know. Undefined when it can't be had, which the person is told, or when
   * they have left.
   */
  async whenKnown(): Promise<HandedOver | undefined> {
    this.isAwaited = true;
    const end = await this.end.finally(() => (this.isAwaited = false));
    if (end === 'left') return undefined;
    if (end !== 'ready') {
      if (isSessionOver(end.cause)) return undefined;
      warnOfCall(this.utility, end.cause, end.call);
      // So that the next attempt has a chance.
      this.load();
      return undefined;
    }
    return {
      options: this.options(),
      asset: this.asset(),
      virtualUserId: this.virtualUserId(),
      virtualPassword: this.virtualPassword(),
      notes: this.notes(),
    };
  }

  private load(onFailure?: (failed: FailedStep) => void) {
    const detail = this.detail();
    if (!detail) return;
    const steps = itemSteps(this.approverService, detail.request, detail.isAdminMode);
    this.end = new Promise((finish) => {
      const loading = steps.subscribe({
        next: (part) => this.take(part),
        error: (failed: FailedStep) => {
          finish(failed);
          onFailure?.(failed);
        },
        complete: () => finish('ready'),
      });
      loading.add(() => finish('left'));
      this.visit.add(loading);
    });
  }

  private take({ grantors, options, account, asset }: Partial<ItemParts>) {
    if (grantors) this.grantors.set(grantors);
    if (options) this.options.set(options);
    if (asset) this.asset.set(asset);
    // Somebody may have begun to type.
    this.virtualUserId.update((typed) => typed || account?.userID || '');
    this.virtualPassword.update((typed) => typed || account?.password || '');
    this.notes.update((typed) => typed || account?.notes || '');
  }

  private forget() {
    // A decision may still be coming from its dialog, and must not go without what was entered here.
    this.end = Promise.resolve('left');
    this.grantors.set([]);
    this.options.set(undefined);
    this.asset.set(undefined);
    for (const entered of [this.virtualUserId, this.virtualPassword, this.notes]) entered.set('');
  }
}
