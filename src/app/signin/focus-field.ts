import { afterNextRender, ElementRef, inject } from '@angular/core';

/**
 * Takes the keyboard to a step that appears: into its first field if it has one, and to its button where that `isKnown`
 * already. Among options, the chosen one tells a reader more than their group. Call it while the step is being constructed.
 */
export function focusField(isFilledIn = () => false) {
  const { nativeElement: step } = inject<ElementRef<HTMLElement>>(ElementRef);
  afterNextRender(() => {
    const fields = Array.from(step.querySelectorAll('ion-input'));
    const field = fields.find(({ readonly }) => !readonly);
    const button = isFilledIn() ? step.querySelector('ion-button[type=submit]') : null;
    if (field) {
      return void field
        .getInputElement()
        .then((input) => (button?.shadowRoot?.querySelector('button') ?? input).focus());
    }
    const chosen = step.querySelector<HTMLElement>('input:checked');
    if (!chosen) step.tabIndex = -1;
    (chosen ?? step).focus();
  });
}
