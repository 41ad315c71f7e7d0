// Lint rule for the direction of imports: modules can import `shared` and `core`, and `shared` can
// import `core`. The rule checks which file is imported, however its path is written.
import type { Rule } from 'eslint';
import { dirname, join, relative, resolve, sep } from 'node:path';

const app = join(import.meta.dirname, '../src/app');
const settings = join(app, '../settings') + sep;
const routeTable = join(app, 'shell/shell.routes.ts');

/**
 * Returns the folder in src/app/ that contains the file, "root" for files directly in src/app/, or
 * "outside" for all others.
 */
function placeOf(file: string) {
  const [folder, ...rest] = relative(app, file).split(sep);
  if (folder === '..') return 'outside';
  return rest.length || !folder.includes('.') ? folder : 'root';
}

/** Returns the reason why the file can't import this source, or undefined if it can. */
function objection(file: string, source: string, isLazy: boolean) {
  if (!source.startsWith('.')) return undefined;
  const [from, to] = [placeOf(file), placeOf(resolve(dirname(file), source))];
  if (file.startsWith(settings) && to !== 'outside')
    return "Settings can't import code of the application.";
  if (from === to || to === 'core' || to === 'outside') return undefined;
  if (to === 'root' && (from === 'outside' || file.endsWith('.spec.ts'))) return undefined;
  if (from === 'core' || from === 'outside') return `This file can import only core, not ${to}.`;
  if (to === 'shared' || (from === 'root' && to === 'shell')) return undefined;
  if (file !== routeTable) {
    return `${from} can't import ${to}. Modules link to each other by address, and share code in shared or core.`;
  }
  if (isLazy || to === 'signin') return undefined;
  return `Use import(), because this import would add ${to} to the first load.`;
}

export const importRule: Rule.RuleModule = {
  create(context) {
    function check(node: Rule.Node) {
      const { source } = node as { source?: { value?: unknown } | null };
      if (!source) return;
      const message =
        typeof source.value === 'string'
          ? objection(context.filename, source.value, node.type === 'ImportExpression')
          : 'Write the path as a plain string, so that this rule can check it.';
      if (message) context.report({ node, message });
    }
    return {
      'ImportDeclaration, ImportExpression, TSImportType': check,
      'ExportAllDeclaration, ExportNamedDeclaration': check,
    };
  },
};
