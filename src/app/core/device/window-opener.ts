import { Service } from '@angular/core';

export type PendingWindow = ReturnType<WindowOpener['openLater']>;

/** Safari only allows new windows during the tap itself. */
const NEEDS_TAP = /apple/i.test(navigator.vendor);

/** Opens browser windows. Browsers allow this only for a short time after a tap. */
@Service()
export class WindowOpener {
  /**
   * Opens the URL in a new window, and returns whether this has worked. The new window can't access
   * this one.
   */
  open(address: string) {
    // Remove the opener afterward instead of passing "noopener". With "noopener", `open` always
    // returns null, so a blocked window couldn't be detected.
    const opened = window.open(address, '_blank');
    if (opened) opened.opener = null;
    return !!opened;
  }

  /** Prepares a window for a URL that isn't known yet. Call this during the tap. */
  openLater() {
    const empty = NEEDS_TAP ? window.open('', '_blank') : null;
    return {
      /** Opens the URL, and returns whether this has worked. */
      show: (address: string) => {
        if (!empty) return this.open(address);
        empty.opener = null;
        empty.location.replace(address);
        return true;
      },
      /** Closes the prepared window if there is no URL for it. */
      close: () => empty?.close(),
    };
  }
}
