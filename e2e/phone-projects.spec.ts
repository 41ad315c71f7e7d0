/*
 * Creates the Android and iOS projects in the test's output folder with the Capacitor command
 * line, then runs `tools/phone-projects.ts` on them. Patterns check the native files, and a second
 * round must leave these files unchanged.
 */
import { expect, test } from '@playwright/test';
import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');

test('the phone projects build without warnings and contain what the plugins need', ({}, info) => {
  const cwd = info.outputPath();
  mkdirSync(join(cwd, 'dist'), { recursive: true });
  writeFileSync(join(cwd, 'dist/index.html'), '<head></head>');
  for (const file of ['package.json', 'capacitor.config.json']) {
    cpSync(join(root, file), join(cwd, file));
  }
  symlinkSync(join(root, 'node_modules'), join(cwd, 'node_modules'));
  // Runs a script with the same Node.js as the test. A warning fails the test even if the script
  // exits with 0, and `said` shows its output when the status is wrong.
  const run = (script: string, ...words: string[]) => {
    const command = [join(root, script), ...words];
    const { status, stdout, stderr } = spawnSync(process.execPath, command, { cwd });
    const said = `${String(stdout)}${String(stderr)}`;
    expect(status, said).toBe(0);
    expect(said).not.toMatch(/\[warn\]|\[error\]/);
  };
  const cap = (...words: string[]) => run('node_modules/@capacitor/cli/bin/capacitor', ...words);
  // `[^]+` also matches line breaks, so each pattern requires its parts in this order. `{2}`
  // requires the entitlements and the target 16.4 twice in the Xcode project.
  const needs = {
    'android/variables.gradle': /minSdkVersion = 26/,
    'android/app/src/main/AndroidManifest.xml':
      /allowBackup="false"[^]+ACCESS_COARSE_LOCATION[^]+<\/manifest>/,
    'android/app/src/main/res/xml/file_paths.xml': /<files-path [^]+<\/paths>/,
    'ios/App/App/Info.plist': /NSFaceIDUsage[^]+NSLocationWhenInUse[^]+<\/dict>/,
    'ios/App/App/App.entitlements': /aps-environment/,
    'ios/App/App/AppDelegate.swift': /capacitorDidRegisterForRemote[^]+\n}\s*$/,
    'ios/App/App.xcodeproj/project.pbxproj': /(CODE_SIGN_ENTITLEMENTS[^]+TARGET = 16\.4[^]+){2}/,
  };
  // Reads the files in the order of the keys, which is also the order of `Object.values(needs)` in
  // the comparison.
  const read = () => Object.keys(needs).map((file) => readFileSync(join(cwd, file), 'utf8'));

  cap('add', 'android');
  cap('add', 'ios');
  run('tools/phone-projects.ts');
  const prepared = read();
  expect(prepared).toEqual(Object.values(needs).map((need) => expect.stringMatching(need)));

  // The script must cope with files that it has already changed: adding a setting twice would make
  // them differ from `prepared`.
  cap('sync');
  run('tools/phone-projects.ts');
  expect(read()).toEqual(prepared);
});
