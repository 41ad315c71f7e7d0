import type { Evidence } from '../../../core/api/approver/request-record';
import { getBase64 } from '../../../core/formats/data-url';
import { Refusal } from '../../../core/http/refusal';

export function readEvidences(files: readonly File[]): Promise<Evidence[]> {
  return Promise.all(
    files.map(async (file) => ({
      fileName: file.name,
      base64Data: await readAttachment(file, getBase64),
      ContentType: file.type,
    })),
  );
}

/**
 * Reads a file. If that fails, throws an error that asks the user to attach the file again. For
 * example, browsers can't read a file that has changed since the user attached it.
 */
export function readAttachment(file: File, read: (file: File) => Promise<string>) {
  return read(file).catch((cause: unknown) => {
    throw new Refusal(`Couldn't read "${file.name}". Attach it again.`, { cause });
  });
}
