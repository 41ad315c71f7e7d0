import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';
import { AccessGovernanceService } from './access-governance.service';

beforeEach(() => {
  localStorage.setItem('baseUrl', 'https://main');
  localStorage.setItem('agBaseUrl', 'https://governance');
  return () => localStorage.clear();
});

function upload(answers: [file: number, reply: object][]) {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting()],
  });
  const files = ['a', 'b', 'c'].map((data) => ({ data, contentType: 'text/plain' }));
  const outcome: unknown[] = [];
  TestBed.inject(AccessGovernanceService)
    .createEvidences(files)
    .subscribe({
      next: (ids) => outcome.push(ids),
      error: ({ message }: Error) => outcome.push(message),
    });
  const uploads = TestBed.inject(HttpTestingController).match('https://governance/Evidence');
  for (const [file, reply] of answers) if (!uploads[file].cancelled) uploads[file].flush(reply);
  return outcome;
}

it('gives the ids of evidence in the order of the files, whichever is taken first', () => {
  const answers: [number, object][] = [
    [2, { result: 'C' }],
    [0, { result: 'A' }],
    [1, { result: 'B' }],
  ];
  expect(upload(answers)).toEqual([['A', 'B', 'C']]);
});

it('fails when the server refuses one file', () => {
  const answers: [number, object][] = [
    [0, { result: 'A' }],
    [1, { message: 'Too large.' }],
    [2, { result: 'C' }],
  ];
  expect(upload(answers)).toEqual(['Too large.']);
});
