import type { Address } from '../fixture';

export default [] satisfies Address[];
