import { DestroyRef, inject } from '@angular/core';
import { DIALOGS, manageFocus } from './focus';
import { preserveInterruptedPage } from './interrupted-page';
import { ignoreAccidentalPresses } from './accidental-presses';
import { selectRejectedText } from './select-rejected-text';

/** Adds the behavior that all pages and dialogs share. Must be called in an injection context. */
export function installPageBehavior() {
  const ended = new AbortController();
  inject(DestroyRef).onDestroy(() => ended.abort());
  manageFocus(ended.signal);
  ignoreAccidentalPresses(ended.signal);
  selectRejectedText(ended.signal);
  keepOneBanner(ended.signal);
  preserveInterruptedPage(ended.signal);
  document.addEventListener('keydown', ignoreEnterWhileComposing, {
    capture: true,
    signal: ended.signal,
  });
  document.addEventListener('willPresent', focusDialog, { signal: ended.signal });
  document.addEventListener('didPresent', focusSelectedOption, { signal: ended.signal });
  document.addEventListener('didDismiss', () => queueMicrotask(exposePageToScreenReaders), {
    signal: ended.signal,
  });
}

/**
 * Focuses a dialog or sheet itself instead of a button, because pressing the same key again would
 * press that button.
 *
 * Ionic sets the focus only at the end of the animation. If another sheet closes before that, Ionic
 * would focus the first button.
 */
function focusDialog({ target }: Event) {
  const overlay = target as HTMLElement;
  if (overlay.matches('ion-toast')) return;
  // With this attribute, the element would take the focus repeatedly, so that screen readers
  // couldn't get past the title.
  overlay.shadowRoot?.querySelector('.modal-wrapper')?.removeAttribute('tabindex');
  queueMicrotask(() => {
    if (!overlay.contains(document.activeElement)) overlay.focus({ preventScroll: true });
  });
}

/**
 * Focuses the selected option of a select. Ionic tries this while the list is still hidden. That
 * has no effect, so the arrow keys wouldn't work.
 */
function focusSelectedOption({ target }: Event) {
  const overlay = target as HTMLElement;
  if (overlay.matches('.select-popover') && overlay === document.activeElement)
    overlay.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
}

/**
 * Makes the page available to screen readers after the last dialog has closed. Ionic forgets this
 * if two dialogs close at the same time.
 */
function exposePageToScreenReaders() {
  if (document.querySelector(DIALOGS)) return;
  document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
  document.body.classList.remove('backdrop-no-scroll');
}

/**
 * Removes the `banner` role from all headers except the module's bar above the pages. Ionic sets
 * this role on every header.
 */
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

/**
 * Hides an Enter key press from fields if it only confirms a word in Chinese or Japanese input.
 * Fields that submit on Enter must not react to it.
 */
function ignoreEnterWhileComposing(key: KeyboardEvent) {
  if (key.key === 'Enter' && key.isComposing) key.stopPropagation();
}
