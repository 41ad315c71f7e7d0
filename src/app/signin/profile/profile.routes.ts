export { default } from '../../shared/not-available.routes';
