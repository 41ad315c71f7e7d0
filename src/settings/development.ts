import type { Settings } from './settings';

/** Everything is played by the stand-in, at the address from which the application was opened. */
const here = location.origin;

export const development: Settings = {
  production: false,
  rdsUrl: `${here}/rds/api`,
  trustedServers: [here],
  trustsLocalhost: true,
  chatTokenUrl: `${here}/chat/api/webchat/token`,
  cloudUrl: `${here}/cloud`,
  vapidKey: '',
  crashReporter: { iosToken: '', androidToken: '', domains: [] },
  deployments: {
    devDeploymentUrl: `${here}/mainmenu`,
    previewDeploymentUrl: `${here}/mainmenu`,
    stableDeploymentUrl: `${here}/mainmenu`,
    stableHostMarker: 'localhost',
    devDeploymentDomains: ['DOCKS'],
  },
};
