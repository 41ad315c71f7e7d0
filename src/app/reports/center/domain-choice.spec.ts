/*
 * Runs createDomainSelection in a small host component and answers its requests by hand. The
 * domains have to be answered first, because the request for organizational units needs a domain's
 * ID. The tests then read the resulting signals, and change the selected domain to see what is
 * reset or cancelled.
 */
import { Component, input } from '@angular/core';
import { beforeEach, expect, it } from 'vitest';
import { ReportFilterType, type ReportFilter } from '../../core/api/reports/report.service';
import { openView } from '../../shared/people/people.fixture';
import { createDomainSelection } from './domain-choice';

@Component({ template: '' })
class Host {
  readonly filters = input.required<ReportFilter[]>();
  /**
   * A field initializer runs in an injection context, which the function needs. It receives the
   * input signal itself, not its value, because a required input can't be read yet at this point.
   */
  readonly choice = createDomainSelection(this.filters);
}

beforeEach(() => localStorage.setItem('baseUrl', 'https://main.test'));

const units = (...names: string[]) => ({
  ouList: names.map((name) => ({ canonicalName: name, distinguishedName: `OU=${name}` })),
});

async function open(isRequired: boolean) {
  const page = openView(Host, {
    filters: [
      { id: 'domain', filterType: ReportFilterType.DOMAIN, isRequired },
      { id: 'unit', filterType: ReportFilterType.ORGANIZATION_UNIT },
    ],
  });
  await page.settle();
  const connectorList = [4, 1, 9].map((id) => ({ connectorID: id, connectorName: `D${id}` }));
  await page.respond('/connectors', { responseCode: 0, connectorList });
  // Domain 4 is requested in both cases: it is the first domain, and "All" falls back to the first
  // one. The two spellings show that only "Builtin" with a capital letter is filtered out.
  await page.respond('/4/getOuLevel', units('Builtin', 'builtin', 'Staff'));
  return { ...page, choice: page.view.choice };
}

it.each([
  [true, 'D4', 'D4'],
  [false, 'All', ''],
])(
  'selects the first domain (if the filter is required: %s): %s',
  async (isRequired, first, sent) => {
    const { choice } = await open(isRequired);
    expect([choice.connectorList()[0].text, choice.connectorName()]).toEqual([first, sent]);
    expect(choice.ouList().map(({ text }) => text)).toEqual(['All', 'builtin', 'Staff']);
  },
);

it('resets the organizational unit when the domain changes', async () => {
  const { choice, http, settle, respond } = await open(false);
  choice.selectedOU.set('OU=Staff');
  choice.selectedConnector.set(1);
  // The reset is visible at once, before any response for domain 1: only the "All" option is left.
  expect([choice.selectedOU(), choice.ouList().length]).toEqual(['', 1]);

  await settle();
  // Left unanswered on purpose, so that selecting domain 9 has to cancel a request that is still
  // running.
  const slow = http.expectOne(({ url }) => url.endsWith('/1/getOuLevel'));
  choice.selectedConnector.set(9);
  await settle();
  await respond('/9/getOuLevel', units('Mail'));
  expect(slow.cancelled).toBe(true);
  expect(choice.ouList().map(({ text }) => text)).toEqual(['All', 'Mail']);
});
