import type { Campaign } from './campaign';

/** A campaign that can be shown. Its lists may hold empty entries, which stand for nothing. */
export function readable<Read extends Pick<Campaign, 'campaignTemplate'>>(campaign: Read): Read {
  if (!campaign.campaignTemplate) throw new Error('The campaign has no template.');
  const { auditItems, auditItemFilters, decisionsConfig } = campaign.campaignTemplate;
  return {
    ...campaign,
    campaignTemplate: {
      ...campaign.campaignTemplate,
      auditItems: entriesOf(auditItems),
      auditItemFilters: entriesOf(auditItemFilters),
      decisionsConfig: entriesOf(decisionsConfig),
    },
  };
}

function entriesOf<Entry>(list: Entry[]) {
  return list?.filter((entry) => entry) ?? list;
}
