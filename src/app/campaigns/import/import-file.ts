import { ImportType, type NewAssignmentImport } from '../assignment-import';

type FileFields = Omit<NewAssignmentImport, 'symbolicName'>;

export const noFile: FileFields = {
  data: '',
  description: '',
  encoding: '',
  importType: ImportType.CSV,
  originalFileName: '',
};

/** What is sent of a file. `dataUrl` is its content, as the browser reads it. */
export function fileFields(fileName: string, dataUrl: string): FileFields {
  return {
    data: dataUrl.split(';base64,')[1] ?? '',
    description: 'file',
    encoding: 'UTF-8',
    importType: /\.csv$/i.test(fileName) ? ImportType.CSV : ImportType.WORKBOOK,
    originalFileName: fileName.replace(/\.(csv|xlsx)$/i, ''),
  };
}
