/*
 * Checks which keys the "More" menu offers, depending on the auditor flag and on whether the
 * signed-in user owns the campaign.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { AuthService } from '../../core/session/auth.service';
import { createMoreDecisions } from './campaign-decisions';

afterEach(() => localStorage.clear());

it.each([
  [true, 'HARBOR', ['reassign', 'allow']],
  [true, 'DOCKS', ['reassign', 'allow', 'reassigntoowner']],
  [false, 'HARBOR', ['reassign']],
  [false, undefined, ['reassign', 'reassigntoowner']],
])(
  'returns the decisions for the "More" menu (auditor: %s, domain of the campaign owner: %s)',
  (isAuditor, OwnerDomain, keys) => {
    localStorage.setItem('baseUrl', 'https://main');
    const user = { UserId: 'olga.park', UserPrimaryDomain: 'HARBOR' };
    vi.spyOn(TestBed.inject(AuthService), 'getDecodedUserData').mockReturnValue(user);
    const decisionsOf = TestBed.runInInjectionContext(createMoreDecisions);
    // Ownership needs both the user ID and the domain to match, so olga.park in DOCKS isn't the
    // owner. Without access data, the owner counts as someone else.
    const access = OwnerDomain ? { OwnerDomain, OwnerUser: 'olga.park' } : undefined;
    expect(decisionsOf(isAuditor, access).map(({ key }) => key)).toEqual(keys);
  },
);
