import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { eventually } from '../../../core/testing/eventually.fixture';
import { GssMemberModal } from './gss-member.modal';
import { GssMembershipModal } from './gss-membership.modal';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main.test');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      { provide: IonModalToken, useValue: {} },
    ],
  });
});

function open(modal: Type<unknown>, request: object) {
  const fixture = TestBed.createComponent(modal);
  fixture.componentRef.setInput('request', request);
  fixture.autoDetectChanges();
  const element = fixture.nativeElement as HTMLElement;
  const http = TestBed.inject(HttpTestingController);
  return {
    element,
    field: () => eventually(() => element.querySelector('input') ?? expect.fail('No field yet.')),
    answer: async (path: string, reply: object) =>
      (await eventually(() => http.expectOne(`https://main.test/api/bramble/7/${path}`))).flush(
        reply,
      ),
  };
}

it("passes the group's type and container to the opener, and searches the members", async () => {
  const request = { id: 7 };
  const { element, field, answer } = open(GssMemberModal, request);
  await answer('groupowners?adminMode=false', {
    groupTypeFriendlyName: 'List',
    ouDisplay: 'Staff',
  });
  await answer('groupmembers?adminMode=false&pageNumber=1&searchString=', { members: [] });
  expect(request).toMatchObject({ groupType: 'List', ouDisplay: 'Staff' });

  await userEvent.fill(await field(), 'a&b=c');
  const members = [null, { domain: 'HARBOR', userId: 'ada', displayName: 'Ada Abbott' }];
  await answer('groupmembers?adminMode=false&pageNumber=1&searchString=a%26b%3Dc', { members });
  await eventually(() => expect(element.textContent).toContain('Ada Abbott'));
});

it('searches nested groups when the user presses Enter', async () => {
  const { element, field, answer } = open(GssMembershipModal, { id: 7 });
  const path = 'groupmemberships?adminMode=false&pageNumber=1&searchString=';
  await answer(path, { membershipList: [], maxPageNumber: 1 });
  await eventually(() => expect(element.textContent).toContain('No groups added'));

  await userEvent.fill(await field(), 'crew');
  await userEvent.keyboard('{Enter}');
  const crew = { name: 'Crew', isGssManagedGroup: true, expirationDateTime: '2031-03-05' };
  await answer(`${path}crew`, { membershipList: [null, crew], maxPageNumber: 1 });
  await eventually(() => expect(element.textContent).toContain('Group: Crew'));
  expect(element.textContent).not.toContain('Expires:');
});
