/**
 * Returns a code in the format that servers expect: without spaces, and with digits from all
 * scripts converted to 0 to 9.
 */
export function normalizeCode(text: string) {
  return text.replace(/\s/g, '').replace(/\p{Nd}/gu, valueOf);
}

/**
 * Returns the value of a digit. In each script, the ten digits have consecutive character codes.
 */
function valueOf(digit: string) {
  const code = digit.codePointAt(0)!;
  let zero = code;
  while (/\p{Nd}/u.test(String.fromCodePoint(zero - 1))) zero--;
  return String((code - zero) % 10);
}
