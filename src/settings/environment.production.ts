export { production as environment } from './production';
