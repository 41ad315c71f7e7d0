import type { Router } from '@angular/router';
import { createPageCheck } from './page-check';

/** What the person has set off. Its end may find them elsewhere, and then names what it was about. */
export interface ActionContext {
  /** The request, person or report, in words. Empty where each message names it anyway. */
  subject: string;
  /** Whether the person still sees the page where it began. */
  isStillOnPage: () => boolean;
}

/** For what several pages do: `pageAction` sees to it for the others. */
export const createActionContext = (router: Router, subject = ''): ActionContext => ({
  subject,
  isStillOnPage: createPageCheck(router),
});

/** That no page shows, such as an export in the background: each message names it. */
export const backgroundContext = (subject: string): ActionContext => ({
  subject,
  isStillOnPage: () => false,
});
