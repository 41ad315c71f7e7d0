/** What is typed unseen, also while its eye shows it, codes that count once, and numbers: "10" beside "31" is 3110 days. */
const WHOLE =
  'input:is([type=password], [autocomplete=one-time-code], app-show-password *, app-number-field *)';

/**
 * Nobody goes on typing behind dots: who was refused types the whole password anew. So what a press of Enter has
 * sent is selected, and so is what somebody comes back to by a tap, as it always is for those who come by Tab:
 * typing replaces it. On iPhones the keyboard stays in the field when a button is tapped, which is like Enter there.
 * Another press places the cursor. Until `ended`.
 */
export function selectRejectedText(ended: AbortSignal) {
  let entered: EventTarget | null = null;
  /** Where Enter was pressed, and nothing typed since. */
  let sent: HTMLInputElement | undefined;
  const fieldAt = (target: EventTarget | null) =>
    target instanceof HTMLInputElement && target.matches(WHOLE) ? target : undefined;
  const send = (target: EventTarget | null) => {
    sent = fieldAt(target);
    sent?.select();
  };

  const options = { capture: true, signal: ended };
  document.addEventListener(
    'pointerdown',
    // Whoever comes back from another window, with a code to copy, goes on where they were.
    ({ target }) => {
      entered = target === document.activeElement && target !== sent ? null : target;
      // A press on selected text ends the selection only after the click, and would undo the one made there.
      if (target === sent) sent?.setSelectionRange(0, 0);
      sent = undefined;
    },
    options,
  );
  document.addEventListener(
    'input',
    ({ target }) => {
      sent = undefined;
      // A PIN that is full would take nothing more.
      if (target instanceof HTMLInputElement && target.value.length === target.maxLength)
        send(target);
    },
    options,
  );
  document.addEventListener(
    'click',
    ({ target }) => {
      const field = fieldAt(target);
      if (field && field === entered && field.selectionStart === field.selectionEnd) field.select();
      if ((target as Element).closest('ion-button:not(ion-input *)')) send(document.activeElement);
    },
    options,
  );
  document.addEventListener(
    'keydown',
    (key) => {
      if (key.key !== 'Enter' || key.isComposing || key.defaultPrevented) return;
      send(key.target);
    },
    options,
  );
}
