/*
 * Manages certification campaigns and the assignment imports for them. A campaign takes two calls:
 * the first stores a template and returns its ID, and the second moves that template into a new
 * campaign. `campaignsOf` limits what a user can count, list, read or change. Previews and imports
 * both get their column names from `columnsOf`. A refusal is a normal reply with a null result and
 * a message, while `notFound` sends the status 404.
 */
import {
  ImportType,
  type AssignmentImportColumnMapping,
  type ImportFile,
  type NewAssignmentImport,
} from '../../src/app/campaigns/assignment-import.ts';
import type { CampaignService } from '../../src/app/campaigns/campaign.service.ts';
import {
  AuditItemFilterType,
  CampaignStatus,
  type Campaign,
  type CampaignTemplate,
  type NewCampaign,
} from '../../src/app/campaigns/campaign.ts';
import { assignmentsIn } from '../data/assignments.ts';
import { addCampaign, campaigns } from '../data/campaigns.ts';
import { route, type ReplyOf } from '../router.ts';
import {
  agProperties,
  assignmentImports,
  readyMadeImports,
  thingsToAudit,
  userFilterValues,
} from '../samples/campaigns.ts';
import { nextId, state } from '../state.ts';

/** Templates for which no campaign exists yet. */
const templates = state(() => new Map<number, CampaignTemplate>());

const refused = (message: string) => ({ result: null, message });
const notFound = () => Response.json({ title: 'Not Found' }, { status: 404 });

/** Returns the campaigns that the user owns, audits or reviews. */
function campaignsOf(user: string) {
  return [...campaigns().values()].filter(({ id, owner, campaignTemplate }) => {
    const { auditorUserId, reviewerUserId } = campaignTemplate;
    // Whoever decides at least one assignment of the campaign sees it too, even if the template
    // doesn't name them.
    const deciders = assignmentsIn(id).map(({ decider }) => decider);
    return [owner.userId, auditorUserId, reviewerUserId, ...deciders].includes(user);
  });
}

