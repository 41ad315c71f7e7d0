import { Service } from '@angular/core';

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
}
