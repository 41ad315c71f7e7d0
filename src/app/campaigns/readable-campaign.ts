import type { Campaign } from './campaign';

/** Returns a campaign that can be displayed: without the empty entries of its lists, and with texts in place of null. */
export function withoutNullValues<Read extends Pick<Campaign, 'campaignTemplate'>>(
  campaign: Read,
): Read {
  if (!campaign.campaignTemplate) throw new Error('The campaign has no template.');
  const { name, description, auditItems, auditItemFilters, decisionsConfig } =
    campaign.campaignTemplate;
  return {
    ...campaign,
    campaignTemplate: {
      ...campaign.campaignTemplate,
      name: name ?? '',
      description: description ?? '',
      auditItems: withoutEmptyEntries(auditItems),
      auditItemFilters: withoutEmptyEntries(auditItemFilters),
      decisionsConfig: withoutEmptyEntries(decisionsConfig),
    },
  };
}

function withoutEmptyEntries<Entry>(list: Entry[]) {
  return list?.filter((entry) => entry) ?? list;
}
