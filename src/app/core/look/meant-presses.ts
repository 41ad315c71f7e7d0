/** In ms. Whoever presses sooner has not read what they press: their finger was still on the page before. */
const STANDING = 500;

/** What leads on, decides or confirms. The class is for whatever else would act on a press meant for the page before. */
const MAIN_BUTTONS =
  ':is(ion-footer, .title-bar, .actions, .feedback-alert-modal) ion-button, form [type=submit], .waits-for-reader';
/** Where a page's buttons stay as they are from step to step, this changes. */
const STEP_NAMES = '.steps [aria-current], .names-step';

/**
 * The next page, step or dialog often has its main button where the present one has it. So a second press, or a
 * second Enter, must not count for what came up in between: main buttons take presses only once they have been on
 * screen for a moment, with the same text and under the same step. A key that is held down presses once. Until `ended`.
 */
export function keepMeantPresses(ended: AbortSignal) {
  let shown = new Map<HTMLElement, string>();
  let held: HTMLElement[] = [];
  let countsFrom = 0;
  let frame = 0;
  let timer = 0;
  /** Before the first press there is none that could come too late. */
  let wasPressed = false;

  function hold() {
    if (!wasPressed) return;
    countsFrom = performance.now() + STANDING;
    held.push(...shown.keys());
    for (const button of shown.keys()) button.style.pointerEvents = 'none';
    clearTimeout(timer);
    timer = window.setTimeout(release, STANDING);
  }

  function release() {
    clearTimeout(timer);
    countsFrom = 0;
    for (const button of held) button.style.pointerEvents = '';
    held = [];
  }

  function check() {
    cancelAnimationFrame(frame);
    frame = 0;
    const before = shown;
    const found = document.querySelectorAll<HTMLElement>(`${MAIN_BUTTONS}, ${STEP_NAMES}`);
    shown = new Map(Array.from(found, (each) => [each, each.textContent]));
    if (Array.from(shown).some(([each, text]) => before.get(each) !== text)) hold();
  }

  function isTooSoon(press: Event) {
    wasPressed = true;
    // On a busy machine a press may come before the page that it finds was drawn.
    if (frame) check();
    return press.timeStamp < countsFrom;
  }

  function judgeClick(click: Event) {
    // Not a person but a password manager, or a button that sends its form.
    if (!click.isTrusted) return;
    if (isTooSoon(click) && isMainButton(click)) drop(click);
  }

  function judgeKey(key: KeyboardEvent) {
    const control = key.composedPath()[0] as Element;
    if (key.key !== 'Enter' || key.isComposing || control.matches('textarea, [contenteditable]'))
      return;
    // A link or another button does only what it says. In a field, Enter presses the main button.
    const isOther = control.matches('a, button') && !isMainButton(key);
    if (key.repeat || (isTooSoon(key) && !isOther)) drop(key);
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
  // Whoever types into a page has seen it. A browser that fills in what it knows has no such event.
  document.addEventListener(
    'input',
    (typing) => typing instanceof InputEvent && release(),
    options,
  );
  // Pages and dialogs. What lies below a dialog comes back when that has gone.
  for (const type of ['ionViewWillEnter', 'ionViewDidEnter', 'ionModalDidDismiss'])
    document.addEventListener(type, hold, options);
}

function isMainButton({ target }: Event) {
  return !!(target as Element).closest(MAIN_BUTTONS);
}

function drop(press: Event) {
  press.preventDefault();
  press.stopPropagation();
}
