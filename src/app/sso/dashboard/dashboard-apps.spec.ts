/*
 * Checks which state `DashboardApps` keeps when lists are replaced, applications are launched and
 * launches are undone. Each test gets a new instance with the same two applications. Opened IDs
 * are also written to `localStorage`, so it has to be emptied between tests.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';
import { appOf, joinedAppNames } from '../apps.fixture';
import { DashboardApps } from './dashboard-apps';

const [payroll, wiki] = [appOf('Payroll', { Tags: 'hr' }), appOf('Wiki')];
const open = () => joinedAppNames(shown.appsData().filter((app) => app.visited));
let shown: DashboardApps;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [DashboardApps] });
  shown = TestBed.inject(DashboardApps);
  shown.setApps([payroll, wiki]);
  // Vitest runs the returned function after each test.
  return () => localStorage.clear();
});

it('keeps the active tag and the opened applications when a new list arrives', () => {
  shown.sortMyTags('hr', true);
  shown.markLaunched(payroll.Id);
  const takeBack = shown.markLaunched(wiki.Id);
  shown.setApps([payroll, wiki, appOf('Travel')]);
  expect([joinedAppNames(shown.list()), shown.myTagName(), open()]).toEqual([
    'Payroll',
    '>hr',
    'Payroll Wiki',
  ]);

  // Wiki wasn't open before its launch, so undoing it removes only that mark and leaves Payroll
  // open.
  takeBack();
  expect(open()).toBe('Payroll');
  shown.clearAllFilters();
  expect(joinedAppNames(shown.list())).toBe('Payroll Travel Wiki');
});

it('does not move the tile of a launched application until the user sorts the list', () => {
  const order = () => joinedAppNames(shown.list());
  shown.markLaunched(wiki.Id);
  expect(order()).toBe('Payroll Wiki');
  shown.sortApplications();
  expect(order()).toBe('Wiki Payroll');
});

it('stores nothing for the next user if a launch fails because of a logout', () => {
  shown.markLaunched(wiki.Id);
  // The second launch finds Wiki already open, so its undo function would store the ID again if
  // the list still contained Wiki.
  const takeBack = shown.markLaunched(wiki.Id);
  localStorage.clear();
  // The empty list is what makes `setOpened` return before it writes to the storage.
  shown.setApps([]);
  takeBack();
  shown.setApps([wiki]);
  expect(open()).toBe('');
});
