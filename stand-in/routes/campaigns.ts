import type { Route } from '../router.ts';

/** The answers for certification campaigns. */
export default [] satisfies Route[];
