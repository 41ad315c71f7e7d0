// The linter's rule for the direction of imports: modules use `shared` and `core`, `shared` uses `core`.
// It judges the file that an import ends at, however the way there is spelled.
import type { Rule } from 'eslint';
import { dirname, join, relative, resolve, sep } from 'node:path';

const app = join(import.meta.dirname, '../src/app');
const settings = join(app, '../settings') + sep;
const routeTable = join(app, 'shell/shell.routes.ts');

/** The folder in src/app/, "root" for the files beside those, and "outside" for the rest. */
function placeOf(file: string) {
  const [folder, ...rest] = relative(app, file).split(sep);
  if (folder === '..') return 'outside';
  return rest.length || !folder.includes('.') ? folder : 'root';
}

/** Why the file may not import this, if it may not. */
function objection(file: string, source: string, isLazy: boolean) {
  if (!source.startsWith('.')) return undefined;
  const [from, to] = [placeOf(file), placeOf(resolve(dirname(file), source))];
  if (file.startsWith(settings) && to !== 'outside')
    return 'Settings know nothing of what uses them.';
  if (from === to || to === 'core' || to === 'outside') return undefined;
  if (to === 'root' && (from === 'outside' || file.endsWith('.spec.ts'))) return undefined;
  if (from === 'core' || from === 'outside') return `Only core may be used from here, not ${to}.`;
  if (to === 'shared' || (from === 'root' && to === 'shell')) return undefined;
  if (file !== routeTable) {
    return `${from} may not use ${to}. Modules meet through addresses, and share code in shared or core.`;
  }
  if (isLazy || to === 'signin') return undefined;
  return `Use import(): this would put ${to} into the first load.`;
}

export const importRule: Rule.RuleModule = {
  create(context) {
    function check(node: Rule.Node) {
      const { source } = node as { source?: { value?: unknown } | null };
      if (!source) return;
      const message =
        typeof source.value === 'string'
          ? objection(context.filename, source.value, node.type === 'ImportExpression')
          : 'Name the file in plain quotes, so that the direction can be checked.';
      if (message) context.report({ node, message });
    }
    return {
      'ImportDeclaration, ImportExpression, TSImportType': check,
      'ExportAllDeclaration, ExportNamedDeclaration': check,
    };
  },
};
