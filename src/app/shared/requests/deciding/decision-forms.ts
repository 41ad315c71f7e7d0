import { inject, Service, signal, type Type } from '@angular/core';
import type { UserRow } from '../../../core/api/users/user-record';
import { onLogout } from '../../../core/events/on-logout';
import {
  affects,
  removesAny,
  RecordChanges,
  type RecordKey,
} from '../../../core/events/record-changes';
import { DialogService } from '../../../core/feedback/dialog.service';
import { PageDialogs } from '../../../core/feedback/page-dialogs';
import { UtilityService } from '../../../core/feedback/utility.service';
import type { DecisionSubject } from './decision-subject';

/** What the dialog of a decision is about, and what was entered in it. */
export type DecisionForm = ReturnType<typeof emptyForm>;

export function emptyForm(subject?: DecisionSubject) {
  return {
    subject,
    comment: signal(''),
    files: signal<readonly File[]>([]),
    /** Whom it is given to. */
    user: signal<UserRow | undefined>(undefined),
    isSensitive: signal(false),
    /** Undefined until somebody changes the name that a new group was asked for with. */
    groupName: signal<string | undefined>(undefined),
    /** Of files that the access-governance server has already. */
    evidenceIds: new Map<File, number | string>(),
  };
}

interface Kept {
  heading: string;
  rows: readonly RecordKey[];
  form: DecisionForm;
  /** Until then its dialog is open, or the person was called away from it. */
  isConfirmed: boolean;
}

/**
 * Opens the dialogs that ask for what goes with a decision. A decision may still come to nothing once it was
 * confirmed: refused, failed, or with a field missing. Then the next dialog for it begins with what was entered, until
 * the person cancels or leaves the page. So it does for whoever was called away from the dialog, wherever they come
 * back to it.
 */
@Service()
export class DecisionForms {
  private readonly dialogs = inject(DialogService);
  private readonly changes = inject(RecordChanges);
  private readonly utility = inject(UtilityService);
  private readonly pages = inject(PageDialogs);
  private kept: Kept[] = [];

  constructor() {
    this.pages.pageLeft.subscribe(
      () => (this.kept = this.kept.filter((each) => !each.isConfirmed)),
    );
    onLogout(() => (this.kept = []));
  }

  /**
   * What the dialog was closed with. Undefined when the person thought better of it, or has read that another tab was
   * quicker: the server might take a second decision, too.
   */
  async ask<Answer>(
    heading: string,
    subject: DecisionSubject,
    load: () => Promise<Type<unknown>>,
    inputs: object,
  ) {
    const { title, lines, extraDetails, rows } = subject;
    // What was entered for several may go on with some of them, never with others.
    const before = this.kept.find(
      (each) => each.heading === heading && rows.every((row) => affects(each, row)),
    );
    const form = before ? { ...before.form, subject } : emptyForm(subject);
    this.forget(subject);
    const kept: Kept = { heading, rows, form, isConfirmed: false };
    this.kept.push(kept);
    let [isDecided, isLeft] = [false, false];
    const meanwhile = this.changes.changed.subscribe(
      (news) => (isDecided ||= removesAny(news, rows)),
    );
    meanwhile.add(this.pages.pageLeft.subscribe(() => (isLeft = true)));
    const answer = await this.dialogs.ask<Answer>(
      [heading, title, ...lines, extraDetails?.()].filter(Boolean).join(', '),
      load,
      { ...inputs, form },
      { cssClass: 'fit', staysOpenOn: ['backdrop-click'] },
    );
    meanwhile.unsubscribe();
    kept.isConfirmed = !!answer;
    if (!answer && !isLeft) this.forget(subject);
    if (!answer || !isDecided) return answer;
    const message =
      rows.length > 1
        ? 'Some of these have been decided meanwhile. Nothing was sent: please decide on the others again.'
        : 'This has been decided meanwhile.';
    await this.utility.ask({ type: 'warning', message });
    return undefined;
  }

  /** For a decision that has gone through, and whose page stays. */
  forget({ rows }: DecisionSubject) {
    this.kept = this.kept.filter((each) => !rows.some((row) => affects(each, row)));
  }
}
