import type { Router } from '@angular/router';
import { createPageCheck } from './page-check';

/**
 * Describes an action that the user has started. If the user has left the page when the action
 * ends, the message about the outcome shows `subject` as its heading.
 */
export interface ActionContext {
  /**
   * Name of the affected request, user or report. Empty if every message contains the name anyway.
   */
  subject: string;
  /** Returns whether the user has stayed on the page where the action began. */
  isStillOnPage: () => boolean;
}

/**
 * Creates the context of an action that several pages share. Actions of a single page don't need
 * this function, because `pageAction` creates their context.
 */
export const createActionContext = (router: Router, subject = ''): ActionContext => ({
  subject,
  isStillOnPage: createPageCheck(router),
});

/**
 * Creates the context of work that runs in the background, such as an export. The work doesn't
 * belong to a page, so its messages always show the subject.
 */
export const backgroundContext = (subject: string): ActionContext => ({
  subject,
  isStillOnPage: () => false,
});
