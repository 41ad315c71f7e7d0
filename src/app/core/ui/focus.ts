import { hasKeyboard } from '../device/has-keyboard';

const CONTROLS =
  'a[href], button, input, select, textarea, ion-select, .ion-focusable, [tabindex="0"]';
const OVERLAYS = ':is(ion-modal, ion-action-sheet, ion-popover)';
export const DIALOGS = `${OVERLAYS}:not(.overlay-hidden)`;

/** The last focused control of the page or of a dialog. */
interface LastFocused {
  control?: HTMLElement;
  /**
   * Position of the control. Unlike the control itself, a range keeps its position when the control
   * is removed.
   */
  position?: Range;
  wasDisabled?: boolean;
}

/**
 * Manages the focus for users of keyboards and screen readers. If the focused element disappears,
 * browsers reset the focus, and these users would have to start from the top of the window again.
 *
 * When a page opens, its title gets the focus. When the focused control disappears, the nearest
 * control gets it. The listeners are removed when `ended` aborts.
 */
export function manageFocus(ended: AbortSignal) {
  const lastFocused = new WeakMap<Element, LastFocused>();
  let page: Element | undefined;
  let frame = 0;

  function remember({ target }: Event) {
    if (!(target instanceof HTMLElement)) return;
    const position = new Range();
    position.setStartBefore(target);
    lastFocused.set(target.closest(DIALOGS) ?? document.body, { control: target, position });
  }

  function enter({ target }: Event) {
    const entered = target as Element;
    // Ignore dialogs and the layout around the pages, which also fire this event. Dialogs can't be
    // focused yet, because they are still hidden.
    if (entered.closest(OVERLAYS) || entered.matches('app-split-layout')) return;
    page = entered;
    if (page.contains(document.activeElement)) return;
    lastFocused.set(document.body, {});
    check();
  }

  function check() {
    frame = 0;
    const dialog = [...document.querySelectorAll(DIALOGS)].at(-1);
    const [place, container] = [lastFocused.get(dialog ?? document.body), dialog ?? page];
    if (!place || !container) return;
    const { control, position } = place;
    // No control of this page has had the focus yet, so focus its title. If the title doesn't exist
    // yet, the next change of the page triggers another check.
    if (!control || !position) return focusTitle(container);
    if (![control, document.body].includes(document.activeElement as HTMLElement)) return;

    if (!isShown(control)) {
      // A title may have been replaced when the page finished loading. In this case, focus the new
      // title.
      if (control.matches('h1') || !focusNearestControl(control, position, container))
        focusTitle(container);
    } else if (control.matches('[disabled], .button-disabled')) {
      // A busy button gets the focus back when its work is done. Until then, don't focus another
      // button, because Enter would press it.
      place.wasDisabled = true;
    } else if (place.wasDisabled) {
      focus(control);
    }
  }

  const checkSoon = () => (frame ||= requestAnimationFrame(check));
  const changes = new MutationObserver(checkSoon);
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ['disabled', 'hidden'],
  });
  const options = { capture: true, signal: ended };
  document.addEventListener('focusin', remember, options);
  // Move the focus before the page changes. Afterward, screen readers wouldn't announce the new
  // focus.
  document.addEventListener('ionViewWillEnter', enter, options);
  // Until the next page enters, there is no current page, and the focus isn't moved.
  document.addEventListener(
    'ionViewWillLeave',
    ({ target }) => target === page && (page = undefined),
    options,
  );
  ended.addEventListener('abort', () => changes.disconnect());
}

function isShown(element: Element) {
  return element.getClientRects().length > 0;
}

function isInViewport(element: Element) {
  const { top, bottom } = element.getBoundingClientRect();
  return bottom > 0 && top < innerHeight;
}

/**
 * Focuses a control, and returns false if the control didn't accept the focus. In Ionic's buttons
 * and rows, an inner element gets the focus.
 */
export function focus(control: HTMLElement) {
  const inner = control.shadowRoot?.querySelector<HTMLElement>('button, a[href]');
  (inner ?? control).focus({ preventScroll: true });
  return document.activeElement === control;
}

function focusTitle(container: Element) {
  const title = [...container.querySelectorAll('h1')].find(isShown);
  if (!title) return;
  title.tabIndex = -1;
  focus(title);
}

/**
 * Focuses the control nearest to a removed one: the next control, or else the previous one. In a
 * list, this is the same control in the neighboring row.
 *
 * Returns false if no control accepts the focus, or if the focused control is outside the visible
 * area.
 */
function focusNearestControl(removed: HTMLElement, position: Range, container: Element) {
  // On devices without a physical keyboard, focusing a text field would open the on-screen
  // keyboard.
  const unwanted = hasKeyboard() ? ':disabled' : 'input, textarea';
  const isSameKind = (other: Element) =>
    other.tagName === removed.tagName && other.classList[0] === removed.classList[0];
  // Check the controls one by one until one of them accepts the focus. Checking all of them would
  // be slow, because the browser would have to lay out rows that are far outside the visible area.
  const takesFocus = (each: HTMLElement) => isShown(each) && focus(each);

  for (
    let ancestor = position.startContainer as Element | null;
    ancestor && container.contains(ancestor);
    ancestor = ancestor.parentElement
  ) {
    const controls = [...ancestor.querySelectorAll<HTMLElement>(CONTROLS)].filter(
      (each) => !each.matches(unwanted),
    );
    const after = controls.filter((each) => position.comparePoint(each, 0) >= 0);
    const nearestFirst = [...after, ...controls.slice(0, controls.length - after.length).reverse()];
    if ([...nearestFirst.filter(isSameKind), ...nearestFirst].some(takesFocus))
      return isInViewport(document.activeElement!);
  }
  return false;
}
