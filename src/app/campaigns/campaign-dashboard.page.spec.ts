/*
 * Runs the dashboard against a fake HTTP server and checks what its rows, error alert and
 * navigation do when the counts load, are refused or can't be reached. Each test calls `open`,
 * then answers requests by path and reads the rows as plain text. Leaving the page and coming back
 * is simulated with Ionic's lifecycle events.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { UtilityService } from '../core/feedback/utility.service';
import { CampaignDashboardPage } from './campaign-dashboard.page';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideIonicAngular()],
  });
  // Vitest runs the returned function after each test, so the stored URLs don't leak into other
  // tests.
  return () => localStorage.clear();
});

function open() {
  const fixture = TestBed.createComponent(CampaignDashboardPage);
  const server = TestBed.inject(HttpTestingController);
  const page = fixture.nativeElement as HTMLElement;
  document.body.append(page);
  const errorAlert = vi
    .spyOn(TestBed.inject(UtilityService), 'displayErrorAlert')
    .mockResolvedValue();
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  return {
    errorAlert,
    navigate,
    // The first tick lets the page send its request, because `expectOne` fails if there is none
    // yet. The second one renders the answer.
    answer: (path: string, body: object, status = 200) => {
      TestBed.tick();
      server.expectOne(`https://governance${path}`).flush(body, { status, statusText: '-' });
      TestBed.tick();
    },
    comeBack: () => {
      for (const type of ['ionViewWillLeave', 'ionViewWillEnter'])
        page.dispatchEvent(new Event(type));
    },
    rows: () => [...page.querySelectorAll('ion-item')].map((row) => row.textContent.trim()),
  };
}

const counts = (...pairs: [campaignStatus: number, count: number][]) => ({
  result: pairs.map(([campaignStatus, count]) => ({ campaignStatus, count })),
});

it('reloads the counts on each visit, and keeps the previous ones if that fails', () => {
  const { answer, comeBack, rows, errorAlert, navigate } = open();
  answer('/UserPermissions', {}, 500);
  // A count of 0 is displayed as no number, as with status 2, and status 9 is ignored because no
  // row has it.
  answer('/Campaign/count', counts([0, 2], [4, 48], [2, 0], [9, 1]));
  const first = ['Scheduled2', 'In Process', 'Paused', 'Cancelled', 'Snapshot Failed', 'Closed48'];
  expect(rows()).toEqual(first);

  comeBack();
  // A refusal with a message keeps the page open with the old counts, while the 502 in the next
  // test leads back to the menu.
  answer('/Campaign/count', { message: 'Counting is off.' }, 403);
  expect([rows().slice(-6), errorAlert.mock.lastCall?.[0]]).toEqual([first, 'Counting is off.']);
  expect(navigate).not.toHaveBeenCalled();

  comeBack();
  answer('/Campaign/count', counts([1, 3]));
  expect(rows().slice(-6)).toEqual([
    'Scheduled',
    'In Process3',
    'Paused',
    'Cancelled',
    'Snapshot Failed',
    'Closed',
  ]);
});

it("returns to the menu if the server isn't available", () => {
  const { answer, errorAlert, navigate } = open();
  answer('/Campaign/count', {}, 502);
  expect(errorAlert.mock.lastCall?.[0]).toBe('Campaign module is not available yet.');
  expect(navigate).toHaveBeenCalledWith('/mainmenu');
});
