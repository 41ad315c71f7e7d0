import { hasKeyboard } from '../device/has-keyboard';

const CONTROLS =
  'a[href], button, input, select, textarea, ion-select, .ion-focusable, [tabindex="0"]';
const OVERLAYS = ':is(ion-modal, ion-action-sheet, ion-popover)';
export const DIALOGS = `${OVERLAYS}:not(.overlay-hidden)`;

/** Where the focus was last, on the page or in one dialog. */
interface Place {
  control?: HTMLElement;
  /** Where the control stood. Unlike the control, a range keeps its place when that is removed. */
  spot?: Range;
  wasDisabled?: boolean;
}

/**
 * Keeps the keyboard and screen readers from falling back to the start of the window: a page's title takes
 * the focus when the page comes, and a control that goes leaves it to its neighbour. Until `ended`.
 */
export function manageFocus(ended: AbortSignal) {
  const places = new WeakMap<Element, Place>();
  let page: Element | undefined;
  let frame = 0;

  function remember({ target }: Event) {
    if (!(target instanceof HTMLElement)) return;
    const spot = new Range();
    spot.setStartBefore(target);
    places.set(target.closest(DIALOGS) ?? document.body, { control: target, spot });
  }

  function enter({ target }: Event) {
    const entered = target as Element;
    // The layout around the pages enters too, and so do dialogs, which are still hidden then.
    if (entered.closest(OVERLAYS) || entered.matches('app-split-layout')) return;
    page = entered;
    if (page.contains(document.activeElement)) return;
    places.set(document.body, {});
    check();
  }

  function check() {
    frame = 0;
    const dialog = [...document.querySelectorAll(DIALOGS)].at(-1);
    const [place, within] = [places.get(dialog ?? document.body), dialog ?? page];
    if (!place || !within) return;
    const { control, spot } = place;
    // A title that isn't there yet is looked for again at the next change.
    if (!control || !spot) return focusTitle(within);
    if (![control, document.body].includes(document.activeElement as HTMLElement)) return;

    if (!isShown(control)) {
      // The title of a page that was loading gives way to that of the full page.
      if (control.matches('h1') || !focusBeside(control, spot, within)) focusTitle(within);
    } else if (control.matches('[disabled], .button-disabled')) {
      // A busy button: it gets the focus back when its work is done. Meanwhile Enter must not press its neighbour.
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
  // Readers say nothing of a new focus once the page that had the last one is gone.
  document.addEventListener('ionViewWillEnter', enter, options);
  // Between two pages there is none to look in.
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

function isInSight(element: Element) {
  const { top, bottom } = element.getBoundingClientRect();
  return bottom > 0 && top < innerHeight;
}

/** False when it wouldn't take the focus. Ionic's buttons and rows have theirs inside. */
export function focus(control: HTMLElement) {
  const inner = control.shadowRoot?.querySelector<HTMLElement>('button, a[href]');
  (inner ?? control).focus({ preventScroll: true });
  return document.activeElement === control;
}

function focusTitle(within: Element) {
  const title = [...within.querySelectorAll('h1')].find(isShown);
  if (!title) return;
  title.tabIndex = -1;
  focus(title);
}

/**
 * The nearest control, the next before the former, and in a list the same one of the neighbouring row. False when that
 * is out of sight: below a long record, say, where its buttons have gone.
 */
function focusBeside(gone: HTMLElement, spot: Range, within: Element) {
  // A text field would bring up a phone's keyboard.
  const unwanted = hasKeyboard() ? ':disabled' : 'input, textarea';
  const isAlike = (other: Element) =>
    other.tagName === gone.tagName && other.classList[0] === gone.classList[0];
  // One by one: asking whether a row far from the screen is shown makes the browser lay it out.
  const takesFocus = (each: HTMLElement) => isShown(each) && focus(each);

  for (
    let around = spot.startContainer as Element | null;
    around && within.contains(around);
    around = around.parentElement
  ) {
    const controls = [...around.querySelectorAll<HTMLElement>(CONTROLS)].filter(
      (each) => !each.matches(unwanted),
    );
    const after = controls.filter((each) => spot.comparePoint(each, 0) >= 0);
    const nearestFirst = [...after, ...controls.slice(0, controls.length - after.length).reverse()];
    if ([...nearestFirst.filter(isAlike), ...nearestFirst].some(takesFocus))
      return isInSight(document.activeElement!);
  }
  return false;
}
