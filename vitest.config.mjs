import { defineConfig } from 'vitest/config';

export default defineConfig({
  // The tests run in a browser, but would be given the document store's and the packer's builds for Node.
  resolve: {
    alias: {
      '@firebase/firestore': `${import.meta.dirname}/node_modules/@firebase/firestore/dist/index.esm.js`,
      fflate: `${import.meta.dirname}/node_modules/fflate/esm/browser.js`,
    },
  },
  // Machines that build at the same time are slow.
  test: { testTimeout: 60_000 },
});
