import { inject, Service } from '@angular/core';
import { firstValueFrom, map, type Observable } from 'rxjs';
import type { FulfilmentListResult } from '../../../core/api/approver/approver-state';
import type { FulfilmentRequest, RequestUser } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { ExportService, type ExportMode } from '../../../core/export/export.service';
import type { PdfBlock, PdfContent } from '../../../core/export/pdf-document';
import { pdfTable, type PdfColumn } from '../../../core/export/pdf-table';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { UserService } from '../../../core/people/user.service';
import { accountOf } from '../../people/person-name';
import { fullName, listDocument, type Pictures } from './list-document';
import { withPlainDescriptions, withDisplayNames } from '../rows/item-display-values';

interface WithPeople {
  submittingUser?: RequestUser;
  targetUser?: RequestUser;
}

type Column<Item> = [title: string, cell: (item: Item) => string | undefined];

export interface ListOnPaper<Item> {
  /** Title of the PDF. Also the file name, unless `fileName` is set. */
  title: string;
  fileName?: string;
  modulePicture: string;
  /**
   * Columns that describe the item. The PDF adds columns about the requester and the target user.
   */
  columns: [Column<Item>, Column<Item>];
}

export interface ItemListExport extends ListOnPaper<FulfilmentRequest> {
  /**
   * Loads all items that match the filter, not only one page. The server returns all of them if the
   * requested page number is -1.
   */
  load: () => Observable<FulfilmentListResult>;
}

/** Exports the work queue or a list of assignments as a PDF or a spreadsheet. */
@Service()
export class ItemListExportService {
  private readonly exportService = inject(ExportService);
  private readonly userService = inject(UserService);
  private readonly utility = inject(UtilityService);
  private readonly untilLogout = logoutSignal();

  /** Lets the user select a format, and then exports the list. */
  async openExportSheet({ load, ...list }: ItemListExport) {
    const signal = this.untilLogout();
    const mode = await this.exportService.chooseExportMode();
    if (!mode) return;
    const asked = firstValueFrom(
      load().pipe(map((reply) => reply.allRequests.map(withDisplayNames))),
    );
    const items = await asked.catch((error) => showError(this.utility, error));
    if (!items || signal.aborted) return;
    await this.exportItems(mode, list, items, items.map(withPlainDescriptions));
  }

  /**
   * Exports the items. If the spreadsheet needs other data than the PDF, pass that data as
   * `records`.
   */
  exportItems<Item extends WithPeople>(
    mode: ExportMode,
    { title, fileName = title, modulePicture, columns }: ListOnPaper<Item>,
    items: readonly Item[],
    records: readonly object[] = items,
  ) {
    const getDocumentDefinition = async () => {
      const people = items.flatMap(({ submittingUser, targetUser }) => [
        submittingUser,
        targetUser,
      ]);
      const pictures = await this.userService.picturesOf(people);
      const table = await getApproverObject(items, columns, pictures);
      return listDocument(title, modulePicture, table, pictures);
    };
    return this.exportService.handleExportContext(mode, getDocumentDefinition, fileName, [
      { wb: 'Requests', values: records },
    ]);
  }
}

export async function getApproverObject<Item extends WithPeople>(
  items: readonly Item[],
  columns: [Column<Item>, Column<Item>],
  pictures: Pictures,
): Promise<PdfBlock> {
  const nameCell = (user: RequestUser | undefined): PdfContent | undefined => {
    const cell = fullName(user, pictures);
    const isAlone = typeof cell === 'string';
    return isAlone ? { text: cell, fontSize: 18, margin: [10, 20, 0, 20] } : cell;
  };
  const cells: [string, PdfColumn<Item>['cell']][] = [
    ...columns,
    ['Requestor Account', ({ submittingUser }) => accountOf(submittingUser)],
    ['Requestor Full Name', ({ submittingUser }) => nameCell(submittingUser)],
    ['Requestor Email', ({ submittingUser }) => submittingUser?.email],
    ['For Account', ({ targetUser }) => accountOf(targetUser)],
    ['For Full Name', ({ targetUser }) => nameCell(targetUser)],
    ['For Email', ({ targetUser }) => targetUser?.email],
  ];
  const table = await pdfTable(
    items,
    [
      { title: '#', width: '4%', alignment: 'center', cell: (_, at) => at + 1 },
      ...cells.map(([title, cell]) => ({ title, width: '12%', cell })),
    ],
    [5, 20, 0, 20],
  );
  return { ...table, layout: 'shaded' };
}
