import { vi } from 'vitest';

/**
 * Repeats a check until it passes. The timeout is long because machines that run builds at the same
 * time are slow.
 */
export function eventually<Result>(check: () => Result) {
  return vi.waitFor(check, { timeout: 20_000 });
}
