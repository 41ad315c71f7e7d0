const BUTTONS = 'ion-button, button';
/**
 * Label of buttons that only open the next step. Double presses on these buttons aren't ignored,
 * because experienced users continue without reading.
 */
const NEXT_LABEL = 'Next';
/**
 * Marks a control whose effect is visible and can be undone. Only the second click of a double click
 * is ignored there.
 */
const UNDOABLE = '[data-undoable]';
/** The only button of a message. Enter presses this button, wherever the focus is. */
const ONLY_BUTTON = '.feedback-alert-modal .buttons > :only-child';

/** In ms. A second press within this time after the first one may be accidental. */
const DOUBLE_PRESS_TIME = 1100;
/** In ms. Maximum time between the two clicks of a double click. */
const DOUBLE_CLICK_TIME = 300;
/** In ms. A user who presses sooner than this can't have read the button. */
const READING_TIME = 500;
/**
 * In ms. After the document has changed, elements may still move because of animations. So the
 * pressed spot is checked repeatedly for a while, at this interval.
 */
const CHECK_INTERVAL = 100;
/** In px. Two presses within this distance count as presses on the same spot. */
const MAX_DISTANCE = 20;

type Spot = readonly [x: number, y: number];
/**
 * Dummy position for presses of Enter and Space, which have no position of their own. All these
 * presses count as presses on the same spot.
 */
const KEYS: Spot = [-1000, -1000];
/**
 * Dummy position outside the page. Set after typing, scrolling, moving the focus, or pressing another
 * mouse button, such as Back. The user has then looked at the page again, so the next press isn't an
 * accidental double press.
 */
const ELSEWHERE: Spot = [-2000, -2000];

/**
 * Ignores the second press of an accidental double press if it would hit a new element. That is the
 * case if an element has appeared or changed on the pressed spot since the first press. The new
 * element accepts presses once it has been visible for a moment. Presses on any other spot are
 * always accepted.
 *
 * The listeners are removed when `ended` aborts.
 */
export function ignoreAccidentalPresses(ended: AbortSignal) {
  let lastSpot = ELSEWHERE;
  let lastPressAt = 0;
  /** The element on the last pressed spot, its text, and the time from which it accepts presses. */
  let targetElement: Element | null = null;
  let targetText = '';
  let acceptsPressesAt = 0;
  let disabledButton: HTMLElement | null | undefined;
  /**
   * IDs of the animation frame and the timer that run the next check, and the time when checks end.
   * Both IDs are 0 while no check is scheduled.
   */
  let [frame, timer, checksEndAt] = [0, 0, 0];

  const isNew = (at = performance.now()) => acceptsPressesAt > at;

  function checkTarget() {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    disabledButton?.style.removeProperty('pointer-events');
    const now = performance.now();
    const elementNow = elementAt(lastSpot);
    const textNow = textOf(elementNow);
    if (elementNow && (elementNow !== targetElement || textNow !== targetText))
      acceptsPressesAt =
        now +
        (lastSpot === KEYS && elementNow.matches(ONLY_BUTTON) ? READING_TIME : DOUBLE_PRESS_TIME);
    // Fields always accept presses. Users who have pressed a field while the page was still loading
    // press it again on purpose.
    if (isNextButton(elementNow) || isField(elementNow)) acceptsPressesAt = 0;
    const isUndoable = elementNow?.matches(UNDOABLE);
    if (isUndoable) acceptsPressesAt = Math.min(acceptsPressesAt, lastPressAt + DOUBLE_CLICK_TIME);
    [targetElement, targetText] = [elementNow, textNow];
    // Disable the button while its presses are ignored, so that it doesn't look pressed. Don't do
    // this if the press was far from the button's center. The button may be a wide row, which must
    // still accept presses on its other parts.
    const button = isNew() && !isUndoable ? targetElement?.closest<HTMLElement>(BUTTONS) : null;
    disabledButton = button && isOneSpot(centreOf(button), lastSpot) ? button : null;
    disabledButton?.style.setProperty('pointer-events', 'none');
    frame = 0;
    timer =
      now < Math.max(checksEndAt, acceptsPressesAt)
        ? window.setTimeout(checkTarget, CHECK_INTERVAL)
        : 0;
  }

  function checkSoon() {
    checksEndAt = performance.now() + DOUBLE_PRESS_TIME;
    frame ||= requestAnimationFrame(checkTarget);
  }

  function filterPress(press: Event) {
    // When a browser fills in a password, it fires a `keydown` event without a key. Don't ignore
    // the next press as a double press, because users often click "Sign In" right after that.
    if (press.type === 'keydown' && !(press instanceof UIEvent)) lastSpot = ELSEWHERE;
    // Skip events that only follow from a press, such as the `click` after a key press, or the
    // `input` of a checkbox.
    if (!(press instanceof UIEvent) || (press.type === 'click' && !press.detail)) return;
    // If a check is scheduled, run it now, so that `targetElement` is up to date. Otherwise, don't
    // check again. A screen reader may have just moved the focus, so the focused element would
    // count as new, and this press would be ignored.
    if (frame || timer) checkTarget();
    const spot = spotOf(press);
    // On a slow device, a double click may be handled long after it happened, so use its own time.
    if (isNew(press.timeStamp) && isOneSpot(spot, lastSpot)) {
      // Users who press repeatedly don't read anything until they pause, so extend the waiting
      // time.
      acceptsPressesAt = Math.max(acceptsPressesAt, performance.now() + READING_TIME);
      press.preventDefault();
      press.stopPropagation();
    } else if (press.type !== 'mousedown' && press.type !== 'keyup') {
      [lastSpot, targetElement, acceptsPressesAt] = [spot, elementAt(spot), 0];
      targetText = textOf(targetElement);
      lastPressAt = press.timeStamp;
      checkSoon();
    }
  }

  const changes = new MutationObserver((records) => {
    // If the pressed button was disabled or enabled, treat it as changed. After an error response,
    // it may be enabled again before the next check, which would then find no difference.
    if (
      records.some(({ attributeName, target }) => attributeName && targetElement?.contains(target))
    )
      targetText = '';
    checkSoon();
  });
  const all = { subtree: true, childList: true, characterData: true };
  // Ionic changes `aria-hidden` when a page opens or closes, so this must also trigger a check.
  changes.observe(document.body, { ...all, attributeFilter: ['aria-hidden', 'disabled'] });
  ended.addEventListener('abort', () => changes.disconnect());
  // Ignored presses must have no effect at all. So also handle `mousedown`, which moves the focus,
  // and `keyup`, which selects an option in a list.
  const presses = [
    'mousedown',
    'click',
    'keydown',
    'keyup',
    'input',
    'wheel',
    'pointercancel',
    'auxclick',
  ];
  for (const type of presses)
    document.addEventListener(type, filterPress, { capture: true, signal: ended });
}

