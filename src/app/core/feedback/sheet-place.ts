/*
 * Compares the room around a button to choose the sides an action sheet is fixed to, and passes
 * the result on as CSS variables, with one fade for both opening and closing.
 */
import { AnimationController } from '@ionic/angular/animation-controller';

const GAP = 4;
const animations = new AnimationController();

/**
 * Returns the options and styles that place an action sheet next to a button, on the side with more
 * room. Returns undefined on narrow pages.
 */
export function atButton(button: Element | null | undefined) {
  // A button that isn't rendered has no client rects, and its bounding rectangle would be all
  // zeros.
  if (!button?.getClientRects().length || !matchMedia('(min-width: 768px)').matches)
    return undefined;
  const { top, right, bottom, left } = button.getBoundingClientRect();
  const isBelow = innerHeight - bottom >= top;
  const isRightwards = innerWidth - right >= left;
  // The order is that of CSS `inset`: top, right, bottom, left. In a window of 1000 × 800, a
  // button from (50, 100) to (150, 140) gives `144px auto auto 50px` and a room of 648px.
  const sides = [
    isBelow && bottom + GAP,
    !isRightwards && innerWidth - right,
    !isBelow && innerHeight - top + GAP,
    isRightwards && left,
  ];
  return {
    options: {
      cssClass: 'at-button',
      enterAnimation: fadeSheet,
      leaveAnimation: (sheet: HTMLElement) => fadeSheet(sheet).direction('reverse'),
    },
    style: {
      '--place': sides.map((side) => (side === false ? 'auto' : `${side}px`)).join(' '),
      '--room': `${(isBelow ? innerHeight - bottom : top) - 3 * GAP}px`,
    },
  };
}

function fadeSheet(sheet: HTMLElement) {
  const fade = (part: string, to: string) =>
    animations.create().addElement(sheet.querySelector(part)!).fromTo('opacity', 0.01, to);
  return animations
    .create()
    .addElement(sheet)
    .duration(matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 120)
    .addAnimation([
      fade('ion-backdrop', 'var(--backdrop-opacity)'),
      fade('.action-sheet-wrapper', '1'),
    ]);
}
