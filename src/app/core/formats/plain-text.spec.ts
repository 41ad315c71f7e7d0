/*
 * Checks two ways to handle markup: `plainText` turns it into text with line breaks, while
 * `escapeTypedAngleBrackets` keeps it as HTML and escapes only typed brackets, so that a parser
 * shows them as text.
 */
import { expect, it } from 'vitest';
import { plainText, escapeTypedAngleBrackets } from './plain-text';

it.each([
  ['Who <b class="x">still needs</b> it?<script>alert("<b>")</script>', 'Who still needs it?'],
  ['<p>One</p><p>Two<br/>Three</p>', 'One\nTwo\nThree'],
  ['R&amp;D &lt;b&gt; &amp;lt; &#233;', 'R&D <b> &lt; &#233;'],
  ['Below 5 < 6 and a<4, 7 > 3', 'Below 5 < 6 and a<4, 7 > 3'],
  [
    'Access of <contractors> & a<b, 5 > 3, i <b or u> v',
    'Access of <contractors> & a<b, 5 > 3, i <b or u> v',
  ],
  [null, ''],
])('converts HTML to plain text: %s', (markup, text) => expect(plainText(markup)).toBe(text));

it.each([
  ['R&D <team> Zoë', 'R&D <team> Zoë'],
  ['<p>For <b class="x">R&amp;D</b> <team></p><script>alert("<b>")</script>', 'For R&D <team>'],
  ['a<b, 5 > 3<!-- <team> -->', 'a<b, 5 > 3'],
])('keeps the text that users typed in angle brackets: %s', (markup, text) => {
  const page = new DOMParser().parseFromString(escapeTypedAngleBrackets(markup), 'text/html');
  // The text content of a page includes the code of its scripts, so they must go before the
  // comparison.
  page.querySelectorAll('script').forEach((script) => script.remove());
  expect(page.body.textContent).toBe(text);
});
