/** What leads on, decides or confirms. The class is for whatever else would act on a press meant for the page before. */
const MAIN_BUTTONS =
  ':is(ion-footer, .title-bar, .actions, .feedback-alert-modal) ion-button, form [type=submit], .waits-for-reader';
/** Where a page's buttons stay as they are from step to step, this changes. */
const STEP_NAMES = '.steps [aria-current], .names-step';

/** In ms. Whoever presses sooner can't have read what they press. */
const SHORT = 500;
/** The same where the last press was: there a second one needs no aim, and comes up to a second after the first. */
const LONG = 1100;

type Spot = { x: number; y: number } | 'Enter';

/**
 * The next page, step or dialog often has its main button where the present one has it. So a second press, or a
 * second Enter, must not count for what came up in between: main buttons take presses only once they have been on
 * screen for a moment, with the same text and under the same step. A key that is held down presses once. Until `ended`.
 */
export function keepMeantPresses(ended: AbortSignal) {
  let shown = new Map<HTMLElement, string>();
  const held = new Set<HTMLElement>();
  let standsSince = -LONG;
  let frame = 0;
  let timer = 0;
  /** Before the first press there is none that could come too late. */
  let last: Spot | undefined;

  function hold() {
    if (!last) return;
    standsSince = performance.now();
    for (const button of shown.keys()) {
      held.add(button);
      button.style.pointerEvents = 'none';
    }
    clearTimeout(timer);
    timer = window.setTimeout(() => {
      release((button) => !isUnder(button, last));
      timer = window.setTimeout(() => release(), LONG - SHORT);
    }, SHORT);
  }

  function release(isFree: (button: HTMLElement) => boolean = () => true) {
    for (const button of Array.from(held).filter(isFree)) {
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
    if (Array.from(shown).some(([each, text]) => before.get(each) !== text)) hold();
  }

  /** The time of the press counts: on a busy machine it is dealt with late, when what it finds was drawn at last. */
  function isTooSoon(press: Event, isRepeat: boolean) {
    if (frame) check();
    return press.timeStamp - standsSince < (isRepeat ? LONG : SHORT);
  }

  function judgeClick(click: MouseEvent) {
    // Not a person but a password manager, or a button that sends its form.
    if (!click.isTrusted) return;
    // One without a place comes from a key, which was judged before.
    const spot = click.detail ? { x: click.clientX, y: click.clientY } : undefined;
    const isRepeat = isNear(spot, last);
    // Beside a dialog, a press closes it, read or not.
    const isBeside = isRepeat && (click.composedPath()[0] as Element).matches('ion-backdrop');
    if ((isBeside || mainButtonOf(click)) && isTooSoon(click, isRepeat)) drop(click);
    last = spot ?? last;
  }

  function judgeKey(key: KeyboardEvent) {
    const control = key.composedPath()[0] as Element;
    if (key.key !== 'Enter' || key.isComposing || control.matches('textarea, [contenteditable]'))
      return;
    // A link or another button does only what it says. In a field, Enter presses the main button.
    const isOther = control.matches('a, button') && !mainButtonOf(key);
    if (key.repeat || (isTooSoon(key, last === 'Enter') && !isOther)) drop(key);
    last = 'Enter';
  }

  const changes = new MutationObserver(() => (frame ||= requestAnimationFrame(check)));
  changes.observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['aria-current'],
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
      standsSince = -LONG;
      release();
    },
    options,
  );
  // Pages and dialogs, but no tooltips. What lies below a dialog comes back when that has gone.
  const enter = ({ target }: Event) => (target as Element).closest('ion-popover') || hold();
  for (const type of ['ionViewWillEnter', 'ionViewDidEnter', 'ionModalDidDismiss'])
    document.addEventListener(type, enter, options);
}

function mainButtonOf({ target }: Event) {
  return (target as Element).closest<HTMLElement>(MAIN_BUTTONS);
}

function isUnder(button: HTMLElement, spot: Spot | undefined) {
  if (!spot || spot === 'Enter') return false;
  const { left, right, top, bottom } = button.getBoundingClientRect();
  return spot.x >= left && spot.x <= right && spot.y >= top && spot.y <= bottom;
}

function isNear(spot: Spot | undefined, last: Spot | undefined) {
  if (!spot || !last || spot === 'Enter' || last === 'Enter') return false;
  return Math.hypot(spot.x - last.x, spot.y - last.y) < 40;
}

function drop(press: Event) {
  press.preventDefault();
  press.stopPropagation();
}
