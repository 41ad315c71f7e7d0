import { computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { onBackButton, whileOnScreen } from '../../../core/events/on-screen';
import { UtilityService } from '../../../core/feedback/utility.service';
import { Refusal } from '../../../core/http/outcome';
import { pageAction } from '../../../core/http/page-action';
import { savedDraft } from '../../../core/storage/draft-store';
import { AppMessages } from '../../../core/constants/app-messages';
import type { PagedList } from '../../list/paged-list';
import { selection } from '../../list/selection';
import { viewOptions, type ViewBy, type ViewMode } from '../lists/views';
import { subjectNames, type DecisionSubject } from './decision-subject';
import { refusalsText, type RowResults } from './row-results';

/**
 * Returns the key under which the selected rows are stored. Each list has its own selection, and so
 * does each campaign. When the user taps "Edit" in the list, the selection is cleared.
 */
export function bulkSelectionKey(address: string, campaign = '') {
  return `Many of ${address} ${campaign}`;
}

interface BulkDecisionSource<Row> {
  list: PagedList<Row>;
  subjectOf: (row: Row) => DecisionSubject;
  /**
   * Returns a value that must be the same for all selected rows. For example, one decision can't
   * include both auditor assignments and others. If omitted, all rows can be selected together.
   */
  decisionGroup?: (row: Row) => unknown;
  /** Removes the decided rows from the user's lists. */
  removeFromLists: (rows: readonly Row[], isQueued: boolean) => void;
  /** URL of the list from which this page is opened. */
  backTo: string;
  campaign?: () => string | undefined;
  /** Message that is displayed if the decision was accepted for all rows. */
  successText?: string;
}

interface ManyDecision<Row, Answer> {
  rows: readonly Row[];
  /** Label of the decision, such as "Deny". */
  label: string;
  /** Asks the user for the details of the decision. Returns undefined if the user cancels. */
  ask: () => Promise<Answer | undefined>;
  /** Sends the decision. Returns undefined if the response contains no results. */
  send: (answer: Answer) => Promise<RowResults | undefined>;
  /** Whether the requests stay in the user's lists, for example after a reminder. */
  staysInLists?: boolean;
}

/**
 * Manages a page on which users select several rows of a list and make one decision on all of them.
 * Stores the selection, sends the decision and shows the results. Call this function while the page
 * is being constructed.
 */
export function bulkDecision<Row>({
  list,
  subjectOf,
  decisionGroup = () => undefined,
  removeFromLists,
  backTo,
  campaign,
  successText = 'Your request decisions were queued.',
}: BulkDecisionSource<Row>) {
  const route = inject(ActivatedRoute);
  const utility = inject(UtilityService);
  const deciding = pageAction(() => subjectNames(selected.selected().map(subjectOf)).join('; '));
  const draft = savedDraft(() => bulkSelectionKey(backTo, campaign?.()));
  const selected = selection(
    list.rows,
    list.id,
    draft.field<readonly unknown[]>('rows', () => []),
  );
  const first = computed(() => selected.selected()[0] as Row | undefined);
  /** Layout of the rows: "List" or "Details". Same as in the list that opened the page. */
  const topMenuState = signal<ViewMode>('List');
  /** What comes first in each row of the "Details" layout, such as the requester. */
  const selectedView = signal<ViewBy>('Action Required');

  whileOnScreen(() =>
    route.queryParamMap.subscribe((query) => {
      const { viewMode, selectedView: view } = viewOptions(query);
      topMenuState.set(viewMode);
      selectedView.set(view);
    }),
  );
  onBackButton(backTo);

  /**
   * Returns whether a row can be selected in addition to the selected rows. If not, the row is
   * disabled but stays in the list, so that no row moves while the user is tapping.
   */
  const canSelect = (row: Row) => !first() || decisionGroup(row) === decisionGroup(first()!);

  /**
   * Reloads the list, and then throws an error with the names of the refused rows. If a refused row
   * is no longer in the list, another user has already decided on it.
   */
  async function throwRefusals(refused: { row: Row; text: string | null }[], isPart: boolean) {
    await list.refresh();
    const [gone, kept] = [false, true].map((isListed) =>
      refused
        .filter(({ row }) => list.has(row) === isListed)
        .map((each) => ({ ...each, subject: subjectOf(each.row) })),
    );
    throw new Refusal(refusalsText(kept, gone, isPart));
  }

  return {
    /** Layout of the rows. The same as in the list from which this page was opened. */
    topMenuState: topMenuState.asReadonly(),
    selectedView: selectedView.asReadonly(),

    /**
     * Draft that contains the selection. The page can store further input for the selected rows in
     * it.
     */
    draft,
    ...selected,
    canSelect,
    toggle: (row: Row) => canSelect(row) && selected.toggle(row),
    /**
     * Total number of rows, for a text such as "50 of 300 Selected". Defined only if the user has
     * selected all loaded rows and the list has more.
     */
    total: computed(() => {
      const isAll =
        list.hasMore() && list.rows().every((row) => selected.has(row) || !canSelect(row));
      return isAll ? list.total() : undefined;
    }),
    /**
     * Selects all loaded rows that allow the same decisions as the selected ones. If no row is
     * selected, selects those that allow the same decisions as the first row.
     */
    all() {
      const rows = list.rows();
      const side = decisionGroup(first() ?? rows[0]);
      const others = rows.filter((row) => decisionGroup(row) === side && !selected.has(row));
      selected.set([...selected.inSelectionOrder(), ...others]);
    },

    decide<Answer>({ rows, label, ask, send, staysInLists }: ManyDecision<Row, Answer>) {
      return deciding.run(async () => {
        const answer = await ask();
        if (!answer || !rows.length) return;
        const results = await send(answer);
        if (!results) throw new Refusal(AppMessages.SOMETHING_WENT_WRONG);

        const outcomes = rows.map((row, at) => ({ row, text: results.refusals[at] }));
        const refused = outcomes.filter(({ text }) => text !== null);
        const acceptedRows = outcomes.filter(({ text }) => text === null).map(({ row }) => row);
        if (!staysInLists) removeFromLists(acceptedRows, results.isQueued);
        for (const row of acceptedRows) list.remove(row);
        selected.set(refused.map(({ row }) => row));
        if (refused.length) await throwRefusals(refused, acceptedRows.length > 0);
        const count = rows.length === 1 ? '1 request' : `${rows.length} requests`;
        // The heading says "Approve", not "Approved", because the server has only queued the
        // decisions.
        await utility.ask({
          type: 'success',
          header: `${label}: ${count}`,
          message: successText,
          hasConfetti: false,
        });
        await deciding.navigateIfStillOnPage(backTo);
      });
    },
  };
}