function spotOf(press: UIEvent): Spot {
  if (press.type === 'click' || press.type === 'mousedown')
    return [(press as MouseEvent).clientX, (press as MouseEvent).clientY];
  const { key } = press as KeyboardEvent;
  return key === 'Enter' || (key === ' ' && !isField(document.activeElement)) ? KEYS : ELSEWHERE;
}

const isOneSpot = (one: Spot, other: Spot) =>
  Math.hypot(one[0] - other[0], one[1] - other[1]) < MAX_DISTANCE;

function centreOf(button: Element): Spot {
  const { x, y, width, height } = button.getBoundingClientRect();
  return [x + width / 2, y + height / 2];
}

function elementAt(spot: Spot) {
  if (spot !== KEYS) {
    const top = document.elementFromPoint(...spot);
    return top?.closest(BUTTONS) ?? top;
  }
  const focused = document.activeElement;
  // In a field, Enter presses the submit button of the form, which is elsewhere on the page. So
  // return the whole page or dialog, to detect any change in it. If the button only opens the next
  // step, return only the button.
  if (isField(focused)) {
    const submit = focused!.closest('form')?.querySelector('[type=submit]');
    return isNextButton(submit) ? submit! : focused!.closest('ion-modal, .ion-page');
  }
  return focused?.querySelector(ONLY_BUTTON) ?? focused;
}

const isNextButton = (element?: Element | null) => element?.textContent.trim() === NEXT_LABEL;

/**
 * Returns the text of an element, followed by the name of the current step. If a wizard shows the
 * same button in its next step, the button is then treated as new. Lists within the element are
 * omitted. Otherwise, Enter in a search field would be ignored when search results have just
 * appeared.
 */
function textOf(element: Element | null) {
  const step = [...document.querySelectorAll('[aria-current=step]')].at(-1);
  let text = element?.textContent;
  for (const list of element?.querySelectorAll('app-long-list') ?? [])
    text = text?.replace(list.textContent, '');
  return `${text}${step?.textContent}`;
}

const isField = (control: Element | null) =>
  !!control?.matches('textarea, input:not([type=checkbox], [type=radio])');
