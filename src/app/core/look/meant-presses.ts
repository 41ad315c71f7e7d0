/** What leads on, decides or confirms. */
const MAIN_BUTTONS =
  ':is(ion-footer, .title-bar, .actions, .feedback-alert-modal, app-small-dialog) ion-button, form [type=submit]';
/** These of them decide nothing yet. */
const LEADING_ON = ['Next', 'Sign In'];
const CONTROLS = 'a, button, label, .ion-focusable';
const OTHERS = `:is(a, button, .ion-focusable):not(${MAIN_BUTTONS})`;

/** In ms. Whoever presses sooner can't have read what they press. */
const SHORT = 500;
/** The same where the last press was: a second one needs no aim, and comes up to a second after the first. */
const LONG = 1100;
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
 * often has something else, and a second press must not act on that. So what lies at each main button, and where the
 * last press was, is compared with what lay there before. What has come, was disabled or covered, or has other words
 * or another step takes no press for a moment. Until `ended`.
 */
export function keepMeantPresses(ended: AbortSignal) {
  let things = new Map<Node | 'last', Thing>();
  let held: HTMLElement[] = [];
  let step = '';
  let frame = 0;
  let last = ELSEWHERE;
  let lastButton: Thing | undefined;

  function look() {
    cancelAnimationFrame(frame);
    const before = things;
    const compare = (place: Node | 'last', spot: Spot) => {
      const [known, thing] = [before.get(place), thingAt(spot)];
      things.set(place, known && isSame(known, thing) ? known : thing);
    };

    for (const control of held) control.style.pointerEvents = '';
    step = Array.from(document.querySelectorAll('[aria-current=step]'), textOf).join();
    things = new Map();
    compare('last', last);
    const buttons = mainButtonsIn(document);
    for (const button of buttons) {
      const { x, y, width, height } = button.getBoundingClientRect();
      compare(button, [x + width / 2, y + height / 2]);
    }
    // What takes no press doesn't look as if it did.
    held = buttons.filter((button) => isHeld(button, isNear(last, button)));
    const other = things.get('last')!.element?.closest<HTMLElement>(OTHERS);
    if (other && isNew(things.get('last'), LONG)) held.push(other);
    for (const control of held) control.style.pointerEvents = 'none';
    frame = [...things.values()].some((thing) => isNew(thing, LONG))
      ? requestAnimationFrame(look)
      : 0;
  }

  function thingAt([x, y]: Spot): Thing {
    const top = document.elementFromPoint(x, y);
    const control = top?.closest(CONTROLS);
    const words = control ? textOf(control) + step : '';
    return { element: control ?? top, words, since: performance.now() };
  }

  function isHeld(button: Element, isAgain: boolean) {
    const thing = things.get(button);
    if (!thing) return false;
    // One that was pressed and is back has been refused: it would only be refused again.
    const isBack = !!lastButton && isSame(thing, lastButton);
    const needsReading = isBack || !LEADING_ON.includes(textOf(button));
    return isNew(thing, isAgain && needsReading ? LONG : SHORT);
  }

  function judgeClick(click: MouseEvent) {
    // Keys are judged below, and without a person it is a password manager or a button that sends its form.
    if (!click.detail || !click.isTrusted) return;
    if (frame) look();
    const control = (click.target as Element).closest(CONTROLS);
    const button = control?.closest(MAIN_BUTTONS);
    const isAgain = Math.hypot(click.clientX - last[0], click.clientY - last[1]) < NEAR;
    if (!button && isAgain && isNew(things.get('last'), LONG)) drop(click);
    // Elsewhere, and on a button that takes no press yet, it does nothing that could come twice.
    else if (control) count([click.clientX, click.clientY], button);
  }

  function judgeKey(key: KeyboardEvent) {
    const control = key.composedPath()[0] as Element;
    const isField = control.matches('textarea, input:not([type=checkbox], [type=radio])');
    if (key.key !== 'Enter' && (key.key !== ' ' || isField)) {
      last = ELSEWHERE;
      return;
    }
    if (frame) look();
    const target = key.target as Element;
    const button = target.closest(MAIN_BUTTONS);
    // In a field, Enter presses the main button, and in a message its only one.
    const isForPage = key.key === 'Enter' && !control.matches('a, button');
    const page = isForPage ? target.closest('ion-modal, .ion-page') : null;
    const pressed = button ? [button] : page ? mainButtonsIn(page) : [];
    const isTyped = isField && last === ELSEWHERE;
    const isTooSoon = !isTyped && pressed.some((each) => isHeld(each, last === KEYS));
    // A key that is held down presses once.
    if (isTooSoon || key.repeat) drop(key);
    else count(KEYS, button);
  }

  function count(spot: Spot, button?: Element | null) {
    last = spot;
    lastButton = button ? things.get(button) : undefined;
    things.set('last', { ...thingAt(last), since: -LONG });
  }

  const changes = new MutationObserver((records) => {
    // A refusal may come so soon that no frame shows the button at work.
    for (const { target, attributeName } of records) if (attributeName) things.delete(target);
    frame ||= requestAnimationFrame(look);
  });
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['aria-current', 'aria-hidden', 'disabled'],
  });
  ended.addEventListener('abort', () => changes.disconnect());

  const options = { capture: true, signal: ended };
  document.addEventListener('click', judgeClick, options);
  document.addEventListener('keydown', judgeKey, options);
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

const isNew = (thing: Thing | undefined, wait: number) =>
  !!thing && performance.now() - thing.since < wait;

function isNear([x, y]: Spot, button: Element) {
  const { left, right, top, bottom } = button.getBoundingClientRect();
  return x > left - NEAR && x < right + NEAR && y > top - NEAR && y < bottom + NEAR;
}

function drop(press: Event) {
  press.preventDefault();
  press.stopPropagation();
}
