import type { Evidence } from '../../../core/api/approver/request-record';
import { getBase64 } from '../../../core/formats/data-url';
import { Refusal } from '../../../core/http/refusal';

/** Reads files whole, in their order. */
export function readEvidences(files: readonly File[]): Promise<Evidence[]> {
  return Promise.all(
    files.map(async (file) => ({
      fileName: file.name,
      base64Data: await readAttachment(file, getBase64),
      ContentType: file.type,
    })),
  );
}

/** Fails with words for the person. One that was saved anew since it was attached is another file for the browser. */
export function readAttachment(file: File, read: (file: File) => Promise<string>) {
  return read(file).catch((cause: unknown) => {
    throw new Refusal(`"${file.name}" can't be read any more. Attach it again.`, { cause });
  });
}
