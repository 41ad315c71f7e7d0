import { getBareBase64 } from '../../core/formats/data-url';
import { decodeText, FILE_UNREAD, readFile } from '../../core/formats/read-file';
import { Refusal } from '../../core/http/outcome';
import { ImportType, type NewAssignmentImport } from '../assignment-import';

type FileFields = Omit<NewAssignmentImport, 'symbolicName'>;

export const noFile: FileFields = {
  data: '',
  description: '',
  encoding: '',
  importType: ImportType.CSV,
  originalFileName: '',
};

const isCsv = (fileName: string) => /\.csv$/i.test(fileName);

/**
 * A file of assignments in Base64, without a prefix. The server takes all text for UTF-8, and would look for people
 * by garbled names. So other text fails, as does what can't be read, with a `RefusedRow`.
 */
export async function readImportFile(file: File) {
  try {
    if (isCsv(file.name)) decodeText(await readFile(file, 'bytes'));
    return await getBareBase64(file);
  } catch (cause) {
    throw cause instanceof Refusal ? cause : new Refusal(FILE_UNREAD, { cause });
  }
}

/** What is sent of a file. Its content is Base64 without a prefix. */
export function fileFields(fileName: string, data: string): FileFields {
  return {
    data,
    description: 'file',
    encoding: 'UTF-8',
    importType: isCsv(fileName) ? ImportType.CSV : ImportType.WORKBOOK,
    originalFileName: fileName.replace(/\.(csv|xlsx)$/i, ''),
  };
}
