// By itself, so that code which the export's worker shares can throw it without bringing the framework along.

/** A failure that has its own words for the person: `failureText` gives them, and so every frame tells them. */
export class Refusal extends Error {}
