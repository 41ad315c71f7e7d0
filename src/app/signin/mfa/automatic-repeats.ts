import { Service } from '@angular/core';
import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { hasRemainingMethods, type PickList } from './methods';

/**
 * The first request of a method may reach the person's phone, so a press pays for one repeat of it at most. This
 * counts across pages: the selector opens the only method that is left by itself, which is a repeat too.
 */
@Service()
export class AutomaticRepeats {
  private isUsed = false;
  /** The methods that were left for the list since the last press. */
  private readonly methodsLeft = new Set<MfaProviderId>();

  reset() {
    this.isUsed = false;
    this.methodsLeft.clear();
  }

  /** Uses up the repeat. False when there is none. */
  useRepeat() {
    if (this.isUsed) return false;
    this.isUsed = true;
    return true;
  }

  /** Whether a method may give way to this list. If it does, that is counted. */
  canReturnToList(method: MfaProviderId, list: PickList) {
    if (!hasRemainingMethods(list)) return true;
    if (this.methodsLeft.has(method) || (list?.[method] && !this.useRepeat())) return false;
    this.methodsLeft.add(method);
    return true;
  }
}
