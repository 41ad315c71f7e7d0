import { vi } from 'vitest';

/** What takes a while, such as a dialog that is loaded first. Machines that build at the same time are slow. */
export function eventually<Result>(check: () => Result) {
  return vi.waitFor(check, { timeout: 20_000 });
}
