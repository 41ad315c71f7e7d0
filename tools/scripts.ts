// Builds the scripts that run outside the application. Pages and services load each script by the
// name given here.
import { build } from 'esbuild';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');

function bundle(target: string, entryPoints: Record<string, string>) {
  return build({
    absWorkingDir: root,
    entryPoints,
    outdir: 'generated',
    target,
    bundle: true,
    minify: true,
    logLevel: 'warning',
  });
}

await bundle('es2022', {
  'firebase-messaging-sw': 'src/push-worker.ts',
  'assets/js/extension': 'src/extension.ts',
  'assets/js/first-look': 'src/first-look.ts',
  'assets/js/webauthn-fido': 'src/webauthn-fido.ts',
});
// These scripts also run in old browser engines. They tell the user that the application doesn't
// work there.
await bundle('es5', {
  'assets/Scripts/Bramble': 'src/add-in/task-pane.ts',
  'assets/Scripts/OfficeBase': 'src/add-in/office-base.ts',
  'assets/Functions/FunctionFile': 'src/add-in/function-file.ts',
});
