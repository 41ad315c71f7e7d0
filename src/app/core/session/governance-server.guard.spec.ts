/*
 * Runs the guard against a fake HTTP backend and checks its answer and any error alert, with and
 * without a governance address in the menu response.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { UtilityService } from '../feedback/utility.service';
import { MenuId } from '../constants/menu-ids';
import { governanceServerGuard } from './governance-server.guard';

beforeEach(() => {
  // `SessionState` reads the server addresses from storage when it's constructed, so storage must
  // be filled before anything is injected.
  localStorage.setItem('baseUrl', 'https://main');
  return () => localStorage.clear();
});

it.each([
  ['the page opens once the address has loaded', 'https://governance', 'true', undefined],
  ['the main menu opens if there is no address', undefined, '/mainmenu', 'There is none.'],
])('%s', (_, alternativeUrl, outcome, text) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  const told = vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
  const answers: string[] = [];
  // `String` turns `true` into 'true' and the redirect's `UrlTree` into '/mainmenu', so one text
  // comparison covers both rows.
  TestBed.runInInjectionContext(governanceServerGuard('There is none.')).subscribe((answer) =>
    answers.push(String(answer)),
  );
  const entry = { mobileMenuItem: MenuId.AG3_CAMPAIGN, userIsAuthorized: true, alternativeUrl };
  const [menu] = TestBed.inject(HttpTestingController).match(() => true);
  // The guard must not answer before the menu response arrives.
  expect(answers).toEqual([]);
  // A null entry in the response must not block the page.
  menu.flush({ authorizationEntries: [null, entry] });
  // Without an alert, `lastCall` is undefined, which matches the first row's `text`.
  expect([answers, told.mock.lastCall?.[0]]).toEqual([[outcome], text]);
});
