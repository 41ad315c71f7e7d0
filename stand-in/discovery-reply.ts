import type { RdsReply } from '../src/app/core/discovery/rds.service.ts';
import { findPerson } from './data/people.ts';

/**
 * Names a user in requests to the discovery service: by email address, or by domain and user ID.
 */
export interface Lookup {
  email?: string;
  companyName?: string;
  domain?: string;
  userId?: string;
}

/** Wraps a result like all responses of the discovery service. */
export function reply<Result>(result: Result, error: string | null = null) {
  return {
    result,
    success: !error,
    error,
    targetUrl: null,
    unAuthorizedRequest: false,
    __abp: true,
  } satisfies RdsReply<Result>;
}

export function personOfLookup({ email, domain, userId }: Lookup) {
  return findPerson(email ?? `${domain}/${userId}`);
}
