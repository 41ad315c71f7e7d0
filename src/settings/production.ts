import type { CloudProject, Settings } from './settings';

/** Settings of the production build. Fill them in for the company that deploys the application. */
export const production: Settings = {
  production: true,
  rdsUrl: 'https://discovery.passgate.example/api',
  trustedServers: [],
  trustsLocalhost: false,
  chatTokenUrl: 'https://chat.passgate.example/api/webchat/token',
  captchaSiteKey: '',
  credentialVector: [],
  website: { name: 'passgate.example', url: 'https://www.passgate.example' },
  expirationTemplateUrl: '',
  batchPasswordTemplateUrl: 'https://files.passgate.example/batch-password-template.csv',
  vapidKey: '',
  storeLinks: {
    'quillon-bio': { linkIos: '', linkAndroid: '' },
    'ping-id': { linkIos: '', linkAndroid: '' },
    google: { linkIos: '', linkAndroid: '' },
    microsoft: { linkIos: '', linkAndroid: '' },
    okta: { linkIos: '', linkAndroid: '' },
    symantec: { linkIos: '', linkAndroid: '' },
  },
  crashReporter: { iosToken: '', androidToken: '', domains: [] },
  deployments: {
    devDeploymentUrl: '',
    previewDeploymentUrl: '',
    stableDeploymentUrl: '',
    stableHostMarker: 'app.',
    devDeploymentDomains: [],
  },
};

export const cloudProject: CloudProject = {
  apiKey: '',
  authDomain: '',
  databaseURL: '',
  projectId: '',
  storageBucket: '',
  messagingSenderId: '',
  appId: '',
  measurementId: '',
};
