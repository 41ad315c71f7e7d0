/** Enters what the stores of all modules hold for the reports. */
export default function enter() {}
