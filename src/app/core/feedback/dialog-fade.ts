import { AnimationController } from '@ionic/angular/animation-controller';

const animations = new AnimationController();

/** Animation that opens a dialog. The dialog fades in without moving. */
export function fadeDialog(dialog: HTMLElement) {
  const parts = dialog.shadowRoot!;
  const calm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  const backdrop = animations
    .create()
    .addElement(parts.querySelector('ion-backdrop')!)
    .fromTo('opacity', 0.01, 'var(--backdrop-opacity)')
    .beforeStyles({ 'pointer-events': 'none' })
    .afterClearStyles(['pointer-events']);
  const card = animations
    .create()
    .addElement(Array.from(parts.querySelectorAll('.modal-wrapper, .modal-shadow')))
    .beforeStyles({ transform: 'none' })
    .fromTo('opacity', 0, 1);
  return animations
    .create()
    .addElement(dialog)
    .duration(calm ? 0 : 160)
    .easing('ease-out')
    .addAnimation([backdrop, card]);
}
