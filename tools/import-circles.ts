// Lint rule that reports files that import each other, directly or through other files. Type
// imports count, but `import()` doesn't.
import type { Rule } from 'eslint';
import { basename, dirname, resolve } from 'node:path';
import ts from 'typescript';

/**
 * Imports of each file. When a file changes, TypeScript creates a new `SourceFile` for it, so an
 * editor never sees outdated imports.
 */
const knownImports = new WeakMap<ts.SourceFile, string[]>();

function importsOf(file: ts.SourceFile) {
  const found =
    knownImports.get(file) ??
    file.statements.flatMap((statement) => {
      const isImport = ts.isImportDeclaration(statement) || ts.isExportDeclaration(statement);
      const source = isImport && (statement.moduleSpecifier as ts.StringLiteral | undefined)?.text;
      return source && source.startsWith('.') ? [pathOf(file.fileName, source)] : [];
    });
  knownImports.set(file, found);
  return found;
}

function pathOf(file: string, source: string) {
  return `${resolve(dirname(file), source).replace(/\.ts$/, '')}.ts`;
}

/**
 * Returns the chain of files from `begin` to `end`, including both, or undefined if no imports
 * connect them.
 */
function importPathTo(
  end: string,
  program: ts.Program,
  begin: string,
  seen: Set<string>,
): string[] | undefined {
  if (begin === end) return [end];
  const file = seen.has(begin) ? undefined : program.getSourceFile(begin);
  seen.add(begin);
  for (const next of file ? importsOf(file) : []) {
    const way = importPathTo(end, program, next, seen);
    if (way) return [begin, ...way];
  }
  return undefined;
}

export const noCircles: Rule.RuleModule = {
  create(context) {
    const { program } = context.sourceCode.parserServices as { program: ts.Program };
    const seen = new Set<string>();
    return {
      'ImportDeclaration, ExportAllDeclaration, ExportNamedDeclaration'(node: Rule.Node) {
        const { source } = node as { source?: { value?: unknown } | null };
        if (typeof source?.value !== 'string' || !source.value.startsWith('.')) return;
        const way = importPathTo(
          context.filename,
          program,
          pathOf(context.filename, source.value),
          seen,
        );
        if (!way) return;
        const names = way.map((file) => basename(file)).join(' → ');
        const message = `This import leads back to this file: ${names}. Move the shared code to a new file that imports neither.`;
        context.report({ node, message });
      },
    };
  },
};
