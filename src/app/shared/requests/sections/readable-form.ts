import type { RequestForm } from '../../../core/api/approver/request-details';
import { TAG } from '../../../core/formats/plain-text';

/** The first HTML tag of a text, with its closing tag if there is one. */
const firstTag = new RegExp(`${TAG}(?:(?<content>[^]*?)</\\1>)?`, 'i');

/**
 * Removes the first HTML tag from each answer of a form, such as the `<p>` in `<p>Yes</p>`, with
 * its closing tag. Other tags stay, because the user may have typed them. If the form has neither a
 * name nor answers, returns an empty object.
 */
export function readableForm({ Form }: RequestForm): RequestForm {
  const Answers = (Form?.Answers ?? [])
    .map(({ Name, Answer }) => ({
      Name,
      Answer: String(Answer ?? '').replace(firstTag, '$<content>'),
    }))
    .filter(({ Name, Answer }) => `${Name ?? ''}${Answer}`.trim());
  return Form?.FormName?.trim() || Answers.length ? { Form: { ...Form!, Answers } } : {};
}
