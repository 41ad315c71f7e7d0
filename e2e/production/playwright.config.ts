import { defineConfig } from '@playwright/test';
import journeys from '../playwright.config';

// These tests check the production build, which `npm run production` creates in
// .angular/production.
export default defineConfig({
  ...journeys,
  outputDir: '../../test-results/production',
  testIgnore: [],
  projects: [{ name: 'production' }],
});
