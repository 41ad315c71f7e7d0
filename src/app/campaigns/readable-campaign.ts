import type { Campaign } from './campaign';

/**
 * Replaces null texts with empty strings and removes empty list entries, so that the campaign can
 * be displayed.
 */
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
