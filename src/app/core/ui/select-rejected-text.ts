/**
 * Fields whose content users replace as a whole: passwords, even while they are visible, one-time
 * codes, and numbers. If a number field contains "31", a user who types "10" would otherwise get
 * "3110".
 */
const REPLACED_FIELDS =
  'input:is([type=password], [autocomplete=one-time-code], app-show-password *, app-number-field *)';

/**
 * Selects the text of these fields after it was submitted, so that typing replaces it. Users can't
 * correct a hidden password, and enter it again after an error.
 *
 * The text is selected when the user presses Enter or a button, and when they return to the field
 * by a tap. Browsers already select it for users of the Tab key. Another tap places the cursor. On
 * iPhones, the field keeps the focus when the user taps a button.
 *
 * The listeners are removed when `ended` aborts.
 */
export function selectRejectedText(ended: AbortSignal) {
  let pressedElement: EventTarget | null = null;
  /** Field in which the user has pressed Enter, until they type again. */
  let submittedField: HTMLInputElement | undefined;
  const fieldAt = (target: EventTarget | null) =>
    target instanceof HTMLInputElement && target.matches(REPLACED_FIELDS) ? target : undefined;
  const selectFieldText = (target: EventTarget | null) => {
    submittedField = fieldAt(target);
    submittedField?.select();
  };

  const options = { capture: true, signal: ended };
  document.addEventListener(
    'pointerdown',
    // Don't select the text if the user returns from another window, for example with a copied
    // code. They continue where they were.
    ({ target }) => {
      pressedElement =
        target === document.activeElement && target !== submittedField ? null : target;
      // A press on selected text clears the selection only after the click. That would also clear
      // the selection that the click handler makes, so clear the old one now.
      if (target === submittedField) submittedField?.setSelectionRange(0, 0);
      submittedField = undefined;
    },
    options,
  );
  document.addEventListener(
    'input',
    ({ target }) => {
      submittedField = undefined;
      // A complete PIN accepts no more characters, so select it for replacement.
      if (target instanceof HTMLInputElement && target.value.length === target.maxLength)
        selectFieldText(target);
    },
    options,
  );
  document.addEventListener(
    'click',
    ({ target }) => {
      const field = fieldAt(target);
      if (field && field === pressedElement && field.selectionStart === field.selectionEnd)
        field.select();
      if ((target as Element).closest('ion-button:not(ion-input *)'))
        selectFieldText(document.activeElement);
    },
    options,
  );
  document.addEventListener(
    'keydown',
    (key) => {
      if (key.key !== 'Enter' || key.isComposing || key.defaultPrevented) return;
      selectFieldText(key.target);
    },
    options,
  );
}
