/** Called for every module. Reports have no samples in the shared data. */
export default function enter() {}
