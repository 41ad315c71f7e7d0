import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonContent } from '@ionic/angular/ion-content';
import { expect, it } from 'vitest';
import { ScrollToHideDirective } from './scroll-to-hide.directive';

@Component({
  imports: [IonContent, ScrollToHideDirective],
  template: `<header><div style="padding: 8px" [scrollToHide]="content">Bar</div></header>
    <ion-content #content />`,
})
class ReadingPage {}

async function open() {
  const fixture = TestBed.createComponent(ReadingPage);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const bar = page.querySelector('div')!;
  const content = page.querySelector('ion-content')!;
  const scroller = await content.getScrollElement();
  const isGone = (currentY: number, deltaY: number) => {
    const detail = { currentY, deltaY };
    content.dispatchEvent(new CustomEvent('ionScroll', { detail }));
    TestBed.tick();
    for (const folding of bar.getAnimations()) folding.finish();
    return bar.offsetHeight === 0;
  };
  const point = (type: 'mousedown' | 'mouseup') =>
    scroller.dispatchEvent(new MouseEvent(type, { bubbles: true, composed: true }));
  return { isGone, point };
}

it('hides the bar when the user scrolls down, and shows it again when they scroll up', async () => {
  const { isGone } = await open();
  expect(isGone(200, 200)).toBe(false);
  expect(isGone(900, 211)).toBe(true);
  expect(isGone(860, -40)).toBe(true);
  expect(isGone(840, -51)).toBe(false);
  expect(isGone(1100, 260)).toBe(true);
  expect(isGone(0, -10)).toBe(false);
});

it('only shows the bar at the top while the user drags the scrollbar', async () => {
  const { isGone, point } = await open();
  point('mousedown');
  expect(isGone(900, 900)).toBe(false);
  point('mouseup');
  expect(isGone(1200, 300)).toBe(true);
  point('mousedown');
  expect(isGone(300, -900)).toBe(true);
  expect(isGone(0, -1200)).toBe(false);
});
