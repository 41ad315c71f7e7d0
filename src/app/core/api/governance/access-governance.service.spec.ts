/*
 * Checks how the client for access reviews uploads evidence, cleans up loaded assignments and
 * reports refusals. `governance` creates the service with a fake HTTP backend, and each test
 * answers the captured requests by hand, which lets it choose the order of the replies. The upload
 * cases share the `upload` helper, which records what the caller would see.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { beforeEach, expect, it } from 'vitest';
import { eventually } from '../../testing/eventually.fixture';
import { AccessGovernanceService } from './access-governance.service';

// The base addresses must be stored before `governance` creates the service. They differ, so a
// request to the wrong server doesn't match. Vitest runs the returned function after each test.
beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  return () => localStorage.clear();
});

function governance() {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  return {
    service: TestBed.inject(AccessGovernanceService),
    server: TestBed.inject(HttpTestingController),
  };
}

/**
 * `file` is the index in the list of uploaded files. The status is 200 if omitted.
 */
type Answer = [file: number, reply: object, status?: number];

/**
 * Answers the uploads in the order of `answers` and returns everything that was emitted: a list of
 * IDs, an error message, or nothing.
 */
function upload(files: string[], answers: Answer[]) {
  const { service, server } = governance();
  const outcome: unknown[] = [];
  service.createEvidences(files.map((data) => ({ data, contentType: 'text/plain' }))).subscribe({
    next: (ids) => outcome.push(ids),
    error: ({ message }: Error) => outcome.push(message),
  });
  // All uploads start at once, so the index of a request is the index of its file.
  const uploads = server.match('https://governance/Evidence');
  for (const [file, reply, status = 200] of answers) {
    // When one upload fails, `forkJoin` cancels the rest, and flushing a cancelled request would
    // throw. In the "Too large." case, file 1 fails, so the answer for file 2 is skipped.
    if (!uploads[file].cancelled) uploads[file].flush(reply, { status, statusText: 'Answer' });
  }
  return outcome;
}

/**
 * File 2 is answered before file 0, so IDs collected in order of arrival would come out as C, A,
 * B.
 */
const [accepted, alsoAccepted]: Answer[] = [
  [2, { result: 'C' }],
  [0, { result: 'A' }],
];

it.each<[what: string, files: string[], answers: Answer[], outcome: unknown]>([
  [
    'returns the IDs in the order of the files, whichever upload finishes first',
    ['a', 'b', 'c'],
    [accepted, alsoAccepted, [1, { result: 'B' }]],
    ['A', 'B', 'C'],
  ],
  ['returns an empty list if there are no files', [], [], []],
  [
    'fails if the server rejects one file',
    ['a', 'b', 'c'],
    [alsoAccepted, [1, { message: 'Too large.' }], accepted],
    'Too large.',
  ],
  [
    'fails with a general message if the server gives no reason',
    ['a'],
    [[0, { result: null }]],
    'An error occurred while trying to upload evidences.',
  ],
  [
    "fails with the server's error message",
    ['a'],
    [[0, { message: 'No room left.' }, 500]],
    'No room left.',
  ],
])('uploading evidence %s', (_, files, answers, outcome) => {
  // The outer array requires exactly one emission. Without files, the outcome must be `[[]]`; an
  // observable that completes silently would give `[]`.
  expect(upload(files, answers)).toEqual([outcome]);
});

it('converts large evidence in steps so that the page stays responsive', async () => {
  const { service, server } = governance();
  service.createEvidence({ data: 'x'.repeat(300_000), contentType: 'text/plain' }).subscribe();
  // The request isn't sent synchronously here, and `expectOne` throws until it is.
  const { request } = await eventually(() => server.expectOne('https://governance/Evidence'));
  expect(request.body).toBeInstanceOf(Blob);
});

it('lists an assignment whose access was deleted, and skips null entries', () => {
  const { service, server } = governance();
  const names: unknown[] = [];
  service
    .getAssignments()
    .subscribe((assignments) => names.push(assignments.map(({ entitlement }) => entitlement.name)));
  // Three entries go in and two names come out: the null entitlement becomes an empty name, and
  // the null entry is dropped.
  server.expectOne('https://governance/Assignment').flush({
    result: [{ id: 1, entitlement: null }, null, { id: 2, entitlement: { name: 'VPN' } }],
  });
  expect(names).toEqual([['', 'VPN']]);
});

it('fails if the server refuses a read with status 200', () => {
  const { service, server } = governance();
  const errors: unknown[] = [];
  const reads: Observable<unknown>[] = [
    service.getAssignments(),
    service.getAssignment(1),
    service.getCampaignAssignments(1),
    service.getAttestationHistory(1),
  ];
  for (const read of reads) read.subscribe({ error: ({ message }: Error) => errors.push(message) });
  const refusal = { responseCode: -1, message: 'Not today.' };
  for (const sent of server.match(() => true)) sent.flush(refusal);
  // Four equal messages show that every read failed with the server's own text; a read that
  // succeeded would leave the array shorter.
  expect(errors).toEqual(Array(4).fill(refusal.message));
});
