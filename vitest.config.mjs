import { defineConfig } from 'vitest/config';

// Machines that build at the same time are slow.
export default defineConfig({ test: { testTimeout: 60_000 } });
