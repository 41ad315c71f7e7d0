import type { Router } from '@angular/router';
import { createPageCheck } from './page-check';

/**
 * Context of an action that the user has started. If the user has left the page when the action
 * ends, the message about its outcome shows the subject as its heading.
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
 * Creates the context of an action that several pages share. For all other actions, `pageAction`
 * creates the context.
 */
export const createActionContext = (router: Router, subject = ''): ActionContext => ({
  subject,
  isStillOnPage: createPageCheck(router),
});

/**
 * Creates the context of background work that no page shows, such as an export. Its messages always
 * show the subject.
 */
export const backgroundContext = (subject: string): ActionContext => ({
  subject,
  isStillOnPage: () => false,
});
