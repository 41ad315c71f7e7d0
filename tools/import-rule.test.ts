/*
 * Checks `importRule` with one line of code per case, linted as if it were in the given file. The
 * rule compares only paths, so neither the files nor their imports have to exist, and the parser
 * needs no type information.
 */
import { Linter } from 'eslint';
import assert from 'node:assert/strict';
import { join } from 'node:path';
import { test } from 'node:test';
import tseslint from 'typescript-eslint';
import { importRule } from './import-rule.ts';

/**
 * The files are relative to src/app, so `../main.ts` is outside it. Paths are resolved before they
 * are judged: from groups/, `./../core/../sso/tile` ends in sso/ and is refused, although it
 * passes through core/.
 */
const cases: [file: string, code: string, isAllowed: boolean][] = [
  ['groups/list.ts', `import '../shared/groups/row'`, true],
  ['shared/people/card.ts', `import '../groups/row'`, true],
  ['shared/card.ts', `import '../groups/row'`, false],
  ['groups/list.ts', `import '../sso/tile'`, false],
  ['groups/list.ts', `import './../core/../sso/tile'`, false],
  ['groups/list.ts', `import('../sso/tile')`, false],
  ['groups/list.ts', 'import(`../${name}/tile`)', false],
  ['groups/list.ts', `export * from '../sso/tile'`, false],
  ['groups/list.ts', `type Tile = import('../sso/tile').Tile`, false],
  ['groups/list.ts', `import '../shell/menu'`, false],
  ['core/http/load.ts', `import('../../shared/list')`, false],
  ['shell/menu.ts', `import('../sso/tile')`, false],
  ['shell/shell.routes.ts', `import('../sso/sso.routes')`, true],
  ['shell/shell.routes.ts', `import '../sso/sso.routes'`, false],
  ['app.config.ts', `import './shell/shell.routes'`, true],
  ['app.config.ts', `import './sso/tile'`, false],
  ['../settings/environment.ts', `import('../app/core/device/vault')`, false],
  ['../main.ts', `import './app/core/events/pause'`, true],
  ['../main.ts', `import('./app/sso/tile')`, false],
];

for (const [file, code, isAllowed] of cases) {
  void test(`${file} ${isAllowed ? 'can' : "can't"} contain: ${code}`, () => {
    const found = new Linter().verify(
      code,
      {
        files: ['**/*.ts'],
        languageOptions: { parser: tseslint.parser },
        plugins: { own: { rules: { imports: importRule } } },
        rules: { 'own/imports': 'error' },
      },
      join(import.meta.dirname, '../src/app', file),
    );
    // The comparison demands exactly one report for a forbidden import, and a parsing error, whose
    // rule ID is null, can't pass for an allowed one.
    assert.deepEqual(
      found.map(({ ruleId }) => ruleId),
      isAllowed ? [] : ['own/imports'],
    );
  });
}
