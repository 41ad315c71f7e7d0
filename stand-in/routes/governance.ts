import type { Route } from '../router.ts';
import assignments from './assignments.ts';

/** Routes for access reviews. */
export default [...assignments] satisfies Route[];
