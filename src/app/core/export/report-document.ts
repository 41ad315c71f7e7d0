/*
 * Describes a report's PDF as plain data, using only the first table of the report. The content
 * runs from the title through the sort line and one line per filter to the table. `images` needs
 * the keys of `reportPictures`, because the page header and the lines refer to their pictures by
 * these keys.
 */
import type {
  ReportData,
  ReportDataRequest,
  ReportTableFilter,
} from '../api/reports/legacy-report';
import { toMediumDate, toPrintedText } from '../formats/dates';
import type { PdfBlock, PdfDocument } from './pdf-document';
import { documentStyles, headerPictures, pageHeader } from './pdf-table';
import { prepareTable, getReportObject } from './report-table';

export const reportPictures = {
  ...headerPictures('pg-header.png'),
  sort: 'assets/images/svg/sort.svg',
  filter: 'assets/images/svg/funnel-outline.svg',
};

export function getDocumentDefinition(
  { tables: [table] }: ReportData,
  { reportIdentifier, reportTableQueryParameters }: ReportDataRequest,
  images: Record<string, string>,
): PdfDocument {
  const { localizedName, symbolicName } = reportIdentifier;
  // A query may have no filters, and a list of filters may contain null.
  const filters = Object.values(reportTableQueryParameters)
    .flatMap((query) => query.filters ?? [])
    .filter((filter) => filter !== null);
  // The sort line names the first column of the original table, because `prepareTable` sorts by
  // it. In the prepared table, the first column contains the row numbers.
  return {
    pageSize: 'A1',
    pageOrientation: 'landscape',
    pageMargins: [40, 150, 40, 60],
    header: pageHeader({ width: 600 }, { fit: [450, 60], margin: [0, 0, 20, 80] }, [40, 10, 0, 0]),
    pageNumbers: { alignment: 'right', margin: [0, 0, 50, 0], fontSize: 20 },
    content: [
      {
        text: localizedName,
        style: 'header',
        fontSize: 36,
        alignment: 'center',
        margin: [0, 0, 0, 50],
      },
      line('sort', 30, `Sorted by: ${table.columns[0]?.localizedName ?? ''}`),
      ...filters.map((filter) => line('filter', 25, filterText(filter))),
      { text: ' ', margin: [0, 30, 0, 0] },
      getReportObject(prepareTable(table), localizedName),
    ],
    images,
    styles: documentStyles,
    defaultStyle: { fontSize: 18 },
    info: {
      title: `${symbolicName}_REPORT`,
      subject: localizedName,
      keywords: `${localizedName} - Report`,
    },
  };
}

function line(image: string, width: number, text: string): PdfBlock {
  return {
    columns: [
      { image, width },
      { text, style: 'name', fontSize: 20, margin: [10, 6, 0, 12] },
    ],
    margin: [0, 3, 0, 3],
  };
}

/**
 * Returns a filter as readable text. The server sends names and values without spaces, such as
 * "TargetUserDomain" and "AllDomains".
 */
export function filterText(filter: ReportTableFilter) {
  const { symbolicName, textValue, minDateValue, maxDateValue } = filter;
  // Every capital after a non-space character gets a space, so "UserID" would become "User I D".
  // The value below is split only where a lowercase letter follows the capital, so "VPN" stays
  // whole.
  const name = symbolicName.replace(/(?<=\S)(?=[A-Z])/g, ' ');
  // A period needs both dates. With only one, the value is empty, and `trim` removes the space
  // after the colon.
  const dates = minDateValue && maxDateValue ? [minDateValue, maxDateValue] : [];
  const value =
    textValue?.replace(/(?<=\S)(?=[A-Z][a-z])/g, ' ') ||
    dates
      .map((date) => toPrintedText(new Date(date).toLocaleDateString(), toMediumDate(date)))
      .join(' - ');
  return `${name}: ${value}`.trim();
}
