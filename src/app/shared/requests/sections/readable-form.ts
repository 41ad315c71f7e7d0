import type { RequestForm } from '../../../core/api/approver/request-details';
import { isReply } from '../../../core/http/outcome';

/**
 * Converts the answers of a form to plain text. Only the first tag of each answer is removed,
 * because the others may be part of what the user typed. A form without a name and answers is
 * treated as missing.
 */
export function readableForm({ Form }: RequestForm): RequestForm {
  const Answers = (Form?.Answers ?? [])
    .filter(isReply)
    .map(({ Name, Answer }) => ({ Name, Answer: String(Answer ?? '').replace(/<.+?>/, '') }))
    .filter(({ Name, Answer }) => `${Name ?? ''}${Answer}`.trim());
  return Form?.FormName?.trim() || Answers.length ? { Form: { ...Form!, Answers } } : {};
}
