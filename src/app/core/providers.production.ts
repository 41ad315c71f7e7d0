import { cloudProject, production } from '../../settings/production';
import type { Vault } from './device/vault';

/**
 * Loads the document store and push messages of the company's cloud project. Undefined if there is
 * no such project.
 */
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
