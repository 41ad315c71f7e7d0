/*
 * Tests what the results page advises after a password change, and what it keeps when the user
 * continues. A helper turns a list of result codes into stored systems and results, then opens the
 * page on them. The tests read the advice from the page, or press "Continue" and check the address
 * and the remaining selection.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter, Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { expect, it } from 'vitest';
import { ReturnCode } from '../core/constants/return-codes';
import { resetStorage } from '../core/testing/device.fixture';
import { ConnectorsResultPage } from './connectors-result.page';
import { OwnAccountsService } from './own-accounts.service';

/**
 * Takes every address, so leaving the results page succeeds without the real pages.
 */
@Component({ template: '' })
class PasswordPage {}

/** Opens the results of a password change on two systems, as after a reload. */
async function openResults(resultCodes: number[]) {
  // The position of a code becomes the id of its system: the codes for a timeout and a success
  // give systems 0 and 1.
  const systems = resultCodes.map((resultCode, connectorId) => ({ connectorId, resultCode }));
  // Both lists share the ids, because the page drops results without a matching system. The user
  // id matters too: a system without an account is left out of the refusals unless the user signs
  // in with it.
  resetStorage({
    baseUrl: 'https://main.test',
    khConnectors: JSON.stringify(
      systems.map(({ connectorId }) => ({ connectorId, systemUserUserId: 'anna.reed' })),
    ),
    khConnectorResults: JSON.stringify(systems),
  });
  // With "change", the special advice for being locked out after "forgot" doesn't apply.
  const paramMap = convertToParamMap({ 'sub-module': 'change' });
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', component: PasswordPage }]),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap } } },
    ],
  });
  const fixture = TestBed.createComponent(ConnectorsResultPage);
  // Called by hand, since no Ionic outlet does it here. It loads the results that the page
  // renders.
  fixture.componentInstance.ionViewWillEnter();
  await fixture.whenStable();
  return fixture.nativeElement as HTMLElement;
}

// "Try again." needs each system to have failed without checking the password. One real refusal
// among them asks for a different password, and one success removes the advice.
it.each([
  ['Choose a different password.', [ReturnCode.PASSWORD_CHANGE_FAILED, ReturnCode.INTERNAL_ERROR]],
  ['Choose a different password.', [ReturnCode.UNKNOWN_FAILURE, ReturnCode.SERVER_TIMED_OUT]],
  ['Try again.', [ReturnCode.INTERNAL_ERROR, ReturnCode.INTERNAL_ERROR]],
  ['Try again.', [ReturnCode.SERVER_TIMED_OUT, ReturnCode.REMOTE_SERVER_UNAVAILABLE]],
  ['', [ReturnCode.PASSWORD_CHANGE_FAILED, ReturnCode.SUCCESS]],
])('says "%s" after the results %j', async (advice, resultCodes) => {
  const page = await openResults(resultCodes);
  // Without advice the element may be missing, which counts as an empty text.
  expect(page.querySelector('.summary')?.textContent ?? '').toBe(advice);
});

it('keeps the selected systems if the user presses "Continue" twice', async () => {
  const page = await openResults([ReturnCode.SERVER_TIMED_OUT, ReturnCode.SERVER_TIMED_OUT]);
  const button = page.querySelector('ion-button');
  // Both presses happen before the navigation of the first one ends, so the selection is stored
  // twice. Neither system accepted the password, so both must remain.
  button?.click();
  button?.click();
  // Navigation runs asynchronously, so the address is polled before the selection is checked.
  await expect.poll(() => TestBed.inject(Router).url).toBe('/pm/change');
  expect(TestBed.inject(OwnAccountsService).selectedSystems('change')).toHaveLength(2);
});
