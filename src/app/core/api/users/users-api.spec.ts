import { provideHttpClient, type HttpRequest } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import { AuthService } from '../../session/auth.service';
import { UserActionRequest } from './account-actions';
import { HdService } from './hd.service';
import { LcmService } from './lcm.service';

const when = '2027-01-02T03:04:05+01:00';

function targetOf(changes: Partial<UserActionRequest> = {}) {
  const target = Object.assign(new UserActionRequest(), changes);
  return Object.assign(target, { domain: 'CORP', userId: 'a/b', connectors: ['CORP'] });
}

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  return () => localStorage.clear();
});

function sent(call: Observable<unknown>) {
  call.subscribe();
  return TestBed.inject(HttpTestingController).expectOne(() => true).request as HttpRequest<
    Record<string, unknown>
  >;
}

describe('the client for user accounts', () => {
  it.each([
    ['', '/api/users/operation'],
    ['10.9.9', '/api/users/operation'],
    ['11.0.27279', '/api/users/operation'],
    ['11.0.27280', '/api/users/lcm-operation-constraints'],
    ['11.0.3', '/api/users/lcm-operation-constraints'],
    ['9.0.0', '/api/users/lcm-operation-constraints'],
  ])('asks a server of version "%s" for the allowed operations at %s', (version, path) => {
    TestBed.inject(AuthService).vondVersion = version;
    const lcm = TestBed.inject(LcmService);
    expect(sent(lcm.getUserOperationByUserId('CORP', 'a')).url).toBe(`https://main${path}`);
  });

  it('sends the dates for disabling and deleting in the body of a DELETE request', () => {
    const target = targetOf({ mainSchDateTime: when, reasonId: 3 });
    const { method, urlWithParams, body } = sent(
      TestBed.inject(LcmService).deleteAccountWithoutRequest(target, false),
    );
    expect(`${method} ${urlWithParams}`).toBe(
      'DELETE https://main/api/domains/CORP/users/a%2Fb/account?ticketed=false&fireBaseToken=',
    );
    expect(body).toEqual({
      disableTypeEnum: 3,
      scheduleDisable: true,
      disableDateTime: when,
      scheduleDelete: false,
      deleteDateTime: '',
      connectorList: ['CORP'],
    });
  });

  it('omits the reason if none was selected', () => {
    const { body } = sent(TestBed.inject(LcmService).disableAccountWithoutRequest(targetOf()));
    expect(JSON.parse(JSON.stringify(body))).toEqual({
      enable: false,
      useAsyncOperation: false,
      scheduledOperation: false,
      scheduledOperationDateTime: '',
      connectorList: ['CORP'],
    });
  });

  it('spells the field for the target user as the server expects it for each request', () => {
    const lcm = TestBed.inject(LcmService);
    expect(sent(lcm.disableAccountWithRequest(targetOf())).body).toHaveProperty('targetUserid');
    expect(sent(lcm.updateUserProfileRequest(targetOf(), {})).body).toHaveProperty('targetUserId');
  });

  it('reads expiration dates from files with different line endings and separators', async () => {
    const lines = [
      'domain,user,date',
      'CORP ; a ; 2027-01-01',
      '',
      'a,b',
      'a,b,c,d',
      'a,b;c;d',
      'X,y,z',
    ];
    const read = (end: string) =>
      TestBed.inject(LcmService).batchCAEprocessFile(new Blob([lines.join(end) + end]));
    const rows = [
      { domain: 'CORP', userId: 'a', expirationIsoDateTime: '2027-01-01' },
      { domain: 'X', userId: 'y', expirationIsoDateTime: 'z' },
    ];
    expect((await read('\n')).users).toEqual(rows);
    expect((await read('\r\n')).users).toEqual(rows);
    expect(await TestBed.inject(LcmService).batchCAEprocessFile(new Blob(['head']))).toEqual({
      users: [],
      lines: [],
      rejectedLines: [],
    });
  });
});

describe('the client for the help desk', () => {
  const person = ['CORP', 'a', 'guid'] as const;

  it.each([
    ['getMfaPickList', true],
    ['postMfaStep', true],
    ['changePassword', true],
    ['quickPasswordResetOptions', true],
    ['quickPasswordResetData', true],
    ['quickResetPassword', true],
    ['unlockAccount', true],
    ['unenrollUser', true],
    ['getAccountMappedIds', false],
    ['getAuditLogData', false],
    ['sendEnrollInvitation', false],
  ] as const)("%s sends the ID of the caller's MFA session: %s", (operation, isInSession) => {
    const helpDesk = TestBed.inject(HdService);
    helpDesk.hdSessionId = 'session';
    const calls = helpDesk as unknown as Record<
      string,
      (...values: unknown[]) => Observable<unknown>
    >;
    const { body } = sent(calls[operation](...person, 'x'));
    expect(body).toMatchObject({ domain: 'CORP', userId: 'a', userGuid: 'guid' });
    expect(body?.['authSessionId']).toBe(isInSession ? 'session' : undefined);
  });

  it.each([
    ['changePassword', 'cPw='],
    ['quickResetPassword', 'pü'],
  ] as const)('encodes the password exactly once: %s', (operation, password) => {
    const { body } = sent(TestBed.inject(HdService)[operation](...person, 'pü', true));
    expect(body?.['newPassword']).toBe(password);
  });
});
