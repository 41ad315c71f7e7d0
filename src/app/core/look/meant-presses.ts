/** What leads on, decides or confirms. The class is for whatever else would act on a press meant for the page before. */
const MAIN_BUTTONS =
  ':is(ion-footer, .title-bar, .actions, .feedback-alert-modal) ion-button, form [type=submit], .waits-for-reader';
/** Tell that a new step has come, where a page's buttons stay the same. */
const STEP_NAMES = '.steps [aria-current], .names-step';

/** In ms. Whoever presses sooner can't have read what they press. */
const SHORT = 500;
/** The same where the last press was: there a second one needs no aim, and comes up to a second after the first. */
const LONG = 1100;

/** How far apart, in px, two presses on one spot may be. */
const SAME_SPOT = 40;
/** The same where things lie close together, and a quick hand may well mean the next one. */
const SAME_POINT = 15;

type Spot = { x: number; y: number } | 'Enter';

/**
 * The next page, step or dialog often has its main button where the present one has it. So a second press, or a
 * second Enter, must not count for what came up in between: main buttons take presses only once they have been on
 * screen for a moment, with the same text and under the same step. A key that is held down presses once. Until `ended`.
 */
export function keepMeantPresses(ended: AbortSignal) {
  let shown = new Map<HTMLElement, string>();
  /** The buttons that take no presses yet, and when each of them came or changed. */
  const held = new Map<HTMLElement, number>();
  let standsSince = -LONG;
  /** When the present page came. Dialogs don't count. */
  let pageCame = -LONG;
  let frame = 0;
  /** Before the first press there is none that could come twice. */
  let last: Spot | undefined;
  let lastPressed = -LONG;
  let wasMainButton = false;
  /** The page or dialog that was pressed. The next one's buttons may be disabled too, until it has loaded. */
  let pressedPage: Element | null = null;
  /** Main buttons that a press has put to work. Meanwhile they are disabled. */
  const atWork = new Set<Node>();

  function hold(buttons: Iterable<HTMLElement> = shown.keys()) {
    const now = performance.now();
    standsSince = now;
    if (!last) return;
    for (const button of buttons) {
      held.set(button, now);
      button.style.pointerEvents = 'none';
    }
    setTimeout(release, SHORT, now, (button: HTMLElement) => !isNear(last, button));
    setTimeout(release, LONG, now);
  }

  /** Lets those take presses again that came or changed at `since` or before. */
  function release(since = Infinity, isFree: (button: HTMLElement) => boolean = () => true) {
    for (const [button, begun] of held) {
      if (begun > since || !isFree(button)) continue;
      held.delete(button);
      button.style.pointerEvents = '';
    }
  }

  function check() {
    cancelAnimationFrame(frame);
    frame = 0;
    const before = shown;
    const found = document.querySelectorAll<HTMLElement>(`${MAIN_BUTTONS}, ${STEP_NAMES}`);
    shown = new Map(Array.from(found, (each) => [each, each.textContent]));
    const changed = [...found].filter((each) => before.get(each) !== shown.get(each));
    // A new step counts as a new page, with all of its buttons.
    if (changed.length) hold(changed.some((each) => each.matches(STEP_NAMES)) ? found : changed);
  }

  function judgeClick(click: MouseEvent) {
    // Not a person but a password manager, or a button that sends its form.
    if (!click.isTrusted) return;
    // On a busy machine a press may be dealt with before what it finds was drawn.
    if (frame) check();
    // A click without a position comes from a key, and `judgeKey` has let it pass.
    const spot = click.detail ? { x: click.clientX, y: click.clientY } : undefined;
    const button = mainButtonOf(click);
    // Beside a dialog or sheet, a press closes it, read or not. On a sheet, it chooses what has come under the finger.
    const target = click.composedPath()[0] as Element;
    const onSheet = target.closest('ion-action-sheet') ? SAME_POINT : 0;
    const reach = target.matches('ion-backdrop') ? SAME_SPOT : onSheet;
    // A message may come unasked, just before a press somewhere on the page: that one would close it unread.
    const isUnasked = (click.target as Element).matches('.unasked');
    const isBlind = !!spot && (isUnasked || isNear(last, spot, reach));
    const isUnseen = isBlind && click.timeStamp - standsSince < LONG;
    // A main button may lead to a page that has a row of a menu there, or an application that opens in a window.
    // Whoever has waited longer for that page means what they see on it.
    const isSecond = click.timeStamp - lastPressed < LONG;
    const isLeftOver =
      wasMainButton &&
      !button &&
      !!spot &&
      isNear(last, spot, SAME_POINT) &&
      click.timeStamp - pageCame < (isSecond ? LONG : SHORT);
    if (isUnseen || isLeftOver || (spot && button && held.has(button))) drop(click);
    // Whoever chooses something else meanwhile goes on from there.
    if (!spot || !isNear(last, spot)) atWork.clear();
    wasMainButton = !!spot && (!!button || isLeftOver);
    lastPressed = click.timeStamp;
    pressedPage = pageOf(click);
    last = spot ?? last;
  }

  function judgeKey(key: KeyboardEvent) {
    const control = key.composedPath()[0] as Element;
    if (key.key !== 'Enter' || key.isComposing) return;
    if (frame) check();
    if (control.matches('textarea, [contenteditable]')) {
      // It begins a line, unless it is still the Enter that opened the dialog or page with this field.
      const isUntouched = last === 'Enter' && standsSince >= 0;
      if (isUntouched && (key.repeat || key.timeStamp - standsSince < LONG)) drop(key);
      return;
    }
    const button = mainButtonOf(key);
    // A link or another button does only what it says. In a field, Enter presses the main button.
    const isOther = control.matches('a, button') && !button;
    const isTooSoon = button
      ? held.has(button)
      : !!last && key.timeStamp - standsSince < (last === 'Enter' ? LONG : SHORT);
    if (key.repeat || (isTooSoon && !isOther)) drop(key);
    last = 'Enter';
    lastPressed = key.timeStamp;
    pressedPage = pageOf(key);
  }

  /** After a refusal the button is there again, and a second press would send the same wrong password once more. */
  function followWork({ target, attributeName, oldValue }: MutationRecord) {
    if (attributeName !== 'disabled' || !(target as Element).matches(MAIN_BUTTONS)) return;
    const wasPressed = (last === 'Enter' || wasMainButton) && pressedPage?.contains(target);
    if (oldValue !== null) {
      if (atWork.delete(target)) hold([target as HTMLElement]);
    } else if (wasPressed && performance.now() - lastPressed < SHORT) atWork.add(target);
  }

  const changes = new MutationObserver((records) => {
    records.forEach(followWork);
    frame ||= requestAnimationFrame(check);
  });
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['aria-current', 'disabled'],
    attributeOldValue: true,
  });
  ended.addEventListener('abort', () => changes.disconnect());

  const options = { capture: true, signal: ended };
  document.addEventListener('click', judgeClick, options);
  document.addEventListener('keydown', judgeKey, options);
  document.addEventListener(
    'input',
    (typing) => {
      // Whoever types into a page has seen it. A browser that fills in what it knows has no such event.
      if (!(typing instanceof InputEvent)) return;
      standsSince = pageCame = -LONG;
      atWork.clear();
      release();
    },
    options,
  );
  // Pages and dialogs, but no tooltips. What lies below a dialog comes back when that has gone.
  const enter = ({ target, type }: Event) => {
    const entered = target as Element;
    if (entered.closest('ion-popover')) return;
    if (type.startsWith('ionView') && !entered.closest('ion-modal')) pageCame = performance.now();
    hold();
  };
  for (const type of [
    'ionViewWillEnter',
    'ionViewDidEnter',
    'ionModalDidDismiss',
    'ionActionSheetWillPresent',
  ])
    document.addEventListener(type, enter, options);
}

function mainButtonOf({ target }: Event) {
  return (target as Element).closest<HTMLElement>(MAIN_BUTTONS);
}

function pageOf({ target }: Event) {
  return (target as Element).closest('.ion-page');
}

/** A second Enter is near every button: one of them has the focus. */
function isNear(
  last: Spot | undefined,
  place: HTMLElement | Exclude<Spot, 'Enter'>,
  reach = SAME_SPOT,
) {
  if (!last || last === 'Enter') return last === 'Enter' && place instanceof HTMLElement;
  const { left, right, top, bottom } =
    place instanceof HTMLElement
      ? place.getBoundingClientRect()
      : { left: place.x, right: place.x, top: place.y, bottom: place.y };
  const beyond = (at: number, from: number, to: number) => Math.max(from - at, at - to, 0);
  return Math.hypot(beyond(last.x, left, right), beyond(last.y, top, bottom)) < reach;
}

function drop(press: Event) {
  press.preventDefault();
  press.stopPropagation();
}
