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
 * Returns the file content as Base64, without the prefix of a data URL. Throws a `Refusal` if the
 * file can't be read or is a CSV file with an encoding other than UTF-8. The server reads all text
 * as UTF-8. With another encoding, names would be garbled, and the server wouldn't find the users.
 */
export async function readImportFile(file: File) {
  try {
    if (isCsv(file.name)) decodeText(await readFile(file, 'bytes'));
    return await getBareBase64(file);
  } catch (cause) {
    throw cause instanceof Refusal ? cause : new Refusal(FILE_UNREAD, { cause });
  }
}

/**
 * Returns the request fields for a file. `data` is the content as Base64, without the prefix of a
 * data URL.
 */
export function fileFields(fileName: string, data: string): FileFields {
  return {
    data,
    description: 'file',
    encoding: 'UTF-8',
    importType: isCsv(fileName) ? ImportType.CSV : ImportType.WORKBOOK,
    originalFileName: fileName.replace(/\.(csv|xlsx)$/i, ''),
  };
}
