import { defineConfig } from 'vitest/config';

export default defineConfig({
  // The tests run in a browser. Without these aliases, they would load the Node versions of the two
  // packages.
  resolve: {
    alias: {
      '@firebase/firestore': `${import.meta.dirname}/node_modules/@firebase/firestore/dist/index.esm.js`,
      fflate: `${import.meta.dirname}/node_modules/fflate/esm/browser.js`,
    },
  },
  // Tests are slow on a machine that runs a build at the same time.
  test: { testTimeout: 60_000 },
});
