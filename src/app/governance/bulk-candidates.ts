import { computed } from '@angular/core';
import { savedDraft } from '../core/storage/draft-store';
import { bulkSelectionKey } from '../shared/requests/deciding/bulk-decision';

export const ASSIGNMENT_LIST = '/ag/v3/assignments';

interface CandidateSelection {
  ids: readonly number[];
  campaign: string;
  /** The other filters that were active in the list. Empty without any. */
  filterWords: string;
}

/**
 * The assignments that can be selected on the bulk-decision page. They are kept with the selection so that both survive
 * a reload. Call it while being constructed.
 */
export function bulkCandidates() {
  const draft = savedDraft(() => bulkSelectionKey(ASSIGNMENT_LIST));
  const candidates = draft.field<CandidateSelection | undefined>('offered', () => undefined);
  return {
    ids: computed(() => candidates()?.ids),
    campaign: computed(() => candidates()?.campaign),
    filterWords: computed(() => candidates()?.filterWords),
    /** Starts with nothing selected. */
    setCandidates(candidateSelection: CandidateSelection) {
      draft.clear();
      candidates.set(candidateSelection);
    },
  };
}
