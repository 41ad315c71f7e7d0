import type { RequestForm } from '../../../core/api/approver/request-details';
import { isReply } from '../../../core/http/outcome';

/**
 * Answers are shown as text. Only the first tag of each goes; the rest may be what was typed. A form that says nothing
 * is none.
 */
export function readableForm({ Form }: RequestForm): RequestForm {
  const Answers = (Form?.Answers ?? [])
    .filter(isReply)
    .map(({ Name, Answer }) => ({ Name, Answer: String(Answer ?? '').replace(/<.+?>/, '') }))
    .filter(({ Name, Answer }) => `${Name ?? ''}${Answer}`.trim());
  return Form?.FormName?.trim() || Answers.length ? { Form: { ...Form!, Answers } } : {};
}
