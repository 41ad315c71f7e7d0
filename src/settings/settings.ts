/** What a company sets for its deployment. Nothing here is secret: all of it reaches every browser. */
export interface Settings {
  /** Whether this is the build that people work with. */
  production: boolean;
  /** The discovery service, without a slash at the end. Without it, that of the production settings is used. */
  rdsUrl?: string;
  /** Origins whose servers may take over a session from a link, besides the one last signed in to. */
  trustedServers: string[];
  /** Whether localhost may be trusted over plain http. */
  trustsLocalhost: boolean;
  /** Where the chat's token comes from. */
  chatTokenUrl: string;
  /** The service that carries the chat. Without it, that of the bot's framework. */
  chatUrl?: string;
  /** The site key of the captcha widget. Without one, nobody who is locked out gets past the security check. */
  captchaSiteKey?: string;
  /** For development: a check box in the widget's place, and what it answers. */
  playedCaptcha?: { label: string; answer: string };
  /** Under this name a phone's secure store keeps what somebody last signed in with. */
  credentialServer: string;
  /** The 16 byte values with which the main server begins to encrypt stored credentials. Without them no web form is filled. */
  credentialVector: number[];
  /** Where somebody who has asked for an account can read on. */
  website: { name: string; url: string };
  /** The CSV file that shows how to list accounts and their new expirations. Without it there is no link. */
  expirationTemplateUrl: string;
  /** Where "batch-password-template.csv" is downloaded, the file that a batch password reset is filled from. */
  batchPasswordTemplateUrl: string;
  /** The public key of web push. */
  vapidKey: string;
  /** Where people get the phone applications that they enroll: store pages by the provider's name. */
  storeLinks: Partial<Record<string, StoreLinks>>;
  crashReporter: {
    iosToken: string;
    androidToken: string;
    /** Directory domains whose people report crashes, besides those on the list in the cloud. */
    domains: string[];
  };
  /** The deployments that people may choose between. One without an address isn't offered. */
  deployments: {
    devDeploymentUrl: string;
    previewDeploymentUrl: string;
    stableDeploymentUrl: string;
    /** The part of a host name that marks the stable deployment. */
    stableHostMarker: string;
    /** Directory domains whose people may choose the development deployment. */
    devDeploymentDomains: string[];
  };
}

export interface StoreLinks {
  linkIos: string;
  linkAndroid: string;
}

/** The cloud project that keeps the live documents and sends the push messages. */
export interface CloudProject {
  apiKey: string;
  authDomain: string;
  databaseURL: string;
  projectId: string;
  storageBucket: string;
  messagingSenderId: string;
  appId: string;
  measurementId: string;
}
