import type { Route } from '../router.ts';

/** The answers for lifecycle management. */
export default [] satisfies Route[];
