// Lists the required settings that a production build lacks. Runs after every build.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { cloudProject, production } from '../src/settings/production.ts';
import type { CloudProject, Settings } from '../src/settings/settings.ts';

/** Returns a line for each required setting that is empty or still has its example address. */
export function missingSettings(settings: Settings, project: CloudProject) {
  const required: [name: string, value: string | undefined, consequence: string][] = [
    ['rdsUrl', settings.rdsUrl, 'nobody can sign in'],
    ['captchaSiteKey', settings.captchaSiteKey, 'nobody can reset a forgotten password'],
    ['credentialVector', settings.credentialVector.join(), "web-form applications don't open"],
    ['chatTokenUrl', settings.chatTokenUrl, "the chat doesn't start"],
    ['website', settings.website.url, 'the link after a registration leads nowhere'],
    [
      'batchPasswordTemplateUrl',
      settings.batchPasswordTemplateUrl,
      "agents can't download the file template for batch password resets",
    ],
  ];
  if (project.projectId)
    required.push(['vapidKey', settings.vapidKey, 'browsers receive no push messages']);
  return required
    .filter(([, value]) => !value || value.includes('passgate.example'))
    .map(([name, , consequence]) => `${name}: ${consequence}`);
}

// Only a production build has a service worker.
if (import.meta.main && existsSync(join(import.meta.dirname, '../dist/ngsw.json'))) {
  const lines = missingSettings(production, cloudProject);
  if (lines.length) {
    console.warn('\nBefore you deploy this build, fill in src/settings/production.ts:');
    console.warn(lines.map((line) => `  ${line}`).join('\n'));
  }
}
