export type Direction = 'top' | 'bottom' | 'left' | 'right';

const GAP = 8;

/**
 * Places a tooltip on the given side of an element, or on the opposite side if the window has no
 * room there. Also sets the position of the tooltip's arrow.
 */
export function placeTip(tip: HTMLElement, at: DOMRect, direction: Direction) {
  const { offsetWidth: width, offsetHeight: height } = tip;
  const [middleX, middleY] = [at.left + at.width / 2, at.top + at.height / 2];
  const isSideways = direction === 'left' || direction === 'right';
  const x = isSideways
    ? positionNextTo(at.left, at.right, width, innerWidth, direction === 'left')
    : clamp(middleX - width / 2, GAP, innerWidth - width - GAP);
  const y = isSideways
    ? clamp(middleY - height / 2, GAP, innerHeight - height - GAP)
    : positionNextTo(at.top, at.bottom, height, innerHeight, direction === 'top');
  tip.style.left = `${x}px`;
  tip.style.top = `${y}px`;
  tip.style.setProperty('--arrow-x', `${clamp(middleX - x, 0, width)}px`);
  tip.style.setProperty('--arrow-y', `${clamp(middleY - y, 0, height)}px`);
}

function positionNextTo(start: number, end: number, size: number, room: number, isBefore: boolean) {
  const [before, after] = [start - GAP - size, end + GAP];
  return before >= 0 && (isBefore || after + size > room) ? before : after;
}

function clamp(value: number, least: number, most: number) {
  return Math.max(least, Math.min(value, most));
}
