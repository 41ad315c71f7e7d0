import { setTimeout } from 'node:timers/promises';
import type { ActionReply } from '../src/app/core/http/outcome.ts';
import { NotificationMetadata, type JobType } from '../src/app/core/constants/job-types.ts';
import { addDocument } from './cloud/documents.ts';
import { push } from './cloud/push.ts';
import { knownPerson } from './data/people.ts';
import type { Call } from './router.ts';
import { state } from './state.ts';

/** Whether writes that ask for it are filed as tickets. */
export const tickets = state(() => ({ isOn: true }));
const filed = state(() => ({ count: 0 }));

/**
 * Answers a write. One that asks to be ticketed takes effect 2 seconds later, and the person is told then,
 * in the words of `text`; any other takes effect at once. What `effect` gives is the answer of the second kind.
 */
export function ticket<Reply extends object = ActionReply>(
  { userId, query }: Pick<Call, 'userId' | 'query'>,
  jobType: JobType,
  text: string,
  effect: () => Reply | void,
): Reply | ActionReply {
  if (!tickets().isOn || query.ticketed !== 'true') return effect() ?? { responseCode: 0 };
  const current = filed();
  void setTimeout(2000).then(() => {
    // A reset has taken the ticket back.
    if (filed() !== current) return;
    effect();
    announce(userId, { jobType, title: text, body: '' });
  });
  return { ticketId: ++current.count };
}

export interface Notice {
  jobType: JobType;
  title: string;
  body: string;
  /** The three that a finished report has. */
  reportId?: number;
  vondId?: number;
  categoryId?: number;
}

/** Tells a person of finished work: by a notice in the tray and a push message. */
export function announce(userId: string, notice: Notice) {
  const { domain, userId: id, guid } = knownPerson(userId);
  addDocument(`user-data/${domain}\\${id}\\${guid}/notifications`, {
    ...notice,
    timestamp: new Date().toISOString(),
  });
  const report = { id: notice.vondId, fileName: notice.body };
  void push(userId, {
    notification: {
      title: NotificationMetadata.notificationType.get(notice.jobType)?.name,
      body: notice.title,
    },
    data: notice.vondId ? { notificationType: 'report', data: JSON.stringify(report) } : {},
  });
}
