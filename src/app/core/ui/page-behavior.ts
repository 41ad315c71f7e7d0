import { DestroyRef, inject } from '@angular/core';
import { DIALOGS, manageFocus } from './focus';
import { preserveInterruptedPage } from './interrupted-page';
import { ignoreAccidentalPresses } from './accidental-presses';
import { selectRejectedText } from './select-rejected-text';

/** What holds on every page and in every dialog without their asking. Call it while the layout is being constructed. */
export function installPageBehavior() {
  const ended = new AbortController();
  inject(DestroyRef).onDestroy(() => ended.abort());
  manageFocus(ended.signal);
  ignoreAccidentalPresses(ended.signal);
  selectRejectedText(ended.signal);
  keepOneBanner(ended.signal);
  preserveInterruptedPage(ended.signal);
  document.addEventListener('keydown', ignoreConfirmedWord, {
    capture: true,
    signal: ended.signal,
  });
  document.addEventListener('willPresent', beginAtTop, { signal: ended.signal });
  document.addEventListener('didPresent', beginAtChoice, { signal: ended.signal });
  document.addEventListener('didDismiss', () => queueMicrotask(givePageBack), {
    signal: ended.signal,
  });
}

/**
 * A dialog or sheet begins with itself, and not at a button, which a second press of a key would press. Ionic gives it
 * the focus only once it stands. A sheet that closes meanwhile would hand it to the first button.
 */
function beginAtTop({ target }: Event) {
  const overlay = target as HTMLElement;
  if (overlay.matches('ion-toast')) return;
  // It takes the focus back again and again, so that readers never get past the title.
  overlay.shadowRoot?.querySelector('.modal-wrapper')?.removeAttribute('tabindex');
  queueMicrotask(() => {
    if (!overlay.contains(document.activeElement)) overlay.focus({ preventScroll: true });
  });
}

/** Ionic gives a select's choice the focus while the list is still hidden, and arrow keys would do nothing. */
function beginAtChoice({ target }: Event) {
  const overlay = target as HTMLElement;
  if (overlay.matches('.select-popover') && overlay === document.activeElement)
    overlay.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
}

/** Ionic gives the page back to screen readers with the last dialog, but not when two close together. */
function givePageBack() {
  if (document.querySelector(DIALOGS)) return;
  document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
  document.body.classList.remove('backdrop-no-scroll');
}

/** Ionic calls every header a banner, whatever role it is given. Only the module's bar above the pages is one. */
function keepOneBanner(ended: AbortSignal) {
  const roles = new MutationObserver((changes) => {
    for (const { target } of changes) {
      const header = target as Element;
      if (header.matches('[role=banner]:not(app-split-layout > app-modules-header *)'))
        header.removeAttribute('role');
    }
  });
  roles.observe(document.body, { subtree: true, attributeFilter: ['role'] });
  ended.addEventListener('abort', () => roles.disconnect());
}

/** In Chinese or Japanese input, Enter confirms a word. Fields that submit at Enter must not see that key. */
function ignoreConfirmedWord(key: KeyboardEvent) {
  if (key.key === 'Enter' && key.isComposing) key.stopPropagation();
}
