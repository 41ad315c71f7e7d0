import { HttpClient, provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { serverText } from './outcome';

afterEach(() => vi.restoreAllMocks());

/** Through the real client, which decides what stands in a failure. */
async function textOfCall() {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const call = TestBed.inject(HttpClient).get('http://localhost:2/closed');
  return serverText(
    await firstValueFrom(call).then(
      () => expect.fail(),
      (error: unknown) => error,
    ),
  );
}

const cutOff = () =>
  new ReadableStream({
    start: (body) => body.enqueue(new TextEncoder().encode('{"Message": "Lock')),
    pull: (body) => body.error(new TypeError('network error')),
  });

it('has no text of the server where nobody answers', async () => {
  expect(await textOfCall()).toBe('');
});

it.each([
  ['a refusal', 400, () => '{"Message": "Locked."}', 'Locked.'],
  ['a refusal in other words', 500, () => '{"message": "Down."}', 'Down.'],
  ['a page in place of the answer', 200, () => '<html>Sign in to the hotel</html>', ''],
  ['a page of a gateway', 502, () => '<html>Bad Gateway</html>', ''],
  ['an answer that is cut off', 200, cutOff, ''],
  ['a refusal that is cut off', 400, cutOff, ''],
])('takes only what the server says from %s', async (_, status, body, text) => {
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response(body(), { status }));
  expect(await textOfCall()).toBe(text);
});
