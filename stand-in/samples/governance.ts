import { enterAssignments } from './assignments.ts';

/** Enters what the stores of all modules hold for the access reviews. */
export default function enter() {
  enterAssignments();
}
