import type { Route } from '../router.ts';

/** The answers for My Apps. */
export default [] satisfies Route[];
