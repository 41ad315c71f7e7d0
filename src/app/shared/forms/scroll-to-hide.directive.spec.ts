/*
 * Sends invented scroll events to the directive and checks the bar's `maxHeight` after each one.
 * The calls of `scroll` build on each other, because the directive remembers whether the bar is
 * hidden.
 */
import { Component, EventEmitter } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { IonContent } from '@ionic/angular/ion-content';
import { expect, it, vi } from 'vitest';
import { ScrollToHideDirective } from './scroll-to-hide.directive';

@Component({
  imports: [ScrollToHideDirective],
  template: `<div [scrollToHide]="content">Bar</div>`,
})
class ReadingPage {
  readonly content: Pick<IonContent, 'ionScroll'> = {
    ionScroll: new EventEmitter() as IonContent['ionScroll'],
  };
}

it('takes the bar away on the way down and brings it back on the way up', async () => {
  const fixture = TestBed.createComponent(ReadingPage);
  await fixture.whenStable();
  const bar = (fixture.nativeElement as HTMLElement).querySelector('div')!;
  const scroll = async (currentY: number, deltaY: number, isHidden: boolean) => {
    fixture.componentInstance.content.ionScroll.emit({ detail: { currentY, deltaY } } as never);
    // The style is written later, not during the event. Without this wait, a step that expects no
    // change would pass before a wrong write could show up.
    await new Promise(requestAnimationFrame);
    await vi.waitFor(() => expect(bar.style.maxHeight).toBe(isHidden ? '0px' : ''));
  };

  await scroll(200, 200, false);
  // 211 is just above the limit of 210. Below, -40 is too little to bring the bar back, and -51 is
  // just enough.
  await scroll(900, 211, true);
  await scroll(860, -40, true);
  await scroll(840, -51, false);
  await scroll(1100, 260, true);
  // At the very top, the bar returns even after a small movement.
  await scroll(0, -10, false);
});
