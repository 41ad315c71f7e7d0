import { Service } from '@angular/core';
import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { hasRemainingMethods, type PickList } from './methods';

/**
 * Limits how often an MFA request is repeated without a button press, because each request may send
 * a message to the user's phone. Only one repetition is allowed until the next press.
 *
 * All pages share this limit. If only one method remains, the list of methods opens that method
 * automatically, and the method then sends its first request again.
 */
@Service()
export class AutomaticRepeats {
  private isUsed = false;
  /** Methods that have sent the user back to the list of methods since the last button press. */
  private readonly returnedMethods = new Set<MfaProviderId>();

  reset() {
    this.isUsed = false;
    this.returnedMethods.clear();
  }

  /** Returns whether a request may be repeated automatically, and counts the repetition. */
  useRepeat() {
    if (this.isUsed) return false;
    this.isUsed = true;
    return true;
  }

  /**
   * Returns whether `method` may send the user back to the list of methods. Each method can do this
   * only once until the next button press. Otherwise, the list and the method could open each other
   * endlessly.
   *
   * If the user still has to complete `method`, the list may open it again, which repeats its first
   * request. That counts as the one automatic repeat, so it's allowed only if that repeat is still
   * unused.
   */
  canReturnToList(method: MfaProviderId, list: PickList) {
    if (!hasRemainingMethods(list)) return true;
    if (this.returnedMethods.has(method) || (list?.[method] && !this.useRepeat())) return false;
    this.returnedMethods.add(method);
    return true;
  }
}
