import { ImportType, type NewAssignmentImport } from '../assignment-import';

type FileFields = Omit<NewAssignmentImport, 'symbolicName'>;

export const noFile: FileFields = {
  data: '',
  description: '',
  encoding: '',
  importType: ImportType.CSV,
  originalFileName: '',
};

/** What is sent of a file. Its content is Base64 without a prefix. */
export function fileFields(fileName: string, data: string): FileFields {
  return {
    data,
    description: 'file',
    encoding: 'UTF-8',
    importType: /\.csv$/i.test(fileName) ? ImportType.CSV : ImportType.WORKBOOK,
    originalFileName: fileName.replace(/\.(csv|xlsx)$/i, ''),
  };
}
