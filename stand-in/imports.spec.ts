/*
 * Maps each TypeScript file below this folder to its imports, then follows them depth first and
 * expects no way that leads back to itself.
 */
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import ts from 'typescript';
import { expect, it } from 'vitest';

// If files import each other in a circle, the first loaded file determines whether the start fails.
it('no files import each other in a circle', () => {
  const cwd = import.meta.dirname;
  const imports = new Map(
    globSync('**/*.ts', { cwd }).map((file) => {
      const { importedFiles } = ts.preProcessFile(readFileSync(join(cwd, file), 'utf8'));
      return [file, importedFiles.map(({ fileName }) => join(dirname(file), fileName))];
    }),
  );
  // Without a known import, the test could pass merely because the map's paths don't match its
  // keys.
  expect(imports.get('server.ts')).toContain('routes.ts');

  const circles: string[] = [];
  const seen = new Set<string>();
  const follow = (file: string, way: string[]) => {
    // Must precede the `seen` check, because files on the way are already seen. With the way a, b,
    // c and the file b, this records 'b > c > b'.
    if (way.includes(file)) circles.push([...way.slice(way.indexOf(file)), file].join(' > '));
    if (seen.has(file)) return;
    seen.add(file);
    for (const next of imports.get(file) ?? []) follow(next, [...way, file]);
  };
  for (const file of imports.keys()) follow(file, []);
  expect(circles).toEqual([]);
});
