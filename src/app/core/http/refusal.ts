// In a file of its own: the export's worker needs it, and must not load the framework for it.

/** A failure whose message is meant for the person: whatever tells of failures shows it. */
export class Refusal extends Error {}

/** A change got no usable answer, and may have been done all the same. No other words may take the place of these. */
export class NoResponse extends Refusal {}
