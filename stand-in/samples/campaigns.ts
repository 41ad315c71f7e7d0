/** Enters what the stores of all modules hold for certification campaigns. */
export default function enter() {}
