/*
 * Adds the governance samples by calling `enterAssignments`, which also adds their campaigns.
 */
import { enterAssignments } from './assignments.ts';

export default function enter() {
  enterAssignments();
}
