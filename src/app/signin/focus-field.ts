import { afterNextRender, ElementRef, inject } from '@angular/core';

/**
 * Focuses a sign-in step when it appears: its text field, or the submit button if `isFilledIn`
 * returns true. Without a text field, focuses the selected option, so that screen readers announce
 * that option instead of the whole group. Call it in the injection context of the step.
 */
export function focusField(isFilledIn = () => false) {
  const { nativeElement: step } = inject<ElementRef<HTMLElement>>(ElementRef);
  afterNextRender(() => {
    const fields = Array.from(step.querySelectorAll('ion-input'));
    const field = fields.find(({ readonly }) => !readonly);
    const button = isFilledIn() ? step.querySelector('ion-button[type=submit]') : null;
    const selectedOption = field ? null : step.querySelector<HTMLElement>('input:checked');
    // Focus the step itself until its field has loaded. Otherwise, its nearest button would get the
    // focus, and characters that the user types in the meantime would be lost.
    if (!selectedOption) step.tabIndex = -1;
    (selectedOption ?? step).focus();
    void field
      ?.getInputElement()
      .then((input) => (button?.shadowRoot?.querySelector('button') ?? input).focus());
  });
}
