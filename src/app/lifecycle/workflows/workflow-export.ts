/*
 * Builds the export of a person's workflow participations, as a PDF definition and as workbook
 * rows. The caller first adds the ticked state to each workflow, then hands the records to the
 * export service together with a callback for the PDF. That callback collects the distinct
 * approver pictures, registers them under numbered names and builds a table whose cells refer to
 * those names. The list of pictures must therefore stay the same between both steps.
 */
import type { WorkflowParticipationItem } from '../../core/api/users/wp.service';
import type { ExportMode, ExportService } from '../../core/export/export.service';
import type { PdfDocument } from '../../core/export/pdf-document';
import {
  documentStyles,
  headerPictures,
  pageHeader,
  pdfTable,
  pictureCell,
  type PdfColumn,
} from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';
import type { PersonId } from '../../core/people/user.service';

type Workflows = readonly WorkflowParticipationItem[];

/**
 * Returns a copy of the workflow with `isChecked`. It's the first property, because exported
 * workbooks have one column for each property, in this order.
 */
export function withCheckedState(workflow: WorkflowParticipationItem, isChecked: boolean) {
  // The first `isChecked` fixes the position of the property. A workflow that already has an
  // `isChecked` would overwrite its value, so the last one sets it again without moving it.
  return Object.assign({ isChecked }, workflow, { isChecked });
}

export function exportWorkflows(
  exports: ExportService,
  mode: ExportMode,
  { domain, userId }: PersonId,
  workflows: Workflows,
) {
  // The PDF definition is passed as a function, so its pictures and table are built when the
  // service calls it. The workbook gets the same records as the sheet "Group".
  return exports.handleExportContext(
    mode,
    () => getDocumentDefinition(`${domain}\\${userId}`, workflows),
    `${domain}_${userId}`.replace(' ', '_'),
    [{ wb: 'Group', values: workflows }],
  );
}

async function getDocumentDefinition(name: string, workflows: Workflows): Promise<PdfDocument> {
  // A workflow without a picture adds nothing, and a picture shared by several approvers is kept
  // once. The position in this array becomes part of the picture's name: the pictures A, B, A give
  // `approver0` for A and `approver1` for B.
  const pictures = [...new Set(workflows.flatMap(({ image }) => image || []))];
  const title = `${name}'s workflow participations`;
  return {
    pageSize: 'A2',
    pageOrientation: 'landscape',
    pageMargins: [40, 100, 40, 60],
    header: pageHeader(
      { width: 400, height: 40, margin: [40, 10, 0, 80] },
      { fit: [300, 40], margin: [0, 10, 20, 80] },
      [0, 0, 0, 50],
    ),
    content: [
      { text: title, bold: true, fontSize: 22, alignment: 'center', margin: [0, 0, 0, 20] },
      await getWpsTableObject(workflows, pictures),
    ],
    images: await pagePictures(headerPictures('wp-header.png')),
    people: Object.fromEntries(pictures.map((picture, at) => [`approver${at}`, picture])),
    info: {
      title: `${name}_workflow_participation`,
      subject: 'Workflow participation',
      keywords: 'Workflow - Quillon',
    },
    styles: documentStyles,
  };
}

function getWpsTableObject(workflows: Workflows, pictures: string[]) {
  // Looks up the name under which `people` in the document holds the picture. `indexOf` finds each
  // picture, because the array was made from these same workflows. Without a picture, the cell
  // uses `neutral`.
  const approver = ({ image, approverUser }: WorkflowParticipationItem) =>
    pictureCell(
      {
        image: image ? `approver${pictures.indexOf(image)}` : 'neutral',
        width: 48,
        margin: [0, 12, 12, 12],
      },
      { text: approverUser ?? '', fontSize: 12, margin: [12, 24, 0, 24] },
      [12, 0, 0, 0],
    );
  const cells: [string, PdfColumn<WorkflowParticipationItem>['cell']][] = [
    ['Approver Domain', ({ approverDomain }) => approverDomain],
    ['Approver User', approver],
    ['Item', ({ name }) => name],
    ['Item Type', ({ itemTypeText }) => itemTypeText],
    ['Description', ({ description }) => description],
    ['Resource', ({ resourceName }) => resourceName],
    ['Route Order', ({ routeOrder }) => routeOrder],
    ['Number of Approvers', ({ numberOfApprovers }) => numberOfApprovers],
  ];
  // Eight columns of 12.5% fill the width of the table. Adding or removing a column in `cells`
  // means changing this share too.
  const columns = cells.map(([title, cell]) => ({ title, width: '12.5%', cell }));
  return pdfTable(workflows, columns, [12, 24, 0, 24]);
}
