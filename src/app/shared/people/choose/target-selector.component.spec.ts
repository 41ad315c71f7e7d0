import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { UserPage } from '../../../core/api/users/lcm.service';
import { CacheBucket, CacheService } from '../../../core/cache/cache.service';
import { Refusal } from '../../../core/http/refusal';
import { openView } from '../people.fixture';
import {
  TargetSelectorComponent,
  type TargetPick,
  type TargetQuery,
} from './target-selector.component';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

const connectorList = [4, 9].map((connectorID) => ({ connectorID, connectorName: 'System' }));

function open() {
  const asked: (TargetQuery & { reply: Subject<UserPage> })[] = [];
  const search = (query: TargetQuery) => {
    const reply = new Subject<UserPage>();
    asked.push({ ...query, reply });
    return reply;
  };
  const { view, fixture, http } = openView(TargetSelectorComponent, { search, debounceTime: 700 });
  const page = fixture.nativeElement as HTMLElement;
  TestBed.tick();
  const systems = http.expectOne(({ url }) => url.endsWith('/api/connectors'));
  const type = (value: string, pause = 700) => {
    page
      .querySelector('ion-input')!
      .dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
    vi.advanceTimersByTime(pause);
    TestBed.tick();
  };
  const find = (at: number, userId: string) => {
    asked[at].reply.next({ userList: [{ domain: 'HARBOR', userId }], maxPageNumber: 1 });
    TestBed.tick();
  };
  return { view, page, systems, asked, type, find };
}

it('searches for the last text, once typing has paused and the systems are loaded', () => {
  const { page, systems, asked, type, find } = open();
  type('h', 699);
  type('hu');
  expect(asked).toEqual([]);
  systems.flush({ responseCode: 0, connectorList });
  TestBed.tick();
  type('iris');
  expect(asked).toMatchObject([
    { text: 'hu', connectorId: 4 },
    { text: 'iris', connectorId: 4 },
  ]);
  find(1, 'iris.jung');
  find(0, 'hugo.ivy');
  expect([...page.querySelectorAll('h3')].map((name) => name.textContent)).toEqual([
    'HARBOR/iris.jung',
  ]);
});

it('emits the system on which the user was found, and clears the cached cards', () => {
  const { view, page, systems, type, find } = open();
  const cache = TestBed.inject(CacheService);
  cache.setItem(CacheBucket.USER_SUMMARY, 'card', { data: 'locked' });
  const picks: TargetPick[] = [];
  view.picked.subscribe((pick) => picks.push(pick));
  systems.flush({ responseCode: 0, connectorList });
  type('hugo');
  find(0, 'hugo.ivy');
  view.connectorId.set(9);
  TestBed.tick();
  page.querySelector('ion-item')?.click();
  expect(picks).toMatchObject([{ connectorId: 4, user: { userId: 'hugo.ivy' } }]);
  expect(cache.getItem(CacheBucket.USER_SUMMARY, 'card')).toBeUndefined();
});

it('shows the error message if a search fails', () => {
  const { page, systems, asked, type } = open();
  systems.flush({ responseCode: 0, connectorList });
  type('hugo');
  asked[0].reply.error(new Refusal('The directory is away.'));
  TestBed.tick();
  expect(page.querySelector('app-list-end p')?.textContent).toBe('The directory is away.');
});

it('ignores null entries in the list of systems', () => {
  const { view, systems } = open();
  systems.flush({ responseCode: 0, connectorList: [null, ...connectorList] });
  expect(view.systems()).toHaveLength(2);
});
