/*
 * Runs read methods of the campaign service against a simulated server. For each method, it checks
 * the complete URL, and that a refusal in the response body becomes an error with the server's
 * message.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, type Observable } from 'rxjs';
import { beforeEach, expect, it } from 'vitest';
import { CampaignService } from './campaign.service';

// The two servers have different addresses, so a request to the wrong one fails the test. Vitest
// calls the returned function after each test.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  return () => localStorage.clear();
});

it.each<[call: (service: CampaignService) => Observable<unknown>, url: string]>([
  [(service) => service.getCampaigns(0), '/Campaign?campaignStatus=0'],
  [(service) => service.getCampaigns(), '/Campaign'],
  [(service) => service.getCampaign(7), '/Campaign/7'],
  [(service) => service.getCampaignPermissions(), '/UserPermissions'],
  [(service) => service.getThingsToAudit(), '/ThingsToAudit'],
  [(service) => service.getAssignmentImports(true), '/AssignmentImport/static'],
  [(service) => service.getAssignmentImports(), '/AssignmentImport'],
  [
    (service) => service.getCampaignUserFilter(4),
    '/UserFilterValues/:auditItemFilterType?auditItemFilterType=4',
  ],
])('%s requests %s, and fails if the server refuses it', async (call, url) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  // `HttpClient` sends nothing until someone subscribes. `firstValueFrom` subscribes immediately,
  // so the request is already pending when the next line looks for it.
  const reading = firstValueFrom(call(TestBed.inject(CampaignService)));
  const [request] = TestBed.inject(HttpTestingController).match(() => true);
  expect(request.request.urlWithParams).toBe(`https://governance${url}`);
  // `flush` responds with HTTP status 200 by default, so only the body tells that the request was
  // refused.
  request.flush({ responseCode: -1, message: 'Not today.' });
  await expect(reading).rejects.toThrow('Not today.');
});
