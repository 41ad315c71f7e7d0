import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonContent } from '@ionic/angular/ion-content';
import { describe, expect, it } from 'vitest';
import { LongListComponent } from './long-list.component';

@Component({
  imports: [IonContent, LongListComponent],
  template: `
    <ion-content style="height: 300px">
      <app-long-list [rows]="rows()" [rowId]="id" [rowText]="text" [rowHeight]="40 * zoom()">
        <ng-template let-row>
          <div tabindex="0" [style.height.px]="(30 + (row % 4) * 20) * zoom()">
            {{ row }}
          </div>
        </ng-template>
      </app-long-list>
      <p style="height: 100px">Loading</p>
    </ion-content>
  `,
})
class ThousandsPage {
  readonly rows = signal(Array.from({ length: 3000 }, (_, index) => index));
  readonly zoom = signal(1);
  readonly id = (row: number) => row;
  readonly text = String;
}

async function open() {
  const fixture = TestBed.createComponent(ThousandsPage);
  await fixture.whenStable();
  const content = (fixture.nativeElement as HTMLElement).querySelector('ion-content')!;
  const scroller = await content.getScrollElement();
  const built = () => [...content.querySelectorAll<HTMLElement>('[tabindex]')];
  const fromTop = (row: Element) =>
    row.getBoundingClientRect().top - scroller.getBoundingClientRect().top;

  /** Waits until nothing has moved for three frames. */
  async function settled() {
    let before = '';
    for (let calm = 0; calm < 3;) {
      await new Promise(requestAnimationFrame);
      await fixture.whenStable();
      const now = String([scroller.scrollTop, ...built().map(fromTop)]);
      calm = now === before ? calm + 1 : 0;
      before = now;
    }
  }
  async function scrollTo(top: number) {
    scroller.scrollTop = top;
    await settled();
    return built().find((row) => fromTop(row) > 0)!;
  }
  await settled();
  return { page: fixture.componentInstance, content, scroller, built, fromTop, settled, scrollTo };
}

describe('a long list', () => {
  it('renders only the rows near the screen, up to the last row', async () => {
    const { scroller, built, scrollTo } = await open();
    await scrollTo(60_000);
    // The rows are higher than expected, so the list grows at its end.
    await scrollTo(scroller.scrollHeight);
    expect(built().at(-1)?.innerText).toBe('2999');
    expect(scroller.scrollTop + scroller.clientHeight).toBeCloseTo(scroller.scrollHeight, 0);
    expect(built().length).toBeLessThan(60);
    expect(Number(built()[0].innerText)).toBeGreaterThan(2900);
  });

  it('scrolls by the right distance even if rows above are higher than estimated', async () => {
    const { scroller, fromTop, scrollTo } = await open();
    const row = await scrollTo(60_000);
    const before = fromTop(row);
    await scrollTo(scroller.scrollTop - 250);
    expect(fromTop(row)).toBeCloseTo(before + 250, 0);
  });

  it.each([200, 3000])('contains the texts of all %i rows in the right order', async (count) => {
    const { page, content, settled, scrollTo } = await open();
    page.rows.update((rows) => rows.slice(0, count));
    await settled();
    await scrollTo(4000);
    expect(content.innerText.match(/\d+/g)).toEqual(page.rows().map(String));
  });

  it("lets the browser's search reach each match", async () => {
    const { page, scroller, settled } = await open();
    page.rows.update((rows) => rows.slice(0, 200));
    await settled();
    const found = new Set<string>();
    const browser = window as unknown as { find: (text: string) => boolean };
    while (browser.find('19')) {
      const match = getSelection()!.getRangeAt(0);
      found.add(match.startContainer.textContent!.trim());
      // Headless browsers don't scroll to the match.
      scroller.scrollTop += match.getBoundingClientRect().top - 100;
      await settled();
    }
    expect([...found].join()).toBe('19,119,190,191,192,193,194,195,196,197,198,199');
  });

  it('keeps its scroll position when rows above are removed', async () => {
    const { page, fromTop, settled, scrollTo } = await open();
    const row = await scrollTo(60_000);
    const before = fromTop(row);
    page.rows.update((rows) => rows.slice(100));
    await settled();
    expect(fromTop(row)).toBeCloseTo(before, 0);
  });

  it('still shows the same rows when most rows are removed, including the top one', async () => {
    const { page, built, fromTop, settled, scrollTo } = await open();
    await scrollTo(60_000);
    const [first, second] = built().filter((row) => fromTop(row) > 0);
    const kept = Number(second.innerText);
    expect(Number(first.innerText)).toBe(kept - 1);
    page.rows.update((rows) => rows.filter((row) => row % 5 === kept % 5));
    await settled();
    expect(second.isConnected).toBe(true);
    expect(fromTop(second)).toBeGreaterThan(-100);
    expect(fromTop(second)).toBeLessThan(200);
  });

  it("doesn't scroll when rows are added at the end", async () => {
    const { page, scroller, fromTop, settled, scrollTo } = await open();
    await scrollTo(scroller.scrollHeight);
    const row = await scrollTo(scroller.scrollHeight);
    const before = fromTop(row);
    page.rows.update((rows) => [...rows, ...rows.slice(0, 20).map((each) => each + 3000)]);
    await settled();
    expect(fromTop(row)).toBeCloseTo(before, 0);
  });

  it('keeps a row in place that the user expands at the end of the list', async () => {
    const { scroller, built, fromTop, settled, scrollTo } = await open();
    await scrollTo(scroller.scrollHeight);
    const row = built().at(-2)!;
    const before = fromTop(row);
    row.style.height = '200px';
    await settled();
    expect(fromTop(row)).toBeCloseTo(before, 0);
  });

  it.each([3, 0.5])('still shows the same rows when all become %f times as high', async (zoom) => {
    const { page, fromTop, settled, scrollTo } = await open();
    const row = await scrollTo(110_000);
    page.zoom.set(zoom);
    await settled();
    expect(row.isConnected).toBe(true);
    expect(Math.abs(fromTop(row))).toBeLessThan(300);
  });

  it('keeps its scroll position while its page is hidden', async () => {
    const { content, fromTop, settled, scrollTo } = await open();
    const row = await scrollTo(60_000);
    const before = fromTop(row);
    for (const isBelow of [true, false]) {
      content.hidden = isBelow;
      await settled();
    }
    expect(fromTop(row)).toBe(before);
  });

  it('keeps the focused row and the next one in the DOM after scrolling far away', async () => {
    const { built, scrollTo } = await open();
    const [, , focused, next] = built();
    focused.focus();
    await scrollTo(60_000);
    expect(document.activeElement).toBe(focused);
    expect(next.isConnected).toBe(true);
  });
});
