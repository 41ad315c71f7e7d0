/** Returns a typed code as servers expect it: without blanks, and with the digits of all scripts as 0 to 9. */
export function plainCode(text: string) {
  return text.replace(/\s/g, '').replace(/\p{Nd}/gu, valueOf);
}

/** Each script has its ten digits in a row. */
function valueOf(digit: string) {
  const code = digit.codePointAt(0)!;
  let zero = code;
  while (/\p{Nd}/u.test(String.fromCodePoint(zero - 1))) zero--;
  return String((code - zero) % 10);
}
