import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { of } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { LoadingOverlayComponent } from '../../core/feedback/loading-overlay.component';
import { LoadingService } from '../../core/feedback/loading.service';
import { eventually } from '../../core/testing/eventually.fixture';
import { ListPageComponent } from './list-page.component';
import { ListRowDirective } from './list-slots.directive';
import { selection } from './selection';
import { unpagedList } from './unpaged-list';

@Component({
  imports: [IonFooter, IonItem, ListPageComponent, ListRowDirective, LoadingOverlayComponent],
  host: { class: 'ion-page' },
  template: `
    <app-list-page rowNoun="berths" emptyText="No berths." [list]="list">
      <ion-item *listRow="let berth of list">
        @if (isBooking()) {
          <button (click)="chosen.toggle(berth)">{{ berth.name }}</button>
        } @else {
          {{ berth.name }}
        }
      </ion-item>
      <ion-footer [hidden]="!chosen.count()"><button>Book</button></ion-footer>
    </app-list-page>
    @if (loading.isLoaderShowing()) {
      <app-loading-overlay />
    }
  `,
})
class BerthsPage {
  readonly loading = inject(LoadingService);
  readonly search = signal('');
  readonly isBooking = signal(true);
  readonly load = vi.fn(() =>
    of(Array.from({ length: 5000 }, (_, id) => ({ id, name: `Berth ${id}` }))),
  );
  readonly list = unpagedList({
    query: () => 'all',
    load: () => this.load(),
    id: ({ id }) => id,
    text: ({ name }) => name,
    arrange: (berths) => berths.filter(({ name }) => name.includes(this.search())),
  });
  readonly chosen = selection(this.list.all, this.list.id);
}

async function open() {
  const fixture = TestBed.createComponent(BerthsPage);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const rows = () => [...element.querySelectorAll<HTMLElement>('ion-item button')];
  await eventually(() => expect(rows()[8].offsetHeight).toBeGreaterThan(0));
  return {
    page: fixture.componentInstance,
    element,
    rows,
    scroller: await element.querySelector('ion-content')!.getScrollElement(),
    count: () => element.querySelector('[role=status]')?.ariaLabel,
  };
}

/** Returns the top position of a row, once the rows around it are rendered and measured. */
async function restingTop(row: HTMLElement) {
  const tops: number[] = [];
  do {
    await new Promise((resolve) => setTimeout(resolve, 50));
    tops.unshift(row.getBoundingClientRect().top);
  } while (tops.length < 8 || tops.slice(0, 8).some((top) => top !== tops[0]));
  return tops[0];
}

describe('a list page whose rows are all loaded at once', () => {
  it('filters the rows without a server call, and scrolls to the top', async () => {
    const { page, element, rows, scroller, count } = await open();
    expect(count()).toBe('5000 berths');
    scroller.scrollTop = 20_000;
    await eventually(() => expect(rows()[0].innerText).not.toBe('Berth 0'));

    page.search.set('h 3');
    await eventually(() => expect(rows()[0].innerText).toBe('Berth 3'));
    expect(count()).toBe('1111 berths');
    page.search.set('quay');
    await eventually(() => expect(element.innerText).toContain('No berths.'));
    expect(page.load).toHaveBeenCalledOnce();
  });

  it('keeps its scroll position when a row is changed or removed', async () => {
    const { page, rows, scroller, count } = await open();
    scroller.scrollTop = 20_000;
    await eventually(() => expect(rows()[0].innerText).not.toBe('Berth 0'));
    const row = await eventually(() => {
      expect(rows().length).toBeGreaterThan(12);
      return rows()[8];
    });
    const before = await restingTop(row);
    page.list.update(page.list.rows()[1], { name: 'Dry dock' });
    page.list.remove(page.list.rows()[0]);
    await eventually(() => expect(count()).toBe('4999 berths'));
    expect(Math.abs((await restingTop(row)) - before)).toBeLessThan(5);
    expect(row.isConnected).toBe(true);
  });

  it("Tab reaches rows that aren't rendered yet, and Ctrl+End the footer", async () => {
    const { rows } = await open();
    rows()[0].focus();
    for (let presses = 0; presses < 40; presses++) await userEvent.tab();
    const item = document.activeElement?.closest('ion-item');
    expect(item?.innerText).toBe('Berth 40');
    expect([item?.ariaPosInSet, item?.ariaSetSize]).toEqual(['41', '5000']);

    await userEvent.keyboard('{Enter}');
    await userEvent.keyboard('{Control>}{End}{/Control}');
    expect(document.activeElement?.textContent).toBe('Book');
  }, 60_000);

  it('the list is focusable while its rows have no controls, so that keys scroll it', async () => {
    const { page, element } = await open();
    page.isBooking.set(false);
    const list = await eventually(() => {
      const found = element.querySelector<HTMLElement>('ion-list[tabindex="0"]');
      return found ?? expect.fail();
    });
    await userEvent.tab();
    expect(document.activeElement).toBe(list);

    page.isBooking.set(true);
    await eventually(() => expect(element.querySelector('app-long-list button')).toBeTruthy());
    expect(document.activeElement).toBe(list);
    await userEvent.tab();
    await eventually(() => expect(list.hasAttribute('tabindex')).toBe(false));
  });

  it('ignores taps while the loading overlay is visible, but not before or after', async () => {
    const { page, element, rows } = await open();
    const chosen = () => page.chosen.selected().map(({ id }) => id);
    const cover = page.loading.showLoader();
    rows()[1].click();
    rows()[2].dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }));
    expect(chosen()).toEqual([1]);

    await eventually(() => {
      const overlay = element.querySelector('app-loading-overlay')!;
      expect(getComputedStyle(overlay).visibility).toBe('visible');
    });
    rows()[3].click();
    expect(chosen()).toEqual([1]);
    page.loading.dismissLoader(cover);
    rows()[4].click();
    expect(chosen()).toEqual([1, 4]);
  });
});
