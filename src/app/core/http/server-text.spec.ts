/*
 * Checks what `serverText` takes from a failed request: the message field of a JSON reply, or an
 * empty string for a web page, a broken-off reply or no reply. The table cases replace `fetch`, so
 * the real client builds its error from a prepared response.
 */
import { HttpClient, provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { serverText } from './outcome';

afterEach(() => vi.restoreAllMocks());

/** Sends a request through the real `HttpClient`, because that defines what an error contains. */
async function textOfCall() {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const call = TestBed.inject(HttpClient).get('http://localhost:2/closed');
  // An unexpected success fails the test, because the second handler of `then` doesn't catch what
  // the first one throws.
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
    // The error waits for `pull`, which runs after the first chunk has been read. Raised in
    // `start`, it would discard that chunk.
    pull: (body) => body.error(new TypeError('network error')),
  });

it('there is no server message if no server responds', async () => {
  expect(await textOfCall()).toBe('');
});

it.each([
  ['a refusal', 400, () => '{"Message": "Locked."}', 'Locked.'],
  ['a refusal with another field name', 500, () => '{"message": "Down."}', 'Down.'],
  ['a page instead of the response', 200, () => '<html>Sign in to the hotel</html>', ''],
  ['a page of a gateway', 502, () => '<html>Bad Gateway</html>', ''],
  ['an incomplete response', 200, cutOff, ''],
  ['an incomplete refusal', 400, cutOff, ''],
])('%s contains no text but the message of the server', async (_, status, body, text) => {
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response(body(), { status }));
  expect(await textOfCall()).toBe(text);
});
