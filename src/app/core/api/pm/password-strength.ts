export type PasswordStrength = 'emptyPass' | 'weakPass' | 'medPass' | 'strongPass';

/** A quick impression while somebody types. The company's own rules are asked of the server. */
export function getPasswordStrength(password: string): PasswordStrength {
  if (!password) return 'emptyPass';
  if (password.length < 7) return 'weakPass';
  const kinds = [/[!,@#$%^&*?_~]/, /[0-9]/].filter((kind) => kind.test(password)).length;
  return (['weakPass', 'medPass', 'strongPass'] as const)[kinds];
}
