/*
 * Runs real navigations against records placed in `sessionStorage`. The guards compare the stored
 * record with the address and either let the page open or redirect to `backTo`. The last test
 * reads the record through the signal of a page that is already open.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { afterEach, describe, expect, it } from 'vitest';
import { storedRecord } from './stored-record';

const request = storedRecord<{ request: { id: number; part?: number } }>('approverDetail', {
  id: ({ request }) => request.id,
  extraParams: { part: ({ request }) => request.part },
  backTo: '/list',
});
const target = storedRecord<{ userId: string }>('targetUser', { backTo: '/list' });

@Component({ template: '' })
class TargetPage {
  readonly target = target.injectRecord();
}

function open() {
  const routes = [
    { path: 'list', children: [] },
    { path: 'list/:id', canActivate: [request.guard], children: [] },
    { path: 'list/:id/:part', canActivate: [request.guard], children: [] },
    { path: 'unlock', canActivate: [target.guard], component: TargetPage },
  ];
  TestBed.configureTestingModule({ providers: [provideRouter(routes)] });
  return RouterTestingHarness.create();
}

afterEach(() => sessionStorage.clear());

describe('a stored record', () => {
  // A missing ID is compared as an empty text, so it doesn't match the address `/list/undefined`.
  // In `{"id":7}`, reading `request.id` throws, which counts as no record. The stored `7` is
  // parsed as a number, not an object.
  it.each([
    ['/list/7', { approverDetail: '{"request":{"id":7}}' }, '/list/7'],
    ['/list/8', { approverDetail: '{"request":{"id":7}}' }, '/list'],
    ['/list/7/2', { approverDetail: '{"request":{"id":7,"part":2}}' }, '/list/7/2'],
    ['/list/7/1', { approverDetail: '{"request":{"id":7,"part":2}}' }, '/list'],
    ['/list/undefined', { approverDetail: '{"request":{}}' }, '/list'],
    ['/list/7', { approverDetail: '{"id":7}' }, '/list'],
    ['/list/7', {}, '/list'],
    ['/unlock', { targetUser: '{"userId":"tina"}' }, '/unlock'],
    ['/unlock', { targetUser: '7' }, '/list'],
  ])('%s with %o opens %s', async (address, stored, opened) => {
    Object.assign(sessionStorage, stored);
    await (await open()).navigateByUrl(address);
    expect(TestBed.inject(Router).url).toBe(opened);
  });

  it('is read again when the user returns to a page that was kept alive', async () => {
    sessionStorage.setItem('targetUser', '{"userId":"tina"}');
    const harness = await open();
    const page = await harness.navigateByUrl('/unlock', TargetPage);
    const comeBack = () => harness.routeNativeElement?.dispatchEvent(new Event('ionViewWillEnter'));
    const first = page.target();
    comeBack();
    // The second read parses a new object. `toBe` passes because the signal compares the JSON text
    // and keeps the first object if it is equal.
    expect(page.target()).toBe(first);

    sessionStorage.setItem('targetUser', '{"userId":"otto"}');
    comeBack();
    expect(page.target()).toEqual({ userId: 'otto' });
  });
});
