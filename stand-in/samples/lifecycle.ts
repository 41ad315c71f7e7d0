/** Enters what the stores of all modules hold for lifecycle management. */
export default function enter() {}
