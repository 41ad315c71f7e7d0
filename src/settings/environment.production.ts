import type { Vault } from '../app/core/device/vault';
import { cloudProject, production } from './production';

export { production as environment } from './production';

/** Live documents and push messages come from the cloud project. */
export const cloud = {
  documents: async () => {
    const { FirestoreDocuments } = await import('../app/core/documents/firestore-documents');
    return new FirestoreDocuments(cloudProject);
  },
  push: async () => {
    const { BrowserPush } = await import('../app/core/push/browser-push');
    return new BrowserPush(cloudProject, production.vapidKey);
  },
};

/** Only phones keep secrets. */
export const browserVault: (() => Promise<Vault>) | undefined = undefined;
