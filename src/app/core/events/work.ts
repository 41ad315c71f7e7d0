import type { Router } from '@angular/router';
import { stillHere } from './still-here';

/** What the person has set off. Its end may find them elsewhere, and then names what it was about. */
export interface Work {
  /** The request, person or report, in words. Empty where each message names it anyway. */
  subject: string;
  /** Whether the person still sees the page where it began. */
  isHere: () => boolean;
  begun: number;
  /** No answer came for so long that the person was let go, and may be at the next one by now. */
  isOverdue?: boolean;
}

const underWay: Work[] = [];

export function beginWork(router: Router, subject = ''): Work {
  const work = { subject, isHere: stillHere(router), begun: performance.now() };
  underWay.push(work);
  return work;
}

/** That no page shows, such as an export in the background: each message names it. */
export const pagelessWork = (subject: string): Work => ({ subject, isHere: () => false, begun: 0 });

export function endWork(work: Work) {
  const at = underWay.indexOf(work);
  if (at >= 0) underWay.splice(at, 1);
}

/** For what several pages do: `sending` sees to it for the others. */
export async function asWork<Result>(
  router: Router,
  subject: string,
  step: (work: Work) => Promise<Result>,
) {
  const work = beginWork(router, subject);
  try {
    return await step(work);
  } finally {
    endWork(work);
  }
}

/** For a call: what it belongs to, as far as anybody can tell. */
export const workOfCall = (begun: number) => underWay.findLast((work) => work.begun <= begun);
