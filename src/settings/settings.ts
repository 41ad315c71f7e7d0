/**
 * Settings that a company defines for its deployment. None of them are secret, because every
 * browser receives them.
 */
export interface Settings {
  production: boolean;
  /**
   * URL of the discovery service, without a trailing slash. If omitted, the URL in the production
   * settings is used.
   */
  rdsUrl?: string;
  /**
   * Origins of the servers that a link can transfer a session to. The server that the user last
   * signed in to is also trusted.
   */
  trustedServers: string[];
  /** Whether localhost is trusted, even without HTTPS. */
  trustsLocalhost: boolean;
  /** URL that returns a token for the chat. */
  chatTokenUrl: string;
  /** URL of the chat service. If omitted, the default service of the bot framework is used. */
  chatUrl?: string;
  /**
   * Site key of the captcha widget. Without a key, users who are locked out can't pass the security
   * check.
   */
  captchaSiteKey?: string;
  /**
   * For development: a check box that replaces the captcha widget, and the response that it
   * returns.
   */
  testCaptcha?: { label: string; answer: string };
  /**
   * Initialization vector with which the main server encrypts stored credentials, as 16 byte
   * values. Without it, web forms can't be filled in.
   */
  credentialVector: number[];
  /** Website with more information for users who have requested an account. */
  website: { name: string; url: string };
  /**
   * URL of a CSV template for accounts and their new expiration dates. If empty, no link is
   * displayed.
   */
  expirationTemplateUrl: string;
  /** URL of batch-password-template.csv, the CSV template for a batch password reset. */
  batchPasswordTemplateUrl: string;
  /** Public key for web push messages. */
  vapidKey: string;
  /** App store pages of the authenticator apps, by provider name. */
  storeLinks: Partial<Record<string, StoreLinks>>;
  crashReporter: {
    iosToken: string;
    androidToken: string;
    /**
     * Directory domains whose users send crash reports, in addition to the users listed in the
     * cloud.
     */
    domains: string[];
  };
  /** Deployments that users can switch between. Deployments without a URL aren't displayed. */
  deployments: {
    devDeploymentUrl: string;
    previewDeploymentUrl: string;
    stableDeploymentUrl: string;
    /** Part of the host name that identifies the stable deployment. */
    stableHostMarker: string;
    /** Directory domains whose users can switch to the development deployment. */
    devDeploymentDomains: string[];
  };
}

export interface StoreLinks {
  linkIos: string;
  linkAndroid: string;
}

/** Cloud project that stores the live documents and sends the push messages. */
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
