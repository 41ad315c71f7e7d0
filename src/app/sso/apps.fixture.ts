/*
 * Builds applications for tests from little more than a name, and turns lists into strings that
 * show their order.
 */
import { ApplyMetrics, toSsoApp } from './metrics';
import type { AppMetrics, SsoApp } from './sso-app';

/**
 * Values in `fields` override the defaults, including the Id, which otherwise equals the name.
 */
export function appOf(Name: string, fields: Partial<SsoApp> = {}, metrics?: AppMetrics) {
  const record = { Id: Name, Name, AccessKey: `key-${Name}`, CredentialsPopulated: true };
  return ApplyMetrics(toSsoApp({ ...record, ...fields }), metrics);
}

export const joinedAppNames = (apps: readonly { Name: string }[]) =>
  apps.map(({ Name }) => Name).join(' ');
