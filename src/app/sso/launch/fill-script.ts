import { hasTwoBytes, strip } from './cipher';
import { signatureOf, type FormSignature, type FormSignatureRecord } from './form-signature';

const FIELDS = ['Company', 'UserName', 'Password', 'Submit'] as const;
const USER_NAME = '$$$USERNAME$$$';
/** Lets the form take in what was filled. */
const SUBMIT_DELAY = 300;

/** No value can end its literal, or add a statement. */
const literal = (value: unknown) =>
  JSON.stringify(value).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');

const LOCATOR_TYPES = ['id', 'name', 'accessor'];

/**
 * Runs in the sign-in page. A field is its kind, its place and what goes in, if anything. It gives the names of those
 * that the page has. A page with none but fields that were `sent` before is a refused form come back: it is left to the
 * person, since sending it again and again would lock their account. Without `sent` it only looks.
 *
 * If the value of a field is null, the user has to enter it. Then the script doesn't press the button either, because
 * some sites lock an account after a few sign-ins with an empty password.
 */
const FILL_FUNCTION = `(fields, button, sent) => {
  const find = ([kind, place]) => {
    try {
      if (kind === 'name') return Array.from(document.getElementsByName(place));
      const element = kind === 'id' ? document.getElementById(place) : document.querySelector(place);
      return element ? [element] : [];
    } catch {
      return [];
    }
  };
  const nameOf = ([kind, place]) => kind + ' ' + place;
  const found = fields.filter((field) => find(field).length);
  if (sent && found.some((field) => !sent.includes(nameOf(field)))) {
    for (const field of found)
      if (typeof field[2] === 'string') for (const element of find(field)) element.value = field[2];
    const isComplete = found.every((field) => field[2] !== null);
    if (button && isComplete) setTimeout(() => find(button).slice(0, 1).forEach((it) => it.click()), ${SUBMIT_DELAY});
  }
  return found.map(nameOf);
}`;

type ElementLocator = [kind: string, place: string];

function fieldOf(signature: FormSignature, name: (typeof FIELDS)[number]) {
  return signature[`${name}_Mobile`] ?? signature[name] ?? {};
}

/**
 * The script that fills a sign-in page and sends it, unless its fields were `sent` before. It holds the password: it is
 * never logged or kept. With null for `sent` it holds none, and only gives the names of the fields that the page has.
 */
export async function getScript(
  record: FormSignatureRecord,
  accessKey: string,
  sent: readonly string[] | null = [],
) {
  const signature = signatureOf(record);
  if (!signature || !record.Credentials) return '';
  const { uBytes, pBytes, cBytes } = record.Credentials;
  // A name all in Chinese letters could be one of others, with one byte each. The kind of a place can't.
  const kind = FIELDS.map((name) => fieldOf(signature, name).KeyBytes).find((bytes) => bytes);
  const isWide = !!kind && (await hasTwoBytes(kind, accessKey));
  const values = {
    UserName: await strip(uBytes, accessKey, isWide),
    Password: (await strip(pBytes, accessKey, isWide)) || null,
    Company: cBytes ? await strip(cBytes, accessKey, isWide) : '',
  };

  const fields: [...ElementLocator, value?: string | null][] = [];
  let button: ElementLocator | undefined;
  for (const name of FIELDS) {
    const { KeyBytes, ValueBytes } = fieldOf(signature, name);
    if (!KeyBytes || !ValueBytes) continue;
    const [key, place] = [await strip(KeyBytes, accessKey), await strip(ValueBytes, accessKey)];
    if (key === null || place === null) break;
    const kind = key.trim();
    if (!LOCATOR_TYPES.includes(kind)) continue;
    const [beforeColon] = place.trim().split(':');
    // By a function, or a "$&" in the name would mean something.
    const locator = beforeColon.replace(USER_NAME, () => values.UserName ?? USER_NAME);
    if (name === 'Submit') button = [kind, locator];
    else fields.push([kind, locator, sent && values[name]]);
  }
  // Some pages have nothing but a button to go on with.
  if (!fields.length && button) fields.push(button);
  return `(${FILL_FUNCTION})(${literal(fields)}, ${literal(button ?? null)}, ${literal(sent)})`;
}
