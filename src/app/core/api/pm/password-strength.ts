export type PasswordStrength = 'emptyPass' | 'weakPass' | 'medPass' | 'strongPass';

/**
 * Estimates the strength of a password while the user types. The company's own rules are checked by
 * the server.
 */
export function getPasswordStrength(password: string): PasswordStrength {
  if (!password) return 'emptyPass';
  if (password.length < 7) return 'weakPass';
  const kinds = [/[!,@#$%^&*?_~]/, /[0-9]/].filter((kind) => kind.test(password)).length;
  return (['weakPass', 'medPass', 'strongPass'] as const)[kinds];
}
