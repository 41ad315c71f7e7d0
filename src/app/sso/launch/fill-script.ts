import { hasTwoBytes, strip } from './cipher';
import { signatureOf, type FormSignature, type FormSignatureRecord } from './form-signature';

const FIELDS = ['Company', 'UserName', 'Password', 'Submit'] as const;
const USER_NAME = '$$$USERNAME$$$';
/**
 * Milliseconds to wait before submitting the form, so that the page can process the entered values.
 */
const SUBMIT_DELAY = 300;

/**
 * Converts a value to a JavaScript literal. Special characters are escaped, so that the value can't
 * inject code into the script.
 */
const literal = (value: unknown) =>
  JSON.stringify(value).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');

const LOCATOR_TYPES = ['id', 'name', 'accessor'];

/**
 * Function that runs in an application's sign-in page. It fills in the fields, presses the button,
 * and returns the fields that it found. Each field is an array with the type of its locator, the
 * locator, and the value to enter.
 *
 * `sent` contains the fields that were filled in before. If the page contains only such fields, the
 * site has rejected the credentials. The function then doesn't submit the form again, because
 * repeated attempts could lock the user's account. If `sent` is null, the function only looks for
 * the fields.
 *
 * If the value of a field is null, the user has to enter it. The function then doesn't press the
 * button either, because some sites lock an account after a few sign-ins with an empty password.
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
 * Returns a script that fills in and submits a sign-in page. The script does nothing if the page
 * contains only fields that were already `sent`. The script contains the password, so it must never
 * be logged or stored.
 *
 * If `sent` is null, the script doesn't contain the password, and only returns the fields that the
 * page contains.
 */
export async function getScript(
  record: FormSignatureRecord,
  accessKey: string,
  sent: readonly string[] | null = [],
) {
  const signature = signatureOf(record);
  if (!signature || !record.Credentials) return '';
  const { uBytes, pBytes, cBytes } = record.Credentials;
  // Find out whether the record uses two bytes per character. The user name doesn't always reveal
  // this, for example if it is in Chinese. The type of a locator does, because it is in ASCII.
  const kind = FIELDS.map((name) => fieldOf(signature, name).KeyBytes).find((bytes) => bytes);
  const isTwoByteText = !!kind && (await hasTwoBytes(kind, accessKey));
  const values = {
    UserName: await strip(uBytes, accessKey, isTwoByteText),
    Password: (await strip(pBytes, accessKey, isTwoByteText)) || null,
    Company: cBytes ? await strip(cBytes, accessKey, isTwoByteText) : '',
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
    // Use a function as the replacement, because "$&" in a user name would have a special meaning
    // in a string.
    const locator = beforeColon.replace(USER_NAME, () => values.UserName ?? USER_NAME);
    if (name === 'Submit') button = [kind, locator];
    else fields.push([kind, locator, sent && values[name]]);
  }
  // If there are no fields, treat the button as one, so that it is pressed. Some sign-in pages
  // contain only a button that leads to the next page.
  if (!fields.length && button) fields.push(button);
  return `(${FILL_FUNCTION})(${literal(fields)}, ${literal(button ?? null)}, ${literal(sent)})`;
}
