// The oldest systems that Passgate supports, and the lint rule that reports features that they
// lack.
import type { CompatData, Identifier } from '@mdn/browser-compat-data';
import type { Rule } from 'eslint';
import { createRequire } from 'node:module';
import ts from 'typescript';

export const lowest = {
  ios: '16.4',
  /** Android 8, because the plugin for the in-app browser needs it. */
  androidApi: 26,
  browsers: { safari_ios: 16.4, chrome: 111, firefox: 121 },
};
type Browser = keyof typeof lowest.browsers;

export const features = createRequire(import.meta.url)('@mdn/browser-compat-data') as CompatData;

/** Returns whether the oldest supported version of this browser lacks the feature. */
export function lacks(browser: Browser, feature: Identifier | undefined) {
  const support = feature?.__compat?.support[browser];
  if (!support) return false;
  return ![support].flat().some(({ version_added, prefix, alternative_name, flags }) => {
    const since = parseFloat(String(version_added).replace('≤', ''));
    return !prefix && !alternative_name && !flags && since <= lowest.browsers[browser];
  });
}

/** Returns the browser support of something that TypeScript's own library declares. */
function featureOf(name: string, { parent }: ts.Declaration, use: ts.Node, types: ts.TypeChecker) {
  const { api, javascript } = features;
  const isNested = ts.isTypeLiteralNode(parent) || ts.isModuleBlock(parent);
  const holder = (isNested ? parent.parent : parent) as ts.Declaration;
  const declared = ts.getNameOfDeclaration(holder)?.getText();
  if (!declared) return api[name] ?? javascript.builtins[name] ?? api['Window'][name];
  // The data lists a member under the type that declares it, or under the type of the object on
  // which it's used.
  const takenFrom = ts.isPropertyAccessExpression(use.parent)
    ? lineOf(types.getTypeAtLocation(use.parent.expression).getNonNullableType())
    : [];
  return [declared, ...takenFrom]
    .map((owner) => owner.replace(/^Readonly|Constructor$|(?<=Iterator)Object$/, ''))
    .map((owner) => api[owner] ?? javascript.builtins[owner])
    .map((owner) => (isNested && owner?.[`${name}_static`]) || owner?.[name])
    .find(Boolean);
}

function lineOf(type: ts.Type): string[] {
  return [type.getSymbol()?.name ?? '', ...(type.getBaseTypes() ?? []).flatMap(lineOf)];
}

interface Types {
  program: ts.Program;
  esTreeNodeToTSNodeMap: WeakMap<object, ts.Node>;
}

/**
 * Reports features that one of the oldest supported browsers lacks, unless the file contains a
 * check such as `'name' in …`. The rule uses types, so it also finds methods.
 */
export const keepToLowestSystems: Rule.RuleModule = {
  create(context) {
    const { program, esTreeNodeToTSNodeMap } = context.sourceCode.parserServices as Types;
    const checker = program.getTypeChecker();
    return {
      Identifier(node) {
        const use = esTreeNodeToTSNodeMap.get(node);
        if (!use || ts.findAncestor(use, ts.isTypeReferenceNode)) return;
        const declaration = checker.getSymbolAtLocation(use)?.declarations?.[0];
        if (!declaration || !program.isSourceFileDefaultLibrary(declaration.getSourceFile()))
          return;
        const feature = featureOf(node.name, declaration, use, checker);
        const browsers = Object.keys(lowest.browsers) as Browser[];
        const without = browsers.find((browser) => lacks(browser, feature));
        if (!without || context.sourceCode.text.includes(`'${node.name}' in `)) return;
        const message = `${without} ${lowest.browsers[without]} has no ${node.name}: see docs/deploying.md.`;
        context.report({ node, message });
      },
    };
  },
};
