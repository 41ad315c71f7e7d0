import { Service } from '@angular/core';
import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { hasRemainingMethods, type PickList } from './methods';

/**
 * Limits how often a method repeats its first request without the user. Each request may send a
 * message to the user's phone, so only one repetition is allowed for each button press. The limit
 * applies across pages, because the list of methods automatically opens the only remaining method.
 */
@Service()
export class AutomaticRepeats {
  private isUsed = false;
  /** Methods that have returned to the list of methods since the last button press. */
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
   * Returns whether a method may return to the list of methods. If so, counts this as a repetition
   * when necessary.
   */
  canReturnToList(method: MfaProviderId, list: PickList) {
    if (!hasRemainingMethods(list)) return true;
    if (this.returnedMethods.has(method) || (list?.[method] && !this.useRepeat())) return false;
    this.returnedMethods.add(method);
    return true;
  }
}
