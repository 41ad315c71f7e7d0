import { cloudProject, production } from '../../settings/production';
import type { Vault } from './device/vault';

/** Provides live documents and push messages. Undefined if the company has no cloud project. */
export const cloud = cloudProject.projectId
  ? {
      documents: async () => {
        const { FirestoreDocuments } = await import('./cloud-store/firestore-documents');
        return new FirestoreDocuments(cloudProject);
      },
      push: async () => {
        const { BrowserPush } = await import('./push/browser-push');
        return new BrowserPush(cloudProject, production.vapidKey);
      },
    }
  : undefined;

/** Browsers don't store secrets in production. Only phones do. */
export const browserVault: (() => Promise<Vault>) | undefined = undefined;
