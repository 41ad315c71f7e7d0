import type { RequestForm } from '../../../core/api/approver/request-details';

/**
 * Removes the first HTML tag from each answer of a form, such as the `<p>` in `<p>Yes</p>`. Other
 * tags stay, because the user may have typed them. If the form has neither a name nor answers,
 * returns an empty object.
 */
export function readableForm({ Form }: RequestForm): RequestForm {
  const Answers = (Form?.Answers ?? [])
    .map(({ Name, Answer }) => ({ Name, Answer: String(Answer ?? '').replace(/<.+?>/, '') }))
    .filter(({ Name, Answer }) => `${Name ?? ''}${Answer}`.trim());
  return Form?.FormName?.trim() || Answers.length ? { Form: { ...Form!, Answers } } : {};
}
