/*
 * Tests how the pages and the device registration behave when Firestore can't be reached. A real
 * `FirestoreDocuments` is connected to a closed port, and `cloud` is made to return it, so the
 * tests and the code under test share one store. Writing to that store changes the local data,
 * which listeners receive without a server. Each test gets a new store, and the Firebase app is
 * deleted afterwards.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { provideIonicAngular } from '@ionic/angular/provide';
import { deleteApp, getApp } from 'firebase/app';
import { connectFirestoreEmulator, getFirestore, setLogLevel } from 'firebase/firestore';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { cloudProject } from '../../settings/production';
import { FirestoreDocuments } from '../core/cloud-store/firestore-documents';
import { cloud } from '../core/providers';
import { DeviceRegistry } from '../core/push/device-registry';
import { eventually } from '../core/testing/eventually.fixture';
import { JobType } from '../core/constants/job-types';
import { NewsModalComponent } from './news/news.modal';
import { NotificationTrayPage } from './notifications/notification-tray.page';

/** No service uses this port, so all connections fail. */
const CLOSED_PORT = 4;
const FAILED = 'Something went wrong.';
/**
 * The domain, ID and GUID reappear in the path of the user's notifications below.
 */
const user = {
  UserId: 'nora',
  UserPrimaryDomain: 'HARBOR',
  UserGUID: 'g-1',
  UserEmail: 'n@x.test',
};

let store: FirestoreDocuments;

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main.test');
  // Has the three parts of a JSON Web Token, but only the middle one, the payload, has content.
  localStorage.setItem('accessToken', `.${btoa(JSON.stringify(user))}.`);
  // Keeps the expected connection failures out of the test output.
  setLogLevel('silent');
  store = new FirestoreDocuments({ ...cloudProject, projectId: 'closed' });
  // Without an argument, `getFirestore` uses the default app, which must exist by then, so the
  // store is created first. Firestore accepts an emulator only before its first operation.
  connectFirestoreEmulator(getFirestore(), 'localhost', CLOSED_PORT);

  vi.spyOn(cloud!, 'documents').mockResolvedValue(store);
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular({ animated: false }),
      provideRouter([]),
      { provide: IonModalToken, useValue: {} },
    ],
  });
});

// Destroys the components before the app that they listen to. Vitest waits for the returned
// promise, so the next test can create the default app again.
afterEach(() => {
  TestBed.resetTestingModule();
  return deleteApp(getApp());
});

/**
 * Creates the component and returns a function that waits for a text. The function reads the same
 * element on each call, so a test can follow the page through several states.
 */
function open(component: Type<unknown>) {
  const page = TestBed.createComponent(component).nativeElement as HTMLElement;
  return (text: string) => eventually(() => expect(page.textContent).toContain(text));
}

// The store is unreachable, so the library emits data only after the test has written some. These
// writes never complete.

it('shows an error in the notification tray, and then the notifications once they arrive', async () => {
  const shows = open(NotificationTrayPage);
  // Wait for the error before writing, so that the test proves that the page recovers from it.
  await shows(FAILED);
  // The escaped backslashes stand for single ones, as in `HARBOR\nora\g-1`.
  const path = 'user-data/HARBOR\\nora\\g-1/notifications/1';
  // The job type must be one with metadata, because the tray omits others.
  const notice = { jobType: JobType.UNLOCK_ACCOUNT, title: 'Unlocked', timestamp: new Date() };
  // Not awaited, because the promise waits for the server and the test would hang.
  void store.replace(path, notice);
  await shows('Unlocked');
  void store.delete(path);
  await shows('You are up-to-date');
});

it("shows an error in What's New, and then the release notes once they arrive", async () => {
  const shows = open(NewsModalComponent);
  await shows(FAILED);
  void store.replace('news-post-2/1', { app_version: '13' });
  void store.replace('news-post-2/1/latest-news/1', { description: 'Quicker lists' });
  await shows('Quicker lists');
});

it('does not register a device again if the store does not respond', async () => {
  // Replaced so that a registration would be recorded without waiting for the server.
  const add = vi.spyOn(store, 'add').mockResolvedValue(undefined as never);
  await TestBed.inject(DeviceRegistry).checkFirebaseToken('token-1', user);
  expect(add).not.toHaveBeenCalled();
});

it('reports an error instead of a missing document', async () => {
  await expect(firstValueFrom(store.document('users/1'))).rejects.toThrow("Couldn't reach");
});
