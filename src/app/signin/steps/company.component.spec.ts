import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LoginUserForm } from '../login-user-form';
import { CompanyComponent } from './company.component';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('takes no answer for a former text, not even in the pause before the next look-up', () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  const fixture = TestBed.createComponent(CompanyComponent, {
    bindings: [inputBinding('userForm', () => new LoginUserForm())],
  });
  fixture.detectChanges();
  const field = (fixture.nativeElement as HTMLElement).querySelector('ion-input');
  const type = (value: string) =>
    field?.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
  const servers = TestBed.inject(HttpTestingController);

  type('Harbor');
  vi.advanceTimersByTime(700);
  const lookUp = servers.expectOne(({ url }) => url.endsWith('/get-domains'));
  type('Harborline');
  expect(lookUp.cancelled).toBe(true);
});
