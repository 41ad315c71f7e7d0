/*
 * Checks the rule `noCircles` on real files, because it follows imports through a TypeScript
 * program. Each case writes its files to a temporary folder, builds a program from them and lints
 * only `a`. A circle therefore counts only if it leads back to `a`.
 */
import { Linter } from 'eslint';
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import ts from 'typescript';
import tseslint from 'typescript-eslint';
import { noCircles } from './import-circles.ts';

const cases: [name: string, files: Record<string, string>, isFound: boolean][] = [
  ['two files that import each other', { a: `import './b'`, b: `export * from './a'` }, true],
  [
    'two files that import only types',
    { a: `import type { B } from './b'`, b: `import type { A } from './a'` },
    true,
  ],
  ['a circle of three files', { a: `import './b'`, b: `import './c'`, c: `import './a'` }, true],
  [
    'a circle without the checked file',
    { a: `import './b'`, b: `import './c'`, c: `import './b'` },
    false,
  ],
  [
    'one file that two others import',
    { a: `import './b'; import './c'`, b: `import './c'`, c: '' },
    false,
  ],
  ['a dynamic import', { a: `import './b'`, b: `void import('./a')` }, false],
];

for (const [name, files, isFound] of cases) {
  void test(`${name}: ${isFound ? 'reported' : 'allowed'}`, (t) => {
    const folder = mkdtempSync(join(tmpdir(), 'circles-'));
    t.after(() => rmSync(folder, { recursive: true }));
    // The order of the keys matters: `a` must come first in each case, because its code is linted
    // under the name `paths[0]`.
    const paths = Object.entries(files).map(([file, code]) => {
      const path = join(folder, `${file}.ts`);
      writeFileSync(path, code);
      return path;
    });
    // ESLint matches `files` relative to `cwd`. Without it, the temporary files would be outside
    // the base folder and get no configuration.
    const found = new Linter({ cwd: folder }).verify(
      files['a'],
      {
        files: ['**/*.ts'],
        languageOptions: {
          parser: tseslint.parser,
          parserOptions: { programs: [ts.createProgram(paths, {})] },
        },
        plugins: { own: { rules: { circles: noCircles } } },
        rules: { 'own/circles': 'error' },
      },
      paths[0],
    );
    // A syntax error has null as its rule ID, so it fails the allowed cases too.
    assert.deepEqual(
      found.map(({ ruleId }) => ruleId),
      isFound ? ['own/circles'] : [],
    );
  });
}
