import { Service } from '@angular/core';
import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { hasRemainingMethods, type PickList } from './methods';

/**
 * Limits how often an MFA request is repeated without a button press, because each one may send a
 * message to the user's phone. Only one repetition is allowed until the next press. The limit
 * applies across pages, because the list of methods automatically opens the only remaining method.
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

  /** Uses the allowed repetition. Returns false if it was already used. */
  useRepeat() {
    if (this.isUsed) return false;
    this.isUsed = true;
    return true;
  }

  /**
   * Returns whether a method may send the user back to the list of methods. If the method is still
   * required, this uses the allowed repetition.
   */
  canReturnToList(method: MfaProviderId, list: PickList) {
    if (!hasRemainingMethods(list)) return true;
    if (this.returnedMethods.has(method) || (list?.[method] && !this.useRepeat())) return false;
    this.returnedMethods.add(method);
    return true;
  }
}
