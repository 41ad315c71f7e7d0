import type { Route } from '../router.ts';

/** The answers for the work queue. */
export default [] satisfies Route[];
