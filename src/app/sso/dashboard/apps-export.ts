import type { PdfDocument } from '../../core/export/pdf-document';
import {
  documentStyles,
  headerPictures,
  pageHeader,
  pdfTable,
  type PdfColumn,
} from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';
import type { SsoApp } from '../sso-app';

/**
 * Names of fields that must not be exported. For example, anyone with the access key can load and
 * decrypt the stored credentials. The pattern also covers secret fields that only some servers
 * send.
 */
const SECRET_FIELDS = /password|secret|token|key/i;

/**
 * Returns the fields of an application for the spreadsheet, without secrets. Each license metric is
 * exported as an amount of money.
 */
export function appSheetRow(app: SsoApp) {
  const { Owned, Assigned, Used, NotUsed, ComplianceNeed, MetricsData } = app;
  const currencyFields = Object.entries({ Owned, Assigned, Used, NotUsed, ComplianceNeed }).map(
    ([name, { currency }]) => [name, currency.label1],
  );
  const fields = Object.entries(app).filter(([name]) => !SECRET_FIELDS.test(name));
  const metricsField = ['MetricsData', JSON.stringify(MetricsData)];
  return Object.fromEntries([...fields, ...currencyFields, metricsField]) as object;
}

const column = (title: string, cell: PdfColumn<SsoApp>['cell']) => ({ title, width: '16%', cell });

const columns: PdfColumn<SsoApp>[] = [
  { title: '#', width: '4%', alignment: 'center', cell: (_, at) => at + 1 },
  column('Name', (app) => app.Name),
  column('Description', (app) => app.Description),
  column('Cost per year', (app) => app.Owned.currency.label1),
  column('Savings per year', (app) => app.NotUsed.currency.label1),
  column('Used per year', (app) => app.Used.currency.label1),
  column('Url', (app) => app.TargetSiteUrl),
];

export async function appsDocument(apps: readonly SsoApp[]): Promise<PdfDocument> {
  return {
    pageSize: 'A2',
    pageOrientation: 'landscape',
    pageMargins: [40, 120, 40, 60],
    header: pageHeader({ width: 600, height: 60 }, { fit: [450, 60] }, [40, 30, 40, 0]),
    content: [
      {
        text: 'SSO applications',
        bold: true,
        fontSize: 24,
        alignment: 'center',
        margin: [0, 0, 0, 20],
      },
      await pdfTable(apps, columns, [0, 6, 0, 6]),
    ],
    images: await pagePictures(headerPictures('sso-header.png')),
    styles: documentStyles,
    info: {
      title: 'SSO Applications',
      subject: 'SSO applications',
      keywords: 'List of Single Sign-On Applications - Quillon',
    },
  };
}
