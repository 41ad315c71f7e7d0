import { afterNextRender, ElementRef, inject } from '@angular/core';

/** Takes the keyboard to a step that appears, into its first field if it has one. Call it while the step is being constructed. */
export function focusField() {
  const { nativeElement: step } = inject<ElementRef<HTMLElement>>(ElementRef);
  afterNextRender(() => {
    const fields = Array.from(step.querySelectorAll('ion-input'));
    const field = fields.find(({ readonly }) => !readonly);
    if (field) return void field.getInputElement().then((input) => input.focus());
    step.tabIndex = -1;
    step.focus();
  });
}
