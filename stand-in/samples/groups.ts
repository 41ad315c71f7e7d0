/** Enters what the stores of all modules hold for group management. */
export default function enter() {}
