import { cloudProject, production } from '../../settings/production';
import type { Vault } from './device/vault';

/** Live documents and push messages come from the cloud project. */
export const cloud = {
  documents: async () => {
    const { FirestoreDocuments } = await import('./documents/firestore-documents');
    return new FirestoreDocuments(cloudProject);
  },
  push: async () => {
    const { BrowserPush } = await import('./push/browser-push');
    return new BrowserPush(cloudProject, production.vapidKey);
  },
};

/** Only phones keep secrets. */
export const browserVault: (() => Promise<Vault>) | undefined = undefined;
