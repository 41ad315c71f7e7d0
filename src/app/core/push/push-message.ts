import type { ReportRecord } from '../api/reports/report-delivery.service';
import type { PushMessage } from './push-provider';

/** Request that a push message refers to. */
export interface RequestRecord {
  id: number;
  description?: string;
}

/**
 * What a push message is about. If the message has an unknown kind or can't be read, the kind is
 * "plain", and only its title and text are shown.
 */
export type PushSubject =
  | { kind: 'request' | 'request-history'; request: RequestRecord }
  | { kind: 'new-requests'; count: number }
  | { kind: 'report'; report: ReportRecord }
  | { kind: 'plain' };

export function parsePushSubject(message: PushMessage): PushSubject {
  const kind = message.data?.notificationType;
  const record = recordOf(message);
  if (!record) {
    const count = Number(parseJson(message.data?.data));
    return kind === 'request' && count > 0 ? { kind: 'new-requests', count } : { kind: 'plain' };
  }
  if (kind === 'request' || kind === 'request-history') return { kind, request: record };
  return kind === 'report'
    ? { kind, report: { id: record.id, fileName: String(record.fileName ?? '') } }
    : { kind: 'plain' };
}

/** Returns the record that a push message contains, whatever its kind. */
export function recordOf({ data }: PushMessage) {
  const value = parseJson(data?.data) as Partial<RequestRecord & ReportRecord> | null;
  const id = Number(value?.id);
  return id ? { ...value, id } : undefined;
}

function parseJson(text: unknown): unknown {
  try {
    return typeof text === 'string' ? JSON.parse(text) : text;
  } catch {
    return undefined;
  }
}

export function textsOf({ notification, data }: PushMessage) {
  const { title, body } = { ...notification, ...data?.aps?.alert };
  return { title, body: body ?? '' };
}
