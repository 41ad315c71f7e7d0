import { inject, Service, signal, type Type } from '@angular/core';
import type { UserRow } from '../../core/api/users/user-record';
import { onLogout } from '../../core/events/on-logout';
import { DialogService } from '../../core/feedback/dialog.service';
import { PageDialogs } from '../../core/feedback/page-dialogs';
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

/**
 * Opens the dialogs that ask for what goes with a decision. A decision may still come to nothing once it was
 * confirmed: refused, failed, or with a field missing. Then the next dialog for it begins with what was entered, until
 * the person cancels or leaves the page.
 */
@Service()
export class DecisionForms {
  private readonly dialogs = inject(DialogService);
  private readonly confirmed = new Map<string, { heading: string; form: DecisionForm }>();

  constructor() {
    const forget = () => this.confirmed.clear();
    inject(PageDialogs).left.subscribe(forget);
    onLogout(forget);
  }

  /** What the dialog was closed with; undefined when the person thought better of it. */
  async ask<Answer>(
    heading: string,
    subject: DecisionSubject,
    load: () => Promise<Type<unknown>>,
    inputs: object,
  ) {
    const { id, title, lines } = subject;
    const before = this.confirmed.get(id);
    const form = before?.heading === heading ? { ...before.form, subject } : emptyForm(subject);
    this.confirmed.delete(id);
    const answer = await this.dialogs.ask<Answer>(
      [heading, title, ...lines].join(', '),
      load,
      { ...inputs, form },
      { cssClass: 'fit keeps-input' },
    );
    if (answer) this.confirmed.set(id, { heading, form });
    return answer;
  }

  /** For a decision that has gone through, and whose page stays. */
  forget({ id }: DecisionSubject) {
    this.confirmed.delete(id);
  }
}
