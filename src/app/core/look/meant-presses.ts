/** What leads on, decides or confirms. */
const MAIN_BUTTONS =
  ':is(ion-footer, .title-bar, .actions, .feedback-alert-modal, app-small-dialog) ion-button, form [type=submit]';
/** These of them decide nothing yet. */
const LEADING_ON = ['Next', 'Sign In'];
const CONTROLS = 'a, button, label, .ion-focusable';

/** In ms. Whoever presses sooner can't have read what they press. */
const SHORT = 500;
/** The same where the last press was: a second one needs no aim, and comes up to a second after the first. */
const LONG = 1100;
/** The same for a screen reader, which moves the focus somewhere and presses at once. */
const AT_ONCE = 100;
/** So often is looked again while something is new: what slides in or away changes nothing in the document. */
const PACE = 100;
/** In px. So far apart may two presses on one spot be. */
const NEAR = 20;

type Spot = readonly [x: number, y: number];
/** What has the focus may be anywhere: all keys press at one spot. */
const KEYS: Spot = [-1000, -1000];
/** Whoever types, moves on by keyboard or scrolls has looked at the page since their last press. */
const ELSEWHERE: Spot = [-2000, -2000];

interface Thing {
  element: Element | null;
  words: string;
  since: number;
}

/**
 * A press counts for what was there to be seen. Where the present page, step or dialog has its button, the next one
 * often has something else, and a second press must not act on that. So what lies where the last press was, and at
 * each main button, is compared with what lay there before. What has come, was disabled or covered, or has other
 * words or another step takes no press for a moment. Until `ended`.
 */
