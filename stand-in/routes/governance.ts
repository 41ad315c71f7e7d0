import type { Route } from '../router.ts';

/** The answers for the access reviews. */
export default [] satisfies Route[];
