import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { ListEndComponent } from './list-end.component';
import { pagedList } from './paged-list';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it.each([
  { sightings: [false, true], rows: [1, 2] },
  { sightings: [true, false], rows: [1] },
  { sightings: [true], isWaiting: true, rows: [1] },
])('with $sightings, and hidden: $isWaiting, loads the pages $rows', (listCase) => {
  const { sightings, isWaiting = false, rows } = listCase;
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const observers = new Map<Element, (entries: object[]) => void>();
  vi.stubGlobal('IntersectionObserver', function (tell: (entries: object[]) => void) {
    return { observe: (target: Element) => observers.set(target, tell), disconnect() {} };
  });
  const list = TestBed.runInInjectionContext(() =>
    pagedList({
      query: () => 'all',
      load: (_, pageNumber) => of({ rows: [pageNumber], maxPageNumber: 3 }),
      id: (row) => row,
    }),
  );
  const fixture = TestBed.createComponent(ListEndComponent);
  fixture.componentRef.setInput('list', list);
  fixture.componentRef.setInput('emptyText', '');
  fixture.componentRef.setInput('isWaiting', isWaiting);
  TestBed.tick();

  const tell = observers.get(fixture.nativeElement as Element);
  tell?.(sightings.map((isIntersecting) => ({ isIntersecting })));
  vi.advanceTimersByTime(1000);
  expect(list.rows()).toEqual(rows);
});
