import { computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { onBackButton, whileOnScreen } from '../../../core/events/on-screen';
import { Refusal } from '../../../core/http/outcome';
import { pageAction } from '../../../core/http/page-action';
import { savedDraft } from '../../../core/storage/draft-store';
import { AppMessages } from '../../../core/constants/app-messages';
import type { PagedList } from '../../list/paged-list';
import { selection } from '../../list/selection';
import { viewOptions, type ViewBy, type ViewMode } from '../lists/views';
import { subjectNames, type DecisionSubject } from './decision-subject';
import { refusalsText, type RowResults } from './row-results';

/** By which what is ticked is kept: the address of the list, and the campaign. "Edit" in that list begins anew. */
export function bulkSelectionKey(address: string, campaign = '') {
  return `Many of ${address} ${campaign}`;
}

interface BulkDecisionSource<Row> {
  list: PagedList<Row>;
  subjectOf: (row: Row) => DecisionSubject;
  /** One decision fits only rows of one side, such as an auditor's. Without it, all rows go together. */
  decisionGroup?: (row: Row) => unknown;
  /** Takes what was decided off the person's lists. */
  removeFromLists: (rows: readonly Row[], isQueued: boolean) => void;
  /** The address of the list that leads to this page. */
  backTo: string;
  campaign?: () => string | undefined;
  /** What people read once all was taken. */
  success?: { header?: string; message: string };
}

interface ManyDecision<Row, Answer> {
  rows: readonly Row[];
  /** What goes with the decision. Undefined when the person thinks better of it. */
  ask: () => Promise<Answer | undefined>;
  /** Undefined when the server's reply says nothing. */
  send: (answer: Answer) => Promise<RowResults | undefined>;
  /** The rows stay in the person's lists. */
  isReminder?: boolean;
}

/**
 * For a page on which one decision is taken on many rows of a list: which of them are ticked, and what becomes of each.
 * Call it while the page is being constructed.
 */
export function bulkDecision<Row>({
  list,
  subjectOf,
  decisionGroup = () => undefined,
  removeFromLists,
  backTo,
  campaign,
  success = { header: 'Congratulations!', message: 'Your request decisions were queued.' },
}: BulkDecisionSource<Row>) {
  const route = inject(ActivatedRoute);
  const deciding = pageAction(() => subjectNames(selected.chosen().map(subjectOf)).join('; '));
  const ticks = savedDraft(() => bulkSelectionKey(backTo, campaign?.()));
  const selected = selection(
    list.rows,
    list.id,
    ticks.field<readonly unknown[]>('rows', () => []),
  );
  const first = computed(() => selected.chosen()[0] as Row | undefined);
  const topMenuState = signal<ViewMode>('List');
  const selectedView = signal<ViewBy>('Action Required');

  whileOnScreen(() =>
    route.queryParamMap.subscribe((query) => {
      const { viewMode, selectedView: view } = viewOptions(query);
      topMenuState.set(viewMode);
      selectedView.set(view);
    }),
  );
  onBackButton(backTo);

  /** The others stay in their places, so that no tick meets a row that has just moved there. */
  const canSelect = (row: Row) => !first() || decisionGroup(row) === decisionGroup(first()!);

  /** What somebody else has decided leaves the list too. */
  async function refuse(refused: { row: Row; text: string | null }[], isPart: boolean) {
    await list.refresh();
    const [gone, kept] = [false, true].map((isListed) =>
      refused
        .filter(({ row }) => list.has(row) === isListed)
        .map((each) => ({ ...each, subject: subjectOf(each.row) })),
    );
    throw new Refusal(refusalsText(kept, gone, isPart));
  }

  return {
    /** How the rows look, as in the list before. */
    topMenuState: topMenuState.asReadonly(),
    selectedView: selectedView.asReadonly(),

    /** Where a page keeps what else was chosen for these rows. */
    draft: ticks,
    ...selected,
    canSelect,
    toggle: (row: Row) => canSelect(row) && selected.toggle(row),
    /** Once all rows that are here are ticked, and others are still to be loaded: how many there are in all. */
    total: computed(() => {
      const isAll =
        list.hasMore() && list.rows().every((row) => selected.has(row) || !canSelect(row));
      return isAll ? list.total() : undefined;
    }),
    /** All that go with those that are ticked, or else with the first row. */
    all() {
      const rows = list.rows();
      const side = decisionGroup(first() ?? rows[0]);
      const others = rows.filter((row) => decisionGroup(row) === side && !selected.has(row));
      selected.set([...selected.inSelectionOrder(), ...others]);
    },

    decide<Answer>({ rows, ask, send, isReminder }: ManyDecision<Row, Answer>) {
      return deciding.run(async () => {
        const answer = await ask();
        if (!answer || !rows.length) return;
        const results = await send(answer);
        if (!results) throw new Refusal(AppMessages.SOMETHING_WENT_WRONG);

        const outcomes = rows.map((row, at) => ({ row, text: results.refusals[at] }));
        const refused = outcomes.filter(({ text }) => text !== null);
        const taken = outcomes.filter(({ text }) => text === null).map(({ row }) => row);
        if (!isReminder) removeFromLists(taken, results.isQueued);
        for (const row of taken) list.remove(row);
        selected.set(refused.map(({ row }) => row));
        if (refused.length) await refuse(refused, taken.length > 0);
        await deciding.showOutcome(success.message, success);
        await deciding.navigateIfStillOnPage(backTo);
      });
    },
  };
}
