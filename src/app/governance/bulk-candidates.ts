import { computed } from '@angular/core';
import { savedDraft } from '../core/storage/draft-store';
import { bulkSelectionKey } from '../shared/requests/deciding/bulk-decision';

export const ASSIGNMENT_LIST = '/ag/v3/assignments';

interface CandidateSelection {
  ids: readonly number[];
  campaign: string;
  /** Text with the list's active filters, except the campaign. Empty if there are none. */
  filterWords: string;
}

/**
 * Stores which assignments can be selected on the bulk-decision page. They are stored with the
 * selection so that both survive a reload. Must be called in an injection context.
 */
export function bulkCandidates() {
  const draft = savedDraft(() => bulkSelectionKey(ASSIGNMENT_LIST));
  const candidates = draft.field<CandidateSelection | undefined>('offered', () => undefined);
  return {
    ids: computed(() => candidates()?.ids),
    campaign: computed(() => candidates()?.campaign),
    filterWords: computed(() => candidates()?.filterWords),
    /** Replaces the assignments and clears the selection. */
    setCandidates(candidateSelection: CandidateSelection) {
      draft.clear();
      candidates.set(candidateSelection);
    },
  };
}
