import type { Evidence } from '../../../core/api/approver/request-record';
import { getBase64 } from '../../../core/formats/data-url';

/** Reads files whole, in their order. Fails when one of them can't be read. */
export function readEvidences(files: readonly File[]): Promise<Evidence[]> {
  return Promise.all(
    files.map(async (file) => ({
      fileName: file.name,
      base64Data: await getBase64(file),
      ContentType: file.type,
    })),
  );
}
