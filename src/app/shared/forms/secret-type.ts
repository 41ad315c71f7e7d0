const field = document.createElement('input');
field.autocomplete = 'one-time-code';

/**
 * Type of a field that hides a secret other than the user's own password, such as a PIN. Combine it
 * with `autocomplete="one-time-code"`.
 *
 * Firefox doesn't know `one-time-code`. It fills the user's own password into every field that has
 * ever had the type "password", and offers to save what the user enters there. So in Firefox, the
 * type is "masked": browsers treat unknown types as text, and `ionic.scss` hides this text.
 */
export const SECRET_TYPE = (field.autocomplete ? 'password' : 'masked') as 'password';
