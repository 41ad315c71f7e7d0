/*
 * Operates `CompanyComponent` through DOM events on a simulated clock, because its behavior
 * depends on how much time passes between inputs. The tests check that a lookup is dropped when
 * the text changes, and that a password typed into the wrong field is masked while ordinary
 * corrections stay readable.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LoginUserForm } from '../login-user-form';
import { CompanyComponent } from './company.component';

// The fake clock has to be installed before the component is created, so that its timers and time
// readings use it from the start.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function openStep() {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  const fixture = TestBed.createComponent(CompanyComponent, {
    bindings: [inputBinding('userForm', () => new LoginUserForm())],
  });
  fixture.detectChanges();
  const step = fixture.nativeElement as HTMLElement;
  const field = step.querySelector('ion-input');
  // Imitates the event of `ion-input`, which carries the text in `detail.value`.
  const type = (value: string) =>
    field?.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
  const enter = () => step.querySelector('form')?.dispatchEvent(new Event('submit'));
  // Renders first, because the class follows the component's state only after change detection.
  // Without a field, the result is undefined, so expecting false fails as well.
  const isMasked = () => {
    fixture.detectChanges();
    return field?.classList.contains('masked');
  };
  return { type, enter, isMasked, servers: TestBed.inject(HttpTestingController) };
}

it('cancels the request for the previous text as soon as the text changes', () => {
  const { type, servers } = openStep();

  type('Harbor');
  // Enough time for the lookup to be sent. No time passes after the second input, so the
  // cancellation has to be immediate and not wait for the next lookup.
  vi.advanceTimersByTime(700);
  const lookUp = servers.expectOne(({ url }) => url.endsWith('/get-domains'));
  type('Harborline');
  expect(lookUp.cancelled).toBe(true);
});

it('masks a password that is pasted right after the username', () => {
  const { type, isMasked } = openStep();
  // The clock hasn't moved since the step opened, which is what makes this input count as pasted
  // right after the username.
  type('Harbor!2023');
  expect(isMasked()).toBe(true);
});

// The first text is the company name with a password appended to it, and the second differs from
// the name by one letter.
it.each([
  { what: 'masks a password', typed: 'HarborHarbor!2023', masked: true },
  { what: 'leaves a correction readable', typed: 'Harbour', masked: false },
])('$what after Enter, while the company is still being looked up', ({ typed, masked }) => {
  const { type, enter, isMasked } = openStep();
  // Lets some time pass after opening, so that "Harbor" isn't taken for a pasted password as in
  // the previous test.
  vi.advanceTimersByTime(1000);
  type('Harbor');
  enter();
  expect(isMasked()).toBe(false);
  // No reply is ever given to the lookup, so it is still pending when the text changes.
  vi.advanceTimersByTime(2000);
  type(typed);
  expect(isMasked()).toBe(masked);
});
