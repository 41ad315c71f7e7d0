/*
 * Renders a help popover inside a clipping row and checks by hit testing that its whole tooltip is
 * visible, then that destroying the row also removes the tooltip.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { HelpPopoverComponent } from './help-popover.component';

/**
 * `contain: paint` clips descendants at the row's edge, even those with a fixed position, so a
 * tooltip left inside the row would be cut off.
 */
@Component({
  selector: 'app-row',
  imports: [HelpPopoverComponent],
  template: `<div style="position: fixed; top: 0; left: 0; height: 20px; contain: paint">
    <app-help-popover [message]="'One\\nTwo'">?</app-help-popover>
  </div>`,
})
class RowComponent {}

it('shows the complete tooltip at the corner of a clipped row, and removes it with the row', () => {
  const fixture = TestBed.createComponent(RowComponent);
  fixture.detectChanges();
  document.querySelector('app-help-popover')!.dispatchEvent(new Event('mouseenter'));
  const tip = document.querySelector<HTMLElement>('.tip')!;
  expect(tip.innerText).toBe('One\nTwo');

  // `elementFromPoint` skips elements with `pointer-events: none`, which the tooltip's styles set.
  tip.style.pointerEvents = 'auto';
  const { left, top, right, bottom } = tip.getBoundingClientRect();
  expect(document.elementFromPoint(left + 6, top + 6)).toBe(tip);
  expect(document.elementFromPoint(right - 6, bottom - 6)).toBe(tip);

  fixture.destroy();
  expect(document.querySelector('body > .tip')).toBeNull();
});
