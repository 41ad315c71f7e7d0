/** Reports add no samples to the shared data. */
export default function enter() {}
