import { strip } from './cipher';
import { signatureOf, type FormSignatureRecord } from './form-signature';

const FIELDS = ['Company', 'UserName', 'Password', 'Submit'] as const;
const USER_NAME = '$$$USERNAME$$$';
/** Lets the form take in what was filled. */
const BEFORE_SUBMIT = 300;

/** No value can end its literal, or add a statement. */
const literal = (text: string) =>
  JSON.stringify(text).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');

/** By the kind of a locator: the script that lists its elements. */
const finders = new Map([
  ['id', (id: string) => `[document.getElementById(${literal(id)})]`],
  ['name', (name: string) => `Array.from(document.getElementsByName(${literal(name)}))`],
  ['accessor', (selector: string) => `[document.querySelector(${literal(selector)})]`],
]);

/** The script that fills a sign-in page and sends it. It holds the password: it is never logged or kept. */
export async function getScript(record: FormSignatureRecord, accessKey: string) {
  const signature = signatureOf(record);
  if (!signature || !record.Credentials) return '';
  const { uBytes, pBytes, cBytes } = record.Credentials;
  const values = {
    UserName: await strip(uBytes, accessKey),
    Password: await strip(pBytes, accessKey),
    Company: cBytes ? await strip(cBytes, accessKey) : '',
  };

  const actions: string[] = [];
  for (const name of FIELDS) {
    const { KeyBytes, ValueBytes } = signature[`${name}_Mobile`] ?? signature[name] ?? {};
    if (!KeyBytes || !ValueBytes) continue;
    const [kind, place] = [await strip(KeyBytes, accessKey), await strip(ValueBytes, accessKey)];
    if (kind === null || place === null) break;
    const [beforeColon] = place.trim().split(':');
    // By a function, or a "$&" in the name would mean something.
    const locator = beforeColon.replace(USER_NAME, () => values.UserName ?? USER_NAME);
    const elements = finders.get(kind.trim())?.(locator);
    if (!elements) continue;
    if (name === 'Submit') {
      actions.push(`setTimeout(() => { ${tried(`${elements}[0].click()`)} }, ${BEFORE_SUBMIT});`);
    } else if (values[name] !== null) {
      actions.push(
        tried(`for (const field of ${elements}) field.value = ${literal(values[name])}`),
      );
    }
  }
  return actions.join('\n');
}

/** A page may have only some of the fields, such as one that asks for the password alone. */
const tried = (action: string) => `try { ${action}; } catch {}`;
