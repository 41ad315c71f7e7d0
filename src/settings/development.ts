import type { Settings, StoreLinks } from './settings';

/**
 * The stand-in replaces all servers. It runs at the address from which the application was opened.
 */
const here = location.origin;

export const development: Settings = {
  production: false,
  rdsUrl: `${here}/rds/api`,
  trustedServers: [here],
  trustsLocalhost: true,
  chatTokenUrl: `${here}/chat/api/webchat/token`,
  chatUrl: `${here}/chat/directline`,
  testCaptcha: { label: "I'm not a robot", answer: 'ticked' },
  credentialVector: [...new TextEncoder().encode('Harborline piers')],
  website: { name: 'Harborline', url: `${here}/vond/website` },
  expirationTemplateUrl: `${here}/vond/templates/batch-expiration-template.csv`,
  batchPasswordTemplateUrl: `${here}/vond/templates/batch-password-template.csv`,
  vapidKey: '',
  storeLinks: Object.fromEntries(
    ['quillon-bio', 'ping-id', 'google', 'microsoft', 'okta', 'symantec'].map(
      (name): [string, StoreLinks] => [
        name,
        { linkIos: `${here}/vond/store/${name}`, linkAndroid: `${here}/vond/store/${name}` },
      ],
    ),
  ),
  crashReporter: { iosToken: 'for-ios', androidToken: 'for-android', domains: [] },
  deployments: {
    devDeploymentUrl: `${here}/mainmenu`,
    previewDeploymentUrl: `${here}/mainmenu`,
    stableDeploymentUrl: `${here}/mainmenu`,
    stableHostMarker: 'localhost',
    devDeploymentDomains: ['DOCKS'],
  },
};

/** Address at which the stand-in replaces the document store and the push service. */
export const cloudUrl = `${here}/cloud`;
