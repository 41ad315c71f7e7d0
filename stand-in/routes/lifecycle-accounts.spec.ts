/*
 * Follows a deletion through its two stages on a fake clock: the accounts are disabled at once and
 * removed when their date has passed. `makeDueChanges` is called by hand instead of waiting for a
 * timer.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { knownPerson } from '../data/people.ts';
import { makeDueChanges } from '../planned-changes.ts';
import { answerFrom } from '../router.ts';
import { resetToSamples } from '../samples.ts';
import accountRoutes from './lifecycle-accounts.ts';

beforeEach(resetToSamples);

it('accounts are disabled now and deleted on the selected date, unless a reset comes first', async () => {
  vi.useFakeTimers({ now: Date.parse('2031-01-01') });
  onTestFinished(() => void vi.useRealTimers());
  const accounts = () => knownPerson('tina.vale').accounts.map(({ isDisabled }) => isDisabled);
  const path = '/vond/api/domains/HARBOR/users/tina.vale/account';
  const deleteAccounts = async () => {
    vi.setSystemTime('2031-01-01');
    const connectorList = ['HARBOR', 'Oracle OID'];
    const body = { connectorList, disableDateTime: '', deleteDateTime: '2031-03-01T08:00:00Z' };
    const received = { method: 'DELETE', url: path, path, query: {}, body, headers: {}, at: '' };
    await answerFrom(accountRoutes, received, 'nora.park');
    makeDueChanges();
    // The planned changes were just run, but the deletion is still two months ahead, so the
    // accounts must remain.
    expect(accounts()).toEqual([true, true]);
    vi.setSystemTime('2031-03-02');
  };

  await deleteAccounts();
  makeDueChanges();
  expect(accounts()).toEqual([]);

  resetToSamples();
  await deleteAccounts();
  // This reset must also drop the planned deletion, or the next line would remove the restored
  // accounts.
  resetToSamples();
  makeDueChanges();
  expect(accounts()).toEqual([false, false]);
});
