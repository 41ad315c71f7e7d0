import type { Evidence } from '../../../core/api/approver/request-record';
import { getBase64 } from '../../../core/formats/data-url';
import { Refusal } from '../../../core/http/refusal';

/** Reads the complete content of the files, and returns them in the same order. */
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
 * Reads a file. If that fails, throws an error with a message for the user. For example, browsers
 * can't read a file that was changed after the user attached it.
 */
export function readAttachment(file: File, read: (file: File) => Promise<string>) {
  return read(file).catch((cause: unknown) => {
    throw new Refusal(`"${file.name}" can't be read any more. Attach it again.`, { cause });
  });
}
