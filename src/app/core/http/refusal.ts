// This file is separate, because the worker for exports imports it and must not load the framework.

/** Error with a message for the user, which error dialogs show unchanged. */
export class Refusal extends Error {}

/**
 * Error of a change without a usable response, which may have been carried out. Its message must
 * not be replaced by another text.
 */
export class NoResponse extends Refusal {}
