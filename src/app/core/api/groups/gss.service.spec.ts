import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';
import { eventually } from '../../testing/eventually.fixture';
import type { ManagedGroup } from './group-record';
import type { GroupsSearch } from './gss-groups';
import { GssService } from './gss.service';

let gss: GssService;
let http: HttpTestingController;

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  gss = TestBed.inject(GssService);
  http = TestBed.inject(HttpTestingController);
  return () => localStorage.clear();
});

it.each([
  ['1970-01-01T00:00:00.000+00:00', false],
  ['0001-01-01T00:00:00.000+00:00', true],
  ['2027-05-01T00:00:00.000+00:00', true],
])('sends whether a group with the expiration date %s expires', (date, hasExpiration) => {
  gss.saveManagedGroupOwners('G1', date, '', '', [], []).subscribe();
  const { request } = http.expectOne('https://main/api/gr/group/G1/owners');
  expect(request.body).toMatchObject({ hasExpiration });
});

it('returns the system ID of owners under both of its names', () => {
  let owners: object[] | undefined;
  gss
    .getGroupOwners('G1', '', -1, 'displayName')
    .subscribe((reply) => (owners = reply.groupOwners));
  http
    .expectOne(({ url }) => url.endsWith('/owners'))
    .flush({ responseCode: 0, groupOwners: [{ userId: 'eva', connectorId: 3 }] });
  expect(owners).toEqual([{ userId: 'eva', connectorId: 3, connectorID: 3 }]);
});

it('updates the stored list when another tab renames or deletes a group', async () => {
  const groupList = ['Crew', 'Cranes'].map((name) => ({ id: name, name }) as ManagedGroup);
  gss.groupListData = { groupList, totalCount: 2, loadedQuery: {} as GroupsSearch };
  const tab = new BroadcastChannel('rowNews');
  tab.postMessage({ rows: [{ kind: 'group', id: 'Crew' }], change: { name: 'Night Crew' } });
  tab.postMessage({ rows: [{ kind: 'group', id: 'Cranes' }] });
  await eventually(() =>
    expect(gss.groupListData).toMatchObject({ groupList: [{ name: 'Night Crew' }], totalCount: 1 }),
  );
  tab.close();
});

it('finds group types by number and by name', () => {
  const group = { name: 'Crew', groupType: 3, image: 'own.svg' };
  gss.setGroupImages(group);
  const unknown = { name: 'Crew', groupType: 0, image: 'own.svg' };
  gss.setGroupImages(unknown);
  expect([group.image, unknown.image]).toEqual([
    'assets/images/svg/group-self-service/Global-SEC.svg',
    'own.svg',
  ]);
  const names = ['Global Security Group', 'global security group'];
  expect(names.map((name) => gss.getfilterGroupType(name))).toEqual([3, 0]);
});
