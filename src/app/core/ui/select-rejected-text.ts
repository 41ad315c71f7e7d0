import { hasKeyboard } from '../device/has-keyboard';

/** Passwords, even while they are visible, one-time codes, and answers to security questions. */
const SECRET_FIELDS =
  'input:is([type=password], [autocomplete=one-time-code], app-show-password *)';
/**
 * Fields whose content users replace as a whole. They include numbers: if a field contains "31", a
 * user who types "10" would otherwise get "3110".
 */
const REPLACED_FIELDS = `${SECRET_FIELDS}, app-number-field input`;

/**
 * Selects the text of a `REPLACED_FIELDS` field after the user has submitted it, so that typing
 * replaces it. After an error, users enter the whole password again, because they can't see where
 * the mistake is.
 *
 * The text is selected in these cases:
 * - The user presses Enter or a button.
 * - The user taps the field again. A further tap places the cursor.
 *
 * If the user returns with the Tab key, the browser itself selects the text.
 *
 * The listeners are removed when `ended` aborts.
 */
export function selectRejectedText(ended: AbortSignal) {
  let pressedElement: EventTarget | null = null;
  /** Field whose text was selected after submitting it. Undefined once the user types or taps. */
  let submittedField: HTMLInputElement | undefined;
  const fieldAt = (target: EventTarget | null) =>
    target instanceof HTMLInputElement && target.matches(REPLACED_FIELDS) ? target : undefined;
  const selectFieldText = (target: EventTarget | null) => {
    submittedField = fieldAt(target);
    submittedField?.select();
  };

  const options = { capture: true, signal: ended };
  document.addEventListener(
    'mousedown',
    (press) => {
      // Leave the focus in the field, as iPhones do. On other touch screens, the on-screen keyboard
      // would then stay open.
      const isOnButton = (press.target as Element).closest('ion-button, app-show-password button');
      if (isOnButton && document.activeElement?.matches(SECRET_FIELDS) && hasKeyboard())
        press.preventDefault();
    },
    options,
  );
  document.addEventListener(
    'pointerdown',
    ({ target }) => {
      // A tap selects the text of a field only if the field didn't have the focus, or if the user
      // has just submitted it. Otherwise, users want to continue where they were, for example after
      // copying a code in another window.
      pressedElement =
        target === document.activeElement && target !== submittedField ? null : target;
      // If the user taps selected text, the browser clears the selection after the click event. It
      // would then also clear the new selection that the click handler has made. To prevent this,
      // clear the old selection now.
      if (target === submittedField) submittedField?.setSelectionRange(0, 0);
      submittedField = undefined;
    },
    options,
  );
  document.addEventListener(
    'input',
    ({ target }) => {
      submittedField = undefined;
      // If the field is full, as after entering a PIN, select its text. Otherwise, the user
      // couldn't type anything.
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
      // Buttons inside a field, such as "Show password", submit nothing.
      if ((target as Element).closest('ion-button:not(ion-input *)'))
        selectFieldText(document.activeElement);
    },
    options,
  );
  document.addEventListener(
    'keydown',
    (key) => {
      if (key.key !== 'Enter' || key.defaultPrevented) return;
      selectFieldText(key.target);
    },
    options,
  );
}
