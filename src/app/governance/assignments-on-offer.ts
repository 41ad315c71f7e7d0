import { keptChoices } from '../core/storage/choices';
import { ticksIn } from '../shared/requests/deciding/deciding-on-many';

export const ASSIGNMENT_LIST = '/ag/v3/assignments';

/**
 * Of which assignments the page of many lets choose, by their ids. They are kept beside its ticks, so that a reload
 * brings back both. Call it while being constructed.
 */
export function assignmentsOnOffer() {
  const choices = keptChoices(() => ticksIn(ASSIGNMENT_LIST));
  const ids = choices.of<readonly number[] | undefined>('offered', () => undefined);
  return {
    ids: ids.asReadonly(),
    /** Nothing of them is ticked yet. */
    offer(offered: readonly number[]) {
      choices.end();
      ids.set(offered);
    },
  };
}
