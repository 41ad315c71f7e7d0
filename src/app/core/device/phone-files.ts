/*
 * Hands files to other apps on the phone. Opening and sharing both write the blob to the app's
 * folder first, because the plugins take a file's location instead of a blob. Saving is the same
 * as opening.
 */
import { getBase64 } from '../formats/data-url';
import { safeFileName } from './file-name';
import type { FileProvider } from './file-provider';

export const WORKBOOK = 'application/vnd.ms-excel';

export class PhoneFiles implements FileProvider {
  async save(file: Blob, name: string) {
    await this.open(file, name);
  }

  async open(file: Blob, name: string) {
    const filePath = await write(file, name);
    const { FileOpener } = await import('@capacitor-community/file-opener');
    // Any type containing `spreadsheetml`, such as that of .xlsx files, is opened as `WORKBOOK`.
    // Other types stay unchanged.
    const contentType = file.type.includes('spreadsheetml') ? WORKBOOK : file.type;
    await FileOpener.open({ filePath, contentType });
    // No window can be blocked here. If opening fails, the promise rejects instead of returning
    // false.
    return true;
  }

  async share(file: Blob, name: string, title: string) {
    const url = await write(file, name);
    const { Share } = await import('@capacitor/share');
    try {
      await Share.share({ title, text: '', url, dialogTitle: '' });
    } catch (error) {
      // The plugin throws this error if the user closes the share dialog.
      if ((error as Error).message !== 'Share canceled') throw error;
    }
  }
}

/** Writes the file to the app's own folder, and returns its URI. */
async function write(file: Blob, name: string) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  // Without an encoding, the plugin expects base64 and stores the decoded bytes.
  const { uri } = await Filesystem.writeFile({
    path: safeFileName(name),
    data: await getBase64(file),
    directory: Directory.Data,
    recursive: true,
  });
  return uri;
}
