/*
 * Takes three list pages through Ionic's enter and leave events against a fake HTTP backend. Each
 * page must request its list on entering, cancel the open request on leaving and send a new one on
 * returning. The test dispatches the events itself and runs change detection by hand, so the order
 * of events, ticks and detaching matters.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, ViewContainerRef, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it } from 'vitest';
import { CampaignDetailDashboardPage } from './campaign-detail-dashboard.page';
import { CampaignListPage } from './campaign-list.page';
import { AssignmentImportListPage } from './import/assignment-import-list.page';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  // Vitest runs a function returned from `beforeEach` as cleanup after each test.
  return () => localStorage.clear();
});

@Component({ template: '' })
class Outlet {}

it.each<[path: string, page: Type<unknown>]>([
  ['/Campaign', CampaignListPage],
  ['/Assignment/campaign/301', CampaignDetailDashboardPage],
  ['/AssignmentImport', AssignmentImportListPage],
])(
  'cancels the request to %s if the user leaves the page, and repeats it when they return',
  (path, type) => {
    const paramMap = convertToParamMap({ id: '301' });
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideIonicAngular(),
        { provide: ActivatedRoute, useValue: { snapshot: { paramMap } } },
      ],
    });
    // Creating the page in a view container gives the test a component reference, whose change
    // detector it can detach and reattach.
    const outlet = TestBed.createComponent(Outlet).debugElement.injector.get(ViewContainerRef);
    const { changeDetectorRef, location } = outlet.createComponent(type);
    const page = location.nativeElement as HTMLElement;
    // `match` and `expectOne` remove the requests they find from the open ones. The second call
    // therefore succeeds only if the page has sent a new request.
    const asked = () => {
      TestBed.tick();
      const server = TestBed.inject(HttpTestingController);
      // The assignments are requested only after the campaign has loaded.
      for (const campaign of server.match('https://governance/Campaign/301'))
        campaign.flush({ result: { id: 301 } });
      TestBed.tick();
      return server.expectOne(`https://governance${path}`);
    };

    page.dispatchEvent(new Event('ionViewWillEnter'));
    const first = asked();
    // Ionic detaches a page while another page covers it.
    changeDetectorRef.detach();
    page.dispatchEvent(new Event('ionViewWillLeave'));
    // The page is already detached here, so the cancellation must not depend on its template being
    // checked.
    TestBed.tick();
    expect(first.cancelled).toBe(true);

    changeDetectorRef.reattach();
    page.dispatchEvent(new Event('ionViewWillEnter'));
    expect(asked().cancelled).toBe(false);
  },
);
