import { afterNextRender, ElementRef, inject } from '@angular/core';

/** Puts the cursor into the first field of a step that appears. Call it while the step is being constructed. */
export function focusField() {
  const { nativeElement: step } = inject<ElementRef<HTMLElement>>(ElementRef);
  afterNextRender(() => {
    const field = step.querySelector<HTMLIonInputElement>('ion-input');
    void field?.getInputElement().then((input) => input.focus());
  });
}
