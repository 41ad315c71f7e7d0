import { Service } from '@angular/core';

export type PendingWindow = ReturnType<WindowOpener['openLater']>;

/** Safari has no patience: with it, a window must come within the tap itself. */
const NEEDS_TAP = /apple/i.test(navigator.vendor);

/** Opens a window of the browser. Browsers allow that only soon after a tap. */
@Service()
export class WindowOpener {
  /** Whether a window came. It can't reach back to this one. */
  open(address: string) {
    // With "noopener" the answer would always be null, as it is for a blocked window.
    const opened = window.open(address, '_blank');
    if (opened) opened.opener = null;
    return !!opened;
  }

  /** For an address that is still on its way. Call it within the tap. */
  openLater() {
    const empty = NEEDS_TAP ? window.open('', '_blank') : null;
    return {
      /** Whether a window came. */
      show: (address: string) => {
        if (!empty) return this.open(address);
        empty.opener = null;
        empty.location.replace(address);
        return true;
      },
      /** For a window that nothing has come for. */
      close: () => empty?.close(),
    };
  }
}
