/** Enters what the stores of all modules hold for the work queue. */
export default function enter() {}