export function keepMeantPresses(ended: AbortSignal) {
  let last = ELSEWHERE;
  /** What lies there. */
  let there: Thing = { element: null, words: '', since: -LONG };
  /** The main button that the last press was on. */
  let pressed: Thing | undefined;
  /** What lies at each main button. */
  let things = new Map<Node, Thing>();
  let held: HTMLElement[] = [];
  let step = '';
  /** When the last look was, and what brings the next one. */
  let now = performance.now();
  let frame = 0;
  let timer = 0;
  /** When the last press came, also one that was lost, and when the last one that counted. */
  let [pressedAt, countedAt] = [-LONG, -LONG];
  /** The key that is down, and was lost. */
  let lostKey = '';

  function look() {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    now = performance.now();
    for (const control of held) control.style.pointerEvents = '';
    step = Array.from(document.querySelectorAll('[aria-current=step]'), textOf).join();
    there = compare(there, last);
    const buttons = mainButtonsIn(document);
    things = new Map(buttons.map((each) => [each, compare(things.get(each), centreOf(each))]));
    // What takes no press doesn't look as if it did.
    held = buttons.filter((button) => isHeld(button, isNear(last, button)));
    const control = there.element?.closest<HTMLElement>(CONTROLS);
    // Of a wide row, only that spot takes none.
    const isThere = last !== KEYS && !!control && isOneSpot(centreOf(control), last);
    if (isThere && isNew(there, LONG) && !control.matches(`label, ${MAIN_BUTTONS}`))
      held.push(control);
    for (const control of held) control.style.pointerEvents = 'none';
    const moments = [there, ...things.values()]
      .flatMap(({ since }) => [since + SHORT - now, since + LONG - now])
      .filter((left) => left > 0);
    frame = 0;
    timer = moments.length ? window.setTimeout(look, Math.min(PACE, ...moments)) : 0;
  }

  /** Before a press is judged. Where nothing is new, and nothing has changed, the last look still holds. */
  function lookAgain() {
    if (frame || timer) look();
  }

  function compare(known: Thing | undefined, spot: Spot): Thing {
    const top = spot === KEYS ? document.activeElement : document.elementFromPoint(...spot);
    const control = top?.closest(CONTROLS);
    const words = control ? textOf(control) + step : '';
    const thing = { element: control ?? top, words, since: now };
    return known && isSame(known, thing) ? known : thing;
  }

  const isNew = (thing: Thing | undefined, wait: number) => !!thing && thing.since + wait > now;

  /** One that was pressed and is back has been refused: it would only be refused again. */
  function needsReading(button: Element) {
    const thing = things.get(button);
    const isBack = !!thing && !!pressed && isSame(thing, pressed);
    return isBack || !LEADING_ON.includes(textOf(button));
  }

  function isHeld(button: Element, isAgain: boolean) {
    return isNew(things.get(button), isAgain && needsReading(button) ? LONG : SHORT);
  }

  /** Whoever presses on and on hasn't looked at what has come there since the last press that counted, until they pause. */
  function isHammering({ timeStamp }: Event, isAgain: boolean, met: (Thing | undefined)[]) {
    const pause = timeStamp - pressedAt;
    pressedAt = timeStamp;
    return isAgain && pause < SHORT && met.some((thing) => thing && thing.since > countedAt);
  }

  function judgeClick(click: MouseEvent) {
    // Keys are judged below, and without a person it is a password manager or a button that sends its form.
    if (!click.detail || !click.isTrusted) return;
    lookAgain();
    const spot = [click.clientX, click.clientY] as const;
    const control = (click.target as Element).closest(CONTROLS);
    const button = control?.closest<HTMLElement>(MAIN_BUTTONS);
    const isAgain = isOneSpot(spot, last);
    // A tap has found its button already when a busy page hears of it, before the frame that holds the button.
    const isTooSoon = button ? held.includes(button) : isAgain && isNew(there, LONG);
    const met = [there, button ? things.get(button) : undefined];
    // What only leads on goes on at the speed of those who know it.
    const isBlind = isAgain && (!button || needsReading(button));
    if (isHammering(click, isBlind, met) || isTooSoon) drop(click);
    // Elsewhere, and on a button that takes no press yet, it does nothing that could come twice.
    else if (control) count(spot, button);
  }

  /** Where a press does nothing yet, it doesn't take the focus out of a field either. */
  function keepFocus(press: MouseEvent) {
    lookAgain();
    const spot: Spot = [press.clientX, press.clientY];
    if (held.some((control) => isNear(spot, control, 0))) press.preventDefault();
  }

  function judgeKey(key: KeyboardEvent) {
    const control = key.composedPath()[0] as Element;
    const isField = control.matches('textarea, input:not([type=checkbox], [type=radio])');
    if (key.key !== 'Enter' && (key.key !== ' ' || isField)) {
      last = ELSEWHERE;
      return;
    }
    lookAgain();
    const isAgain = last === KEYS;
    const target = key.target as Element;
    const button = target.closest(MAIN_BUTTONS);
    const isOther = !button && (key.key === ' ' || control.matches('a, button'));
    const isLeftOver = isAgain && isNew(there, LONG) && !isNew(there, AT_ONCE);
    // The button before has gone, and has left the focus to its neighbour, such as "Next" to "Cancel".
    const isNeighbour = !!button && there.element !== pressed?.element;
    // In a field, Enter presses the main button, and in a message its only one. Whoever has typed means it.
    const isTyped = isField && last === ELSEWHERE;
    const page = isOther || isTyped ? null : target.closest('ion-modal, .ion-page');
    const buttons = button ? [button] : page ? mainButtonsIn(page) : [];
    const isTooSoon =
      buttons.some((each) => isHeld(each, isAgain)) || ((isOther || isNeighbour) && isLeftOver);
    const met = buttons.filter(needsReading).map((each) => things.get(each));
    // A key that is held down presses once.
    if (isHammering(key, isAgain, met) || isTooSoon || key.repeat) {
      drop(key);
      lostKey = key.key;
    } else {
      count(KEYS, button);
    }
  }

  /** A select's list takes what was chosen when the key comes up. */
  function judgeRelease(key: KeyboardEvent) {
    if (key.key === lostKey) drop(key);
    lostKey = '';
  }

  function count(spot: Spot, button?: Element | null) {
    last = spot;
    countedAt = pressedAt;
    pressed = button ? things.get(button) : undefined;
    there = { ...compare(undefined, last), since: -LONG };
  }

  const lookSoon = () => (frame ||= requestAnimationFrame(look));
  const changes = new MutationObserver((records) => {
    // A refusal may come so soon that no frame shows the button at work.
    for (const { target, attributeName } of records) if (attributeName) things.delete(target);
    lookSoon();
  });
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['aria-current', 'aria-hidden', 'disabled'],
  });
  ended.addEventListener('abort', () => changes.disconnect());

  const options = { capture: true, signal: ended };
  document.addEventListener('mousedown', keepFocus, options);
  document.addEventListener('click', judgeClick, options);
  document.addEventListener('keydown', judgeKey, options);
  document.addEventListener('keyup', judgeRelease, options);
  // From here on presses go through to what lies below, before anything in the document changes.
  document.addEventListener('willDismiss', lookSoon, options);
  const moveOn = () => (last = ELSEWHERE);
  for (const type of ['wheel', 'pointercancel'])
    document.addEventListener(type, moveOn, { ...options, passive: true });
  // A browser that fills in what it knows has no such event, and neither has a box that is ticked.
  document.addEventListener('input', (typing) => typing instanceof InputEvent && moveOn(), options);
}

const mainButtonsIn = (page: ParentNode) => [...page.querySelectorAll<HTMLElement>(MAIN_BUTTONS)];

const textOf = ({ textContent }: Element) => textContent.trim();

const isSame = (one: Thing, other: Thing) =>
  one.element === other.element && one.words === other.words;

function centreOf(button: Element): Spot {
  const { x, y, width, height } = button.getBoundingClientRect();
  return [x + width / 2, y + height / 2];
}

const isOneSpot = (one: Spot, other: Spot) =>
  Math.hypot(one[0] - other[0], one[1] - other[1]) < NEAR;

function isNear([x, y]: Spot, button: Element, reach = NEAR) {
  const { left, right, top, bottom } = button.getBoundingClientRect();
  return x > left - reach && x < right + reach && y > top - reach && y < bottom + reach;
}

function drop(press: Event) {
  press.preventDefault();
  press.stopPropagation();
}
