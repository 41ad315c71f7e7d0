import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { LongListComponent } from './long-list.component';
import { eventually } from '../../core/testing/eventually.fixture';

@Component({
  imports: [LongListComponent],
  template: `
    <div style="height: 300px; overflow: auto">
      <app-long-list [rows]="rows" [rowHeight]="30">
        <ng-template let-row let-index="index">
          <p style="height: 30px; margin: 0">{{ row }} at {{ index }}</p>
        </ng-template>
      </app-long-list>
    </div>
  `,
})
class ThousandsPage {
  readonly rows = Array.from({ length: 3000 }, (_, index) => `Row ${index}`);
}

it('makes only the rows near the screen, and keeps the room for the others', async () => {
  const fixture = TestBed.createComponent(ThousandsPage);
  await fixture.whenStable();
  const scroller = (fixture.nativeElement as HTMLElement).querySelector('div')!;
  const rows = () => [...scroller.querySelectorAll('p')];
  expect(rows()[0].textContent).toBe('Row 0 at 0');
  expect(scroller.scrollHeight).toBe(90_000);

  scroller.scrollTop = 90_000;
  await eventually(() => expect(rows().at(-1)?.textContent).toBe('Row 2999 at 2999'));
  expect(rows().length).toBeLessThan(200);
});
