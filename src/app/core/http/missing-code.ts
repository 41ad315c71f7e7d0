/**
 * Matches error messages of browsers. They appear if a file of the application can't be fetched, or
 * if the server returns an HTML page instead.
 */
const MISSING_CODE_MESSAGES =
  /dynamically imported module|importing a module script failed|not a valid javascript mime/i;

/**
 * Error message for a worker whose code can't be fetched. The browser provides no message in this
 * case.
 */
export const NO_WORKER = 'Importing a module script failed.';

/**
 * Returns whether a file of the application couldn't be loaded. Each deployment removes the files
 * of the previous version, but pages that are still open may need them.
 */
export function isCodeMissing(error: unknown) {
  return error instanceof Error && MISSING_CODE_MESSAGES.test(error.message);
}

const MAIN_FILE = /main-\w+\.js/;

/**
 * Returns whether the server provides a newer version than this one. The HTML page of a newer
 * version refers to another main file.
 */
export async function isOutdated() {
  // Bypass the service worker, because it keeps the files of this version.
  const address = new URL('?ngsw-bypass', document.baseURI);
  const page = await fetch(address, { cache: 'no-store', headers: { accept: 'text/html' } }).then(
    (answer) => answer.text(),
    () => '',
  );
  const [newest] = MAIN_FILE.exec(page) ?? [];
  return !!newest && !document.querySelector(`script[src*="${newest}"]`);
}
