// If a browser doesn't know a value of `autocomplete`, it returns an empty text instead.
const field = document.createElement('input');
field.autocomplete = 'one-time-code';

/**
 * Type of a field for a secret that isn't the user's own password, such as a PIN. Also set
 * `autocomplete="one-time-code"` and the class "masked".
 *
 * Firefox doesn't know `one-time-code`. It fills the user's own password into every field that has
 * ever had the type "password", and offers to save what the user enters there. So Firefox gets a
 * text field. In other browsers, "password" is better: screen readers don't read the text aloud,
 * and the keyboards of phones don't learn it.
 */
export const SECRET_TYPE = field.autocomplete ? 'password' : 'text';
