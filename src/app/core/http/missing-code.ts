/**
 * Matches the error messages of browsers that can't fetch a part of the application, or that
 * receive an HTML page instead.
 */
const MISSING_CODE_MESSAGES =
  /dynamically imported module|importing a module script failed|not a valid javascript mime/i;

/**
 * Error message for a worker whose code can't be fetched. The browser's error event has no message.
 */
export const NO_WORKER = 'Importing a module script failed.';

/**
 * Returns whether a part of the application couldn't be fetched. Each deployment removes the files
 * of the former build, which a page that is still open may need.
 */
export function isCodeMissing(error: unknown) {
  return error instanceof Error && MISSING_CODE_MESSAGES.test(error.message);
}

const MAIN_FILE = /main-\w+\.js/;

/** Returns whether a newer version is deployed. Its HTML page refers to another main file. */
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
