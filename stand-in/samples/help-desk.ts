/** Enters what the stores of all modules hold for the help desk. */
export default function enter() {}
