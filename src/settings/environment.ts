// The production build takes environment.production.ts in place of this file.
export { development as environment } from './development';
