import type { Route } from '../router.ts';
import assignments from './assignments.ts';

/** The answers for the access reviews. */
export default [...assignments] satisfies Route[];
