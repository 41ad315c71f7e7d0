// Adds the settings that the plugins need to the phone projects that `cap add` has created. Running
// it again changes nothing.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { lowest } from './lowest-systems.ts';

const LOCATION = 'Your company is told from where you ask for help or for an account.';

function prepareAndroid() {
  const main = 'android/app/src/main';
  for (const name of [
    'ACCESS_COARSE_LOCATION',
    'ACCESS_FINE_LOCATION',
    'POST_NOTIFICATIONS',
    'USE_BIOMETRIC',
  ]) {
    const line = `    <uses-permission android:name="android.permission.${name}" />\n`;
    add(`${main}/AndroidManifest.xml`, `permission.${name}`, /(?=<\/manifest>)/, line);
  }
  // A backup would contain tokens and exported lists.
  change(`${main}/AndroidManifest.xml`, /(?<=android:allowBackup=")\w+/, () => 'false');
  // Exported files are in the application's own folder. Without this entry, the phone can't share
  // files from there.
  const path = '    <files-path name="exports" path="." />\n';
  add(`${main}/res/xml/file_paths.xml`, '<files-path', /(?=<\/paths>)/, path);
  raiseVersion('android/variables.gradle', /(?<=minSdkVersion = )\d+/g, String(lowest.androidApi));
}

const APP = 'ios/App/App';
const PROJECT = 'ios/App/App.xcodeproj/project.pbxproj';

function prepareIos() {
  for (const [key, text] of Object.entries({
    NSFaceIDUsageDescription: 'For easy log in',
    NSLocationWhenInUseUsageDescription: LOCATION,
    NSLocationAlwaysAndWhenInUseUsageDescription: LOCATION,
  })) {
    addToList(`${APP}/Info.plist`, key, `<string>${text}</string>`);
  }
  raiseVersion(PROJECT, /(?<=IPHONEOS_DEPLOYMENT_TARGET = )[\d.]+/g, lowest.ios);

  // Xcode changes this value to "production" when it signs the application for the store.
  addToList(`${APP}/App.entitlements`, 'aps-environment', '<string>development</string>');
  const setting = '\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n';
  add(PROJECT, 'CODE_SIGN_ENTITLEMENTS', /^(?=\t+INFOPLIST_FILE = App\/)/gm, setting);
  add(`${APP}/AppDelegate.swift`, 'capacitorDidRegister', /(?=}\s*$)/, FORWARDING);

  // The store requires a reason for the use of these two APIs, which are needed for files and live
  // updates.
  const reasons = reasonFor('FileTimestamp', 'C617.1') + reasonFor('UserDefaults', 'CA92.1');
  addToList(
    `${APP}/PrivacyInfo.xcprivacy`,
    'NSPrivacyAccessedAPITypes',
    `<array>${reasons}</array>`,
  );
  bundle('PrivacyInfo.xcprivacy', '1');
  // The company must supply this file. Because it's listed here, the build fails if it's missing.
  // Otherwise, the application would fail when it starts.
  bundle('GoogleService-Info.plist', '2');
}

const FORWARDING = `
    // The push plugins receive the phone's token only through these two methods.
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`;

function reasonFor(category: string, reason: string) {
  return `
		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategory${category}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array><string>${reason}</string></array>
		</dict>`;
}

/**
 * Adds a file next to Info.plist to the application's resources. `digit` makes the two IDs of the
 * file unique.
 */
function bundle(name: string, digit: string) {
  if (readFileSync(PROJECT, 'utf8').includes(name)) return;
  const [file, built] = ['F', 'B'].map((kind) => `BA556A7E${kind}${digit.padStart(15, '0')}`);
  const places: [RegExp, string][] = [
    [
      /(?=\/\* End PBXBuildFile )/,
      `\t\t${built} /* ${name} in Resources */ = {isa = PBXBuildFile; fileRef = ${file}; };\n`,
    ],
    [
      /(?=\/\* End PBXFileReference )/,
      `\t\t${file} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = "${name}"; sourceTree = "<group>"; };\n`,
    ],
    [/^(?=\t+\w+ \/\* Info\.plist \*\/,)/m, `\t\t\t\t${file} /* ${name} */,\n`],
    [
      /^(?=\t+\w+ \/\* public in Resources \*\/,)/m,
      `\t\t\t\t${built} /* ${name} in Resources */,\n`,
    ],
  ];
  for (const [place, line] of places) add(PROJECT, line, place, line);
}

/** Adds a key to a property list. If the file doesn't exist, creates it. */
function addToList(file: string, key: string, value: string) {
  if (!existsSync(file)) {
    const head = '<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0">\n';
    writeFileSync(file, `${head}<dict>\n</dict>\n</plist>\n`);
  }
  const name = `<key>${key}</key>`;
  add(file, name, /(?=<\/dict>\s*<\/plist>)/, `\t${name}\n\t${value}\n`);
}

/**
 * Inserts a text, unless the file already contains `mark`. This way, a company's own settings stay
 * unchanged.
 */
function add(file: string, mark: string, place: RegExp, text: string) {
  if (!readFileSync(file, 'utf8').includes(mark)) change(file, place, () => text);
}

function raiseVersion(file: string, version: RegExp, least: string) {
  change(file, version, (now) => (parseFloat(now) < parseFloat(least) ? least : now));
}

function change(file: string, place: RegExp, replace: (found: string) => string) {
  const text = readFileSync(file, 'utf8');
  if (text.search(place) < 0) throw new Error(`${file} has no place that matches ${place}.`);
  writeFileSync(file, text.replace(place, replace));
}

const projects = Object.entries({ android: prepareAndroid, ios: prepareIos }).filter(([folder]) =>
  existsSync(folder),
);
for (const [folder, prepare] of projects) {
  prepare();
  console.log(`${folder}/ has what the plugins need.`);
}
if (!projects.length) {
  console.error('There is no phone project: run "npx cap add android" or "npx cap add ios" first.');
  process.exitCode = 1;
}
