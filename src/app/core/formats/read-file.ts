/** A whole file. Text is UTF-8, unless a mark at its start names UTF-16. Fails when it can't be read. */
export function readFile(file: Blob, as: 'text' | 'data URL') {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () =>
      reject(
        new Error('oops, something went wrong with the file reader.', { cause: reader.error }),
      );
    if (as === 'text') reader.readAsText(file);
    else reader.readAsDataURL(file);
  });
}

/**
 * A file of three columns, whose first line names them. Commas part the fields, or semicolons where a line has
 * no comma; quotes mean nothing. `unread` has the numbers of the lines with more or fewer fields, as an editor
 * counts them.
 */
export async function readRows(file: Blob) {
  const rows: [string, string, string][] = [];
  const unread: number[] = [];
  const lines = (await readFile(file, 'text')).split(/\r?\n/);
  for (const [at, line] of lines.entries()) {
    if (!at || !line) continue;
    const fields = line.split(line.includes(',') ? ',' : ';').map((field) => field.trim());
    if (fields.length === 3) rows.push([fields[0], fields[1], fields[2]]);
    else unread.push(at + 1);
  }
  return { rows, unread };
}
