import { Component, CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ScrollToHideDirective } from './scroll-to-hide.directive';

@Component({
  imports: [ScrollToHideDirective],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `<div scrollToHide>Bar</div>
    <ion-content />`,
})
class ReadingPage {}

it('takes the bar away on the way down and brings it back on the way up', async () => {
  const fixture = TestBed.createComponent(ReadingPage);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const isGone = (currentY: number, deltaY: number) => {
    const detail = { currentY, deltaY };
    page.querySelector('ion-content')?.dispatchEvent(new CustomEvent('ionScroll', { detail }));
    TestBed.tick();
    return page.querySelector('div')?.classList.contains('folded');
  };

  expect(isGone(200, 200)).toBe(false);
  expect(isGone(900, 211)).toBe(true);
  expect(isGone(860, -40)).toBe(true);
  expect(isGone(840, -51)).toBe(false);
  expect(isGone(1100, 260)).toBe(true);
  expect(isGone(0, -10)).toBe(false);
});
