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

/** Input in a decision dialog, and the record that the decision is about. */
export type DecisionForm = ReturnType<typeof emptyForm>;

export function emptyForm(subject?: DecisionSubject) {
  return {
    subject,
    comment: signal(''),
    files: signal<readonly File[]>([]),
    /** User who gets the reassigned record. */
    user: signal<UserRow | undefined>(undefined),
    isSensitive: signal(false),
    /** Undefined until the approver changes the requested name of a new group. */
    groupName: signal<string | undefined>(undefined),
    /**
     * IDs of the files that have already been uploaded to the access-governance server. If the
     * decision has to be sent again, these files aren't uploaded again.
     */
    evidenceIds: new Map<File, number | string>(),
  };
}

interface StoredForm {
  heading: string;
  rows: readonly RecordKey[];
  form: DecisionForm;
  /**
   * Whether the user has confirmed the dialog. If so, the input is deleted when the user leaves the
   * page.
   */
  isConfirmed: boolean;
}

/**
 * Opens the dialogs for decisions. If the user has to enter something twice, the dialog starts with
 * the previous input:
 *
 * - After a decision was refused or failed. This input is deleted when the user cancels or leaves
 *   the page.
 * - After the user left the page without closing the dialog. This input is also restored if the
 *   user makes the same decision on another page.
 */
@Service()
export class DecisionForms {
  private readonly dialogs = inject(DialogService);
  private readonly changes = inject(RecordChanges);
  private readonly utility = inject(UtilityService);
  private readonly pages = inject(PageDialogs);
  private storedForms: StoredForm[] = [];

  constructor() {
    this.pages.pageLeft.subscribe(
      () => (this.storedForms = this.storedForms.filter((each) => !each.isConfirmed)),
    );
    onLogout(() => (this.storedForms = []));
  }

  /**
   * Opens a dialog and returns its result. Returns undefined if the user cancels. If another tab
   * has sent a decision while the dialog was open, shows a message and returns undefined. The
   * server might otherwise accept both decisions.
   */
  async ask<Answer>(
    heading: string,
    subject: DecisionSubject,
    load: () => Promise<Type<unknown>>,
    inputs: object,
  ) {
    const { title, lines, extraDetails, rows } = subject;
    // If the user has deselected some requests since the previous attempt, restore the input. If
    // they have added a request, start with an empty form.
    const previous = this.storedForms.find(
      (each) => each.heading === heading && rows.every((row) => affects(each, row)),
    );
    const form = previous ? { ...previous.form, subject } : emptyForm(subject);
    this.forget(subject);
    const storedForm: StoredForm = { heading, rows, form, isConfirmed: false };
    this.storedForms.push(storedForm);
    let [isDecided, isLeft] = [false, false];
    const subscription = this.changes.changed.subscribe(
      (news) => (isDecided ||= removesAny(news, rows)),
    );
    subscription.add(this.pages.pageLeft.subscribe(() => (isLeft = true)));
    const answer = await this.dialogs.ask<Answer>(
      [heading, title, ...lines, extraDetails?.()].filter(Boolean).join(', '),
      load,
      { ...inputs, form },
      { cssClass: 'fit', staysOpenOn: ['backdrop-click'] },
    );
    subscription.unsubscribe();
    storedForm.isConfirmed = !!answer;
    if (!answer && !isLeft) this.forget(subject);
    if (!answer || !isDecided) return answer;
    const message =
      rows.length > 1
        ? 'Some of these no longer need your decision, so nothing was sent. Review the rest and try again.'
        : 'This no longer needs your decision, so nothing was sent.';
    await this.utility.ask({ type: 'warning', message });
    return undefined;
  }

  /**
   * Deletes the stored input. Call this method if the server has accepted a decision and the page
   * stays open. When the user leaves the page, the input is deleted anyway.
   */
  forget({ rows }: DecisionSubject) {
    this.storedForms = this.storedForms.filter((each) => !rows.some((row) => affects(each, row)));
  }
}
