// These classes have their own file, because the worker for exports needs them and must not load
// the framework.

/** Error with a message for the user, which error dialogs show unchanged. */
export class Refusal extends Error {}

/**
 * Error of a change that got no usable response. Always show its message, because it says that the
 * change may have been carried out.
 */
export class NoResponse extends Refusal {}
