const BUTTONS = 'ion-button, button';
/** It decides nothing: who knows the way goes on at their own speed. */
const LEADING_ON = 'Next';
/** Marks a control that accepts every press, because its effect is visible and can be undone. */
const UNDOABLE = '[data-undoable]';
/** In a message that only tells, Enter presses it wherever the focus is. */
const ONLY_BUTTON = '.feedback-alert-modal .buttons > :only-child';

/** In ms. A second press comes up to a second after what it wasn't meant for. */
const LONG = 1100;
/** In ms. Whoever presses sooner can't have read what they press. */
const SHORT = 500;
/** In ms. What slides in or away changes nothing in the document: for a while after each change, so often is looked. */
const PACE = 100;
/** In px. So far apart may two presses on one spot be. */
const NEAR = 20;

type Spot = readonly [x: number, y: number];
/** What has the focus may be anywhere: all keys press at one spot. */
const KEYS: Spot = [-1000, -1000];
/** Whoever types, moves the focus or scrolls has looked at the page since their last press. Nothing ever lies there. */
const ELSEWHERE: Spot = [-2000, -2000];

/**
 * A second press on one spot must not act on what has come or changed there since the first. So what lies there takes
 * none until it has stood for a moment. A press anywhere else is aimed, and counts. Until `ended`.
 */
export function ignoreAccidentalPresses(ended: AbortSignal) {
  let last = ELSEWHERE;
  /** What lies there, what can be read of it, and from when on it takes presses. */
  let there: Element | null = null;
  let words = '';
  let freeAt = 0;
  let held: HTMLElement | null | undefined;
  /** What brings the next look, and until when there are any: none on an idle page. */
  let [frame, timer, idleAt] = [0, 0, 0];

  const isNew = () => freeAt > performance.now();

  function look() {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    held?.style.removeProperty('pointer-events');
    const now = performance.now();
    const seen = thingAt(last);
    const wordsNow = wordsOf(seen);
    if (seen && (seen !== there || wordsNow !== words))
      freeAt = now + (last === KEYS && seen.matches(ONLY_BUTTON) ? SHORT : LONG);
    // A field that was pressed too early, while its page was loading, is pressed again.
    if (isLeadingOn(seen) || seen?.matches(UNDOABLE) || isField(seen)) freeAt = 0;
    [there, words] = [seen, wordsNow];
    // What takes no press doesn't look as if it did. Of a wide row, only that spot takes none.
    const button = isNew() ? there?.closest<HTMLElement>(BUTTONS) : null;
    held = button && isOneSpot(centreOf(button), last) ? button : null;
    held?.style.setProperty('pointer-events', 'none');
    frame = 0;
    timer = now < Math.max(idleAt, freeAt) ? window.setTimeout(look, PACE) : 0;
  }

  function lookSoon() {
    idleAt = performance.now() + LONG;
    frame ||= requestAnimationFrame(look);
  }

  function judge(press: Event) {
    // A browser that fills a password in says so by a key without a name. Who sees it there goes on at once.
    if (press.type === 'keydown' && !(press instanceof UIEvent)) last = ELSEWHERE;
    // Not what only follows from a press: a key's click, and the input of a tick.
    if (!(press instanceof UIEvent) || (press.type === 'click' && !press.detail)) return;
    // On an idle page nothing is new, also where a screen reader has moved the focus only just now.
    if (frame || timer) look();
    const spot = spotOf(press);
    if (isNew() && isOneSpot(spot, last)) {
      // Whoever presses on and on reads nothing until they pause.
      freeAt = Math.max(freeAt, performance.now() + SHORT);
      press.preventDefault();
      press.stopPropagation();
    } else if (press.type !== 'mousedown' && press.type !== 'keyup') {
      [last, there, freeAt] = [spot, thingAt(spot), 0];
      words = wordsOf(there);
      lookSoon();
    }
  }

  const changes = new MutationObserver((records) => {
    // A refusal may come so soon that no look shows the button at work.
    if (records.some(({ attributeName, target }) => attributeName && there?.contains(target)))
      words = '';
    lookSoon();
  });
  const all = { subtree: true, childList: true, characterData: true };
  // A page that comes or goes is hidden from a screen reader until then.
  changes.observe(document.body, { ...all, attributeFilter: ['aria-hidden', 'disabled'] });
  ended.addEventListener('abort', () => changes.disconnect());
  // A lost press doesn't take the focus out of a field, and a select's list takes what was chosen when the key comes up.
  const presses = ['mousedown', 'click', 'keydown', 'keyup', 'input', 'wheel', 'pointercancel'];
  for (const type of presses)
    document.addEventListener(type, judge, { capture: true, signal: ended });
}

function spotOf(press: UIEvent): Spot {
  if (press.type === 'click' || press.type === 'mousedown')
    return [(press as MouseEvent).clientX, (press as MouseEvent).clientY];
  const { key } = press as KeyboardEvent;
  return key === 'Enter' || (key === ' ' && !isField(document.activeElement)) ? KEYS : ELSEWHERE;
}

const isOneSpot = (one: Spot, other: Spot) =>
  Math.hypot(one[0] - other[0], one[1] - other[1]) < NEAR;

function centreOf(button: Element): Spot {
  const { x, y, width, height } = button.getBoundingClientRect();
  return [x + width / 2, y + height / 2];
}

function thingAt(spot: Spot) {
  if (spot !== KEYS) {
    const top = document.elementFromPoint(...spot);
    return top?.closest(BUTTONS) ?? top;
  }
  const focused = document.activeElement;
  // In a field, Enter presses a button of its page.
  if (isField(focused)) {
    const submit = focused!.closest('form')?.querySelector('[type=submit]');
    return isLeadingOn(submit) ? submit! : focused!.closest('ion-modal, .ion-page');
  }
  return focused?.querySelector(ONLY_BUTTON) ?? focused;
}

const isLeadingOn = (thing?: Element | null) => thing?.textContent.trim() === LEADING_ON;

/** A button may stay while its page goes on to another step. */
function wordsOf(thing: Element | null) {
  const step = [...document.querySelectorAll('[aria-current=step]')].at(-1);
  return `${thing?.textContent}${step?.textContent}`;
}

const isField = (control: Element | null) =>
  !!control?.matches('textarea, input:not([type=checkbox], [type=radio])');
