/** How browsers say that they couldn't fetch a piece of the application, or got a page of HTML in its place. */
const SIGNS =
  /dynamically imported module|importing a module script failed|not a valid javascript mime/i;

/** A worker whose own code doesn't come raises an event without any text. */
export const NO_WORKER = 'Importing a module script failed.';

/** With each deployment the pieces of the former build go, and a page that is still open can't fetch them any more. */
export function isCodeMissing(error: unknown) {
  return error instanceof Error && SIGNS.test(error.message);
}

const MAIN = /main-\w+\.js/;

/** Whether a newer version has taken the place of this one: then its page begins with another file. */
export async function isOutdated() {
  // Past the worker that keeps this version's files.
  const address = new URL('?ngsw-bypass', document.baseURI);
  const page = await fetch(address, { cache: 'no-store', headers: { accept: 'text/html' } }).then(
    (answer) => answer.text(),
    () => '',
  );
  const [newest] = MAIN.exec(page) ?? [];
  return !!newest && !document.querySelector(`script[src*="${newest}"]`);
}
