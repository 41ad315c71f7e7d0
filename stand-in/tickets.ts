import { setTimeout } from 'node:timers/promises';
import type { ActionReply } from '../src/app/core/http/outcome.ts';
import { NotificationMetadata, type JobType } from '../src/app/core/constants/job-types.ts';
import { addDocument } from './cloud/documents.ts';
import { push } from './cloud/push.ts';
import { knownPerson } from './data/people.ts';
import type { Call } from './router.ts';
import { state } from './state.ts';

/** Whether changes are queued with a ticket if the request asks for it. */
export const tickets = state(() => ({ isOn: true }));
const filed = state(() => ({ count: 0 }));

/**
 * Makes a change and returns the response. If the request asks for a ticket, the change is made 2
 * seconds later, and a notification with `text` follows. Otherwise it's made immediately, and the
 * response is the result of `effect`.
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
    // A reset cancels pending tickets.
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
  /** These three fields exist only for finished reports. */
  reportId?: number;
  vondId?: number;
  categoryId?: number;
}

/** Notifies a user of completed work, with an entry in the notification tray and a push message. */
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
