/** Enters what the stores of all modules hold for My Apps. */
export default function enter() {}
