import type { ReportRecord } from '../api/reports/report-delivery.service';
import type { PushMessage } from './push-provider';

/** A request as a message names it. */
export interface RequestRecord {
  id: number;
  description?: string;
}

/** What a message is about, by its kind. One that can't be read, or is of another kind, has only its texts. */
export type PushSubject =
  | { kind: 'request' | 'request-history'; request: RequestRecord }
  | { kind: 'new-requests'; count: number }
  | { kind: 'report'; report: ReportRecord }
  | { kind: 'plain' };

export function parsePushSubject(message: PushMessage): PushSubject {
  const kind = message.data?.notificationType;
  const record = recordOf(message);
  if (!record) {
    const count = Number(parsed(message.data?.data));
    return kind === 'request' && count > 0 ? { kind: 'new-requests', count } : { kind: 'plain' };
  }
  if (kind === 'request' || kind === 'request-history') return { kind, request: record };
  return kind === 'report'
    ? { kind, report: { id: record.id, fileName: String(record.fileName ?? '') } }
    : { kind: 'plain' };
}

/** The record that a message carries, whatever its kind. */
export function recordOf({ data }: PushMessage) {
  const value = parsed(data?.data) as Partial<RequestRecord & ReportRecord> | null;
  const id = Number(value?.id);
  return id ? { ...value, id } : undefined;
}

function parsed(text: unknown): unknown {
  try {
    return typeof text === 'string' ? JSON.parse(text) : text;
  } catch {
    return undefined;
  }
}

/** The body is empty when the message has none. */
export function textsOf({ notification, data }: PushMessage) {
  const { title, body } = { ...notification, ...data?.aps?.alert };
  return { title, body: body ?? '' };
}
