import { computed } from '@angular/core';
import { savedDraft } from '../core/storage/draft-store';
import { bulkSelectionKey } from '../shared/requests/deciding/bulk-decision';

export const ASSIGNMENT_LIST = '/ag/v3/assignments';

interface CandidateSelection {
  ids: readonly number[];
  campaign: string;
  /**
   * Description of the list's active filters, except the campaign. Empty if no other filter is
   * active.
   */
  filterWords: string;
}

/**
 * Stores the IDs of the assignments that the bulk-decision page lists. They are stored together
 * with the user's selection, so that both survive a reload. The assignments themselves are only in
 * memory, in `assignmentsToEdit`. Must be called in an injection context.
 */
export function bulkCandidates() {
  const draft = savedDraft(() => bulkSelectionKey(ASSIGNMENT_LIST));
  const candidates = draft.field<CandidateSelection | undefined>('offered', () => undefined);
  return {
    ids: computed(() => candidates()?.ids),
    campaign: computed(() => candidates()?.campaign),
    filterWords: computed(() => candidates()?.filterWords),
    /** Stores which assignments the page lists, and clears the user's earlier selection. */
    saveForReload(candidateSelection: CandidateSelection) {
      draft.clear();
      candidates.set(candidateSelection);
    },
  };
}
