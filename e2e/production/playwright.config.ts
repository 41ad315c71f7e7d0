import { defineConfig } from '@playwright/test';
import journeys from '../playwright.config';

// These look at the build that people work with, which `npm run production` makes beside dist/.
export default defineConfig({
  ...journeys,
  outputDir: '../../test-results/production',
  testIgnore: [],
  projects: [{ name: 'production' }],
});
