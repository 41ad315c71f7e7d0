// The production build replaces this file with environment.production.ts.
export { development as environment } from './development';
