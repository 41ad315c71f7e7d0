import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { beforeEach, expect, it, vi } from 'vitest';
import { environment } from '../../../settings/environment';
import { InAppBrowser } from '../../core/device/in-app-browser';
import { PhoneShell } from '../../core/device/phone-shell';
import { EventService, SessionEvent } from '../../core/events/event.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { eventually } from '../../core/testing/eventually.fixture';
import { appOf, joinedAppNames } from '../apps.fixture';
import { DashboardApps } from '../dashboard/dashboard-apps';
import { AppLauncher } from './app-launcher';
import { InAppLaunch } from './in-app-launch';

const AccessKey = 'k'.repeat(32);
const form = appOf('Form', { TargetSiteUrl: 'https://form/', isWebFormAuth: true, AccessKey });
const news = appOf('News', { TargetSiteUrl: 'https://news/' });
const wiki = appOf('Wiki', { TargetSiteUrl: 'https://wiki/' });
let launcher: AppLauncher;
let opened: string[];
let messages: string[];
let closeWindow: () => void;

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  [opened, messages] = [[], []];
  function open(address: string) {
    opened.push(address);
    return {
      on: (event: string, heard: () => void) => event === 'exit' && (closeWindow = heard),
      runScript: () => new Promise(() => undefined),
    };
  }
  const utility = {
    internetConnected: () => true,
    displayErrorAlert(text: string, closed: () => void) {
      messages.push(text);
      return Promise.resolve().then(closed);
    },
  };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideIonicAngular(),
      AppLauncher,
      InAppLaunch,
      DashboardApps,
      { provide: InAppBrowser, useValue: { open } },
      { provide: PhoneShell, useValue: { isPhone: true } },
      { provide: UtilityService, useValue: utility },
    ],
  });
  launcher = TestBed.inject(AppLauncher);
  TestBed.inject(DashboardApps).setApps([form, news, wiki]);
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  return () => {
    localStorage.clear();
    vi.unstubAllGlobals();
  };
});

function marked() {
  const apps = TestBed.inject(DashboardApps).appsData();
  return joinedAppNames(apps.filter((app) => app.visited));
}

async function answer(d: object) {
  const server = TestBed.inject(HttpTestingController);
  const asked = await eventually(() => server.expectOne(({ url }) => url.includes('gfsEncrypt')));
  asked.flush({ d });
}

it('opens several applications on a phone one after the other, each when the previous one is closed', async () => {
  const launches = launcher.goToAppSite(form, news, wiki);
  await answer({ nsi: '0' });
  await eventually(() => expect(opened).toEqual(['https://form/']));
  expect(marked()).toBe('Form');
  closeWindow();
  await eventually(() => expect(opened).toEqual(['https://form/', 'https://news/']));

  TestBed.inject(EventService).sessionUpdate.next(SessionEvent.Logout);
  closeWindow();
  await launches;
  expect([opened.length, messages]).toEqual([2, []]);
});

it('waits for the open window to close if credentials arrive late, but opens a tapped application at once', async () => {
  const late = launcher.goToAppSite(form);
  await launcher.goToAppSite(news);
  await launcher.goToAppSite(wiki);
  await answer({ nsi: '0' });
  await new Promise((turn) => setTimeout(turn));
  expect(opened).toEqual(['https://news/', 'https://wiki/']);
  closeWindow();
  await late;
  expect(opened.at(-1)).toBe('https://form/');
});

it.each([
  ['the last page has loaded', ['2', '0']],
  ['a marker is missing', [undefined]],
  ['a marker is repeated', ['2', '2']],
])('stops loading pages of credentials when %s', async (_, markers) => {
  const launch = launcher.goToAppSite(form);
  for (const nsi of markers) await answer({ nsi });
  TestBed.inject(HttpTestingController).verify();
  await launch;
  expect(opened).toHaveLength(markers.length);
});

it('shows an error for an application that does not support phones', async () => {
  const bytes = (text: string) => new TextEncoder().encode(text);
  const key = await crypto.subtle.importKey('raw', bytes(AccessKey), 'AES-CBC', false, ['encrypt']);
  const iv = Uint8Array.from(environment.credentialVector);
  const no = await crypto.subtle.encrypt({ name: 'AES-CBC', iv }, key, bytes('false'));
  const launch = launcher.goToAppSite(form);
  const Mobile_Supported = { ValueBytes: [...new Uint8Array(no)] };
  await answer({ nsi: '0', Signature: { Mobile_Supported } });
  await launch;
  expect(messages).toEqual([
    "This application can't be opened on mobile. Please open it from browser.",
  ]);
  expect([opened, marked()]).toEqual([[], '']);
});
