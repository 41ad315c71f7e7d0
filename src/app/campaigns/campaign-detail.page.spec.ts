/*
 * Feeds the detail page with one server answer for campaign 7 and checks the text that it
 * displays, once for a readable campaign and once for one without a template.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { UtilityService } from '../core/feedback/utility.service';
import { CampaignDetailPage } from './campaign-detail.page';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  const snapshot = { paramMap: convertToParamMap({ id: 7 }) };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: ActivatedRoute, useValue: { snapshot } },
    ],
  });
  return () => localStorage.clear();
});

// The first template has an empty entry in `decisionsConfig`, which must not prevent the decision
// after it from being displayed. The second case shows that a successful response without a
// template ends in the general error text.
it.each([
  [{ name: 'Spring Audit', decisionsConfig: [null, { decisionType: 8 }] }, 'Owner Reject'],
  [null, 'Something went wrong. Please try again later.'],
])('for a campaign with the template %j, shows "%s"', (campaignTemplate, expected) => {
  const page = TestBed.createComponent(CampaignDetailPage).nativeElement as HTMLElement;
  vi.spyOn(TestBed.inject(UtilityService), 'displayErrorAlert').mockResolvedValue();
  // Sends the request. The tick after the answer renders it.
  TestBed.tick();
  const server = TestBed.inject(HttpTestingController);
  server.expectOne('https://governance/Campaign/7').flush({ result: { id: 7, campaignTemplate } });
  TestBed.tick();
  expect(page.textContent).toContain(expected);
});
