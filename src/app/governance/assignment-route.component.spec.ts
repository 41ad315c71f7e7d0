/*
 * Renders the route component with different workflows and checks the page itself: the approver
 * names before and after expanding, and the icon label of each step.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it } from 'vitest';
import { AssignmentRouteComponent } from './assignment-route.component';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  // Vitest runs a function returned from `beforeEach` as cleanup after each test, so the stored
  // address doesn't leak into the next one.
  return () => localStorage.clear();
});

const step = (userName: string, routeOrder: number, actionType = 2) => ({
  ...{ userName, routeOrder, actionType },
  comment: 'Because',
});

// Each row holds the test name, the workflows, and the names expected before and after the click.
// In the last row, Bea disappears on expanding because she is a second approver with order 1.
it.each([
  ['an empty route', [], [], []],
  ['a route without an approver', [step('N/A', 1)], [], []],
  ['a route with one approver', [step('Ann', 1)], ['Ann'], ['Ann']],
  [
    "several approvers in the server's order",
    [step('Ann', 1), step('Cid', 2), step('Bea', 1), step('N/A', 3)],
    ['Ann', 'Cid', 'Bea', 'N/A'],
    ['Ann', 'Cid', 'N/A'],
  ],
])('shows %s', (_, workflows, folded, expanded) => {
  const fixture = TestBed.createComponent(AssignmentRouteComponent);
  fixture.componentRef.setInput('workflows', workflows);
  const page = fixture.nativeElement as HTMLElement;
  const names = () => {
    fixture.detectChanges();
    return [...page.querySelectorAll('h3')].map((name) => name.textContent.trim());
  };
  expect(names()).toEqual(folded);
  // Without a button, nothing is clicked and both lists of names must be equal.
  page.querySelector<HTMLElement>('button[aria-expanded]')?.click();
  expect(names()).toEqual(expanded);
});

it('shows a result only for approvers who made a decision', () => {
  const fixture = TestBed.createComponent(AssignmentRouteComponent);
  // Types -1 and 2 stand for steps without a decision and get no icon. Type 7 shows that another
  // value counts as not approved.
  const workflows = [0, 1, 2, -1, 7].map((type) => step(`Type ${type}`, 1, type));
  fixture.componentRef.setInput('workflows', workflows);
  fixture.detectChanges();
  const steps = [...(fixture.nativeElement as HTMLElement).querySelectorAll('li')];
  expect(steps.map((each) => each.querySelector('ion-icon')?.ariaLabel)).toEqual([
    'Approved',
    'Not approved',
    undefined,
    undefined,
    'Not approved',
  ]);
});
