import type { RdsReply } from '../src/app/core/discovery/rds.service.ts';
import { findPerson } from './data/people.ts';

/** How somebody is named to the discovery service. */
export interface Lookup {
  email?: string;
  companyName?: string;
  domain?: string;
  userId?: string;
}

/** The envelope of all that the discovery service says. */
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
