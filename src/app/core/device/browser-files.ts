import { safeFileName } from './file-name';
import type { FileProvider } from './file-provider';

export class BrowserFiles implements FileProvider {
  save(file: Blob, name: string) {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(file);
    link.download = safeFileName(name);
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
    return Promise.resolve();
  }

  /**
   * Opens the file in a new window. Its URL stays valid, so that the user can reload the window or
   * save the file.
   */
  open(file: Blob, _name: string, windowFeatures?: string) {
    return Promise.resolve(!!window.open(URL.createObjectURL(file), '_blank', windowFeatures));
  }

  async share(file: Blob, name: string, title: string) {
    if (!('share' in navigator)) return this.save(file, name);
    await navigator.share({ title, files: [new File([file], safeFileName(name))] });
  }
}
