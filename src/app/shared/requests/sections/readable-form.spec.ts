import { expect, it } from 'vitest';
import { readableForm } from './readable-form';

it.each([
  ['<p>2200 Payroll</p>', '2200 Payroll'],
  ['<p class="x">One\nTwo</p>\n', 'One\nTwo\n'],
  ['<p>4410 Pilots', '4410 Pilots'],
  ['Yes<br>', 'Yes'],
  ['<p>Put <b> before it</p>', 'Put <b> before it'],
  ['<b>Crane</b> or <b>tug</b>', 'Crane or <b>tug</b>'],
  ['Access of <contractors>', 'Access of <contractors>'],
  ['More than 5, but < 10 and > 7', 'More than 5, but < 10 and > 7'],
])('shows the answer %j as %j', (Answer, text) => {
  const { Form } = readableForm({ Form: { FormName: '', Answers: [{ Name: '', Answer }] } });
  expect(Form?.Answers[0].Answer).toBe(text);
});
