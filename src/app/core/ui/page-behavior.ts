import { DestroyRef, inject } from '@angular/core';
import { DIALOGS, manageFocus } from './focus';
import { preserveInterruptedPage } from './interrupted-page';
import { ignoreAccidentalPresses } from './accidental-presses';
import { selectRejectedText } from './select-rejected-text';

/** Adds the behavior that all pages and dialogs share. Must be called in an injection context. */
export function installPageBehavior() {
  const ended = new AbortController();
  inject(DestroyRef).onDestroy(() => ended.abort());
  // This listener must come first, because it hides key presses from the others.
  document.addEventListener('keydown', ignoreEnterWhileComposing, {
    capture: true,
    signal: ended.signal,
  });
  document.addEventListener('contextmenu', endDrag, { signal: ended.signal });
  manageFocus(ended.signal);
  ignoreAccidentalPresses(ended.signal);
  selectRejectedText(ended.signal);
  keepOneBanner(ended.signal);
  preserveInterruptedPage(ended.signal);
  document.addEventListener('willPresent', focusDialog, { signal: ended.signal });
  document.addEventListener('didPresent', focusSelectedOption, { signal: ended.signal });
  document.addEventListener('didDismiss', () => queueMicrotask(exposePageToScreenReaders), {
    signal: ended.signal,
  });
}

/**
 * Focuses a dialog or sheet itself instead of one of its buttons. Otherwise, users who press Enter
 * twice would press that button.
 *
 * Ionic sets the focus only after the opening animation, and then sometimes on the first button. So
 * this function sets it earlier.
 */
function focusDialog({ target }: Event) {
  const overlay = target as HTMLElement;
  if (overlay.matches('ion-toast')) return;
  // Because of this attribute, the dialog would take the focus again and again, and screen readers
  // couldn't get past its title.
  overlay.shadowRoot?.querySelector('.modal-wrapper')?.removeAttribute('tabindex');
  queueMicrotask(() => {
    if (!overlay.contains(document.activeElement)) overlay.focus({ preventScroll: true });
  });
}

/**
 * Focuses the selected option when the list of a select opens, so that the arrow keys work. Ionic
 * tries to do this too early, while the list is still hidden.
 */
function focusSelectedOption({ target }: Event) {
  const overlay = target as HTMLElement;
  if (overlay.matches('.select-popover') && overlay === document.activeElement)
    overlay.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
}

/**
 * Makes the page available to screen readers again after the last dialog has closed. Ionic does
 * this too, but not if two dialogs close at the same time.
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
 * In Chinese or Japanese input, Enter also confirms a word. Hides this key press from all other
 * listeners, because some fields submit on Enter.
 */
function ignoreEnterWhileComposing(key: KeyboardEvent) {
  // Safari sends this key press after the composition has ended. Only its key code shows that it
  // confirmed a word.
  if (key.key === 'Enter' && (key.isComposing || key.keyCode === 229))
    key.stopImmediatePropagation();
}

/**
 * Ends the dragging of a switch or row when the browser's context menu opens. Ionic starts it with
 * any mouse button, but the menu receives the release of the button. The control would then keep
 * following the mouse.
 */
function endDrag(press: MouseEvent) {
  document.dispatchEvent(new MouseEvent('mouseup', press));
}