/** Routes for certification campaigns. */
export default [
  route(
    'GET',
    '/agsrv/UserPermissions',
    ({ userId }) =>
      ({ canUserCreateCampaigns: userId === 'owen.park' }) satisfies ReplyOf<
        CampaignService['getCampaignPermissions']
      >,
  ),

  route('GET', '/agsrv/Campaign/count', ({ userId }) => {
    const own = campaignsOf(userId);
    // Counts the campaigns for each status. Statuses without campaigns are dropped below, so a
    // user who has none gets an empty list.
    const counts = Object.values(CampaignStatus).map((campaignStatus) => ({
      campaignStatus,
      count: own.filter((campaign) => campaign.campaignStatus === campaignStatus).length,
    }));
    return {
      result: counts.filter(({ count }) => count) satisfies ReplyOf<
        CampaignService['getCampaignCount']
      >,
    };
  }),

  route('GET', '/agsrv/Campaign', ({ userId, query: { campaignStatus } }) => ({
    result: campaignsOf(userId).filter(
      (campaign) => !campaignStatus || campaign.campaignStatus === Number(campaignStatus),
    ),
  })),

  route('GET', '/agsrv/Campaign/:id', ({ params, userId }) => {
    const result = campaignsOf(userId).find(({ id }) => id === Number(params.id));
    return result ? { result } : notFound();
  }),

  route('POST', '/agsrv/CampaignTemplate', ({ body }) => {
    const template = body as CampaignTemplate;
    // Only the names of existing campaigns are taken. A template that still waits for its campaign
    // doesn't block its name.
    if ([...campaigns().values()].some(({ campaignTemplate: { name } }) => name === template.name))
      return refused(`There is already a campaign called "${template.name}".`);
    const id = nextId();
    // The new ID comes after the spread, so it replaces an ID in the body.
    templates().set(id, { ...template, id });
    return { result: id } satisfies ReplyOf<CampaignService['createCampaignTemplate']>;
  }),

  route('POST', '/agsrv/Campaign', ({ body, userId }) => {
    const { campaignTemplateId, startDate, endDate, snapshotDate } = body as NewCampaign;
    const campaignTemplate = templates().get(campaignTemplateId);
    if (!campaignTemplate) return refused('The campaign has no template.');
    // A template serves for one campaign. A second call with the same ID is refused by the check
    // above.
    templates().delete(campaignTemplateId);
    const { id } = addCampaign({
      owner: userId,
      campaignStatus: CampaignStatus.SCHEDULED,
      startDate,
      endDate,
      snapshotDate,
      campaignTemplate: { ...campaignTemplate },
    });
    return { result: id };
  }),

  route('PATCH', '/agsrv/CampaignTemplate', ({ body, userId }) => {
    const template = body as Campaign['campaignTemplate'];
    // The body contains the ID of the template, not that of the campaign. A template that has no
    // campaign yet, or whose campaign the user can't see, isn't found.
    const campaign = campaignsOf(userId).find(({ campaignTemplate: { id } }) => id === template.id);
    if (!campaign) return notFound();
    // Replaces the template as a whole, so the body must also contain the fields that don't
    // change.
    campaign.campaignTemplate = template;
    return { result: true };
  }),

  route('GET', '/agsrv/ThingsToAudit', () => thingsToAudit),

  // The path contains the literal text ":auditItemFilterType", because the application sends the
  // actual value in the query.
  route(
    'GET',
    '/agsrv/UserFilterValues/:name',
    ({ params, query: { auditItemFilterType = '' } }) => {
      if (params.name !== ':auditItemFilterType') return notFound();
      // This filter type fails on each call. The other types return their values, or an empty list
      // if they have none.
      if (Number(auditItemFilterType) === AuditItemFilterType.Enrolled)
        return Response.json({ message: 'The directory is busy.' }, { status: 500 });
      return userFilterValues[auditItemFilterType] ?? [];
    },
  ),

  route('GET', '/agsrv/AssignmentImport', () => ({ result: assignmentImports() })),

  route('GET', '/agsrv/AssignmentImport/static', () => ({ result: readyMadeImports })),

  route('GET', '/agsrv/AssignmentImport/:id', ({ params }) => {
    // Created and ready-made imports are listed by separate routes but share this one for a single
    // import, so both lists are searched.
    const result = [...assignmentImports(), ...readyMadeImports].find(
      ({ id }) => id === Number(params.id),
    );
    return result ? { result } : notFound();
  }),

  route('POST', '/agsrv/AssignmentImport/preview', ({ body }) => {
    // A preview stores nothing. The import reads the columns again from the file in its own
    // request.
    const columns = columnsOf(body as ImportFile);
    return columns.length ? { result: columns } : refused(NO_COLUMNS);
  }),

  route('POST', '/agsrv/AssignmentImport', ({ body }) => {
    // `file` is the rest of the body, including the data and the type that `columnsOf` needs.
    const { symbolicName, description, ...file } = body as NewAssignmentImport;
    if (!file.data) return refused('Choose a file with assignments.');
    const names = columnsOf(file);
    if (!names.length) return refused(NO_COLUMNS);
    // Numbers start at 1, so the heading "Login,Role" gives Login the number 1 and Role the number
    // 2.
    const columns = names.map((columnName, index) => ({
      id: nextId(),
      columnName,
      columnNumber: index + 1,
    }));
    const id = nextId();
    assignmentImports().push({ id, symbolicName, description, columns });
    return { result: id };
  }),

  route('GET', '/agsrv/AGProperty', () => agProperties),

  route('POST', '/agsrv/AssignmentImportColumnMapping', ({ body }) => {
    const { assignmentImportId } = body as AssignmentImportColumnMapping;
    // The mapping itself isn't stored. The reply tells whether its import is among the created
    // ones.
    return assignmentImports().some(({ id }) => id === assignmentImportId)
      ? { result: true }
      : refused('There is no such import.');
  }),
];

/**
 * The routes above can use this constant, because their handlers run only after the whole module
 * is loaded.
 */
const NO_COLUMNS = 'The file has no heading row.';

/**
 * Returns the column names in the first row of a file. Excel workbooks aren't parsed. For them, the
 * columns are always the same.
 */
function columnsOf({ data, importType }: ImportFile) {
  if (importType === ImportType.WORKBOOK) return ['Login', 'First', 'Last', 'Email', 'Role'];
  // `TextDecoder` drops a byte order mark, which would otherwise become part of the first name.
  // Splitting gives at least one element even for an empty file, so `heading` is never undefined.
  const [heading] = new TextDecoder().decode(Buffer.from(data, 'base64')).split(/\r?\n/, 1);
  // Commas and semicolons both separate cells, but not inside quotes: `Login;"Last, First"` gives
  // two cells. Without any cell, `match` returns null, hence the empty array.
  const cells = heading.match(/("([^"]|"")*"|[^,;"])+/g) ?? [];
  // The outer quotes are removed before doubled ones become single, so `"The ""A"" role"` turns
  // into `The "A" role`. Blank cells are dropped, so a row of blanks counts as no heading.
  return cells
    .map((cell) => cell.replace(/^"|"$/g, '').replaceAll('""', '"').trim())
    .filter(Boolean);
}
