// In production builds, providers.production.ts replaces this file.
import { cloudUrl } from '../../settings/development';
import type { Vault } from './device/vault';
import type { DocumentProvider } from './cloud-store/document-provider';
import type { PushProvider } from './push/push-provider';

interface Cloud {
  documents: () => Promise<DocumentProvider>;
  push: () => Promise<PushProvider>;
}

/**
 * Document store and push messages for development. The stand-in provides them: a local server that
 * plays the company's servers. In production, they are undefined if the company has no cloud
 * project.
 */
export const cloud: Cloud | undefined = {
  documents: async () => {
    const { StandInDocuments } = await import('./cloud-store/stand-in-documents');
    return new StandInDocuments(cloudUrl);
  },
  push: async () => {
    const { StandInPush } = await import('./push/stand-in-push');
    return new StandInPush(cloudUrl);
  },
};

/** If the page's URL contains `?phone`, the browser simulates the secure storage of a phone. */
export const browserVault = new URLSearchParams(location.search).has('phone')
  ? async (): Promise<Vault> => {
      const { MemoryVault } = await import('./device/memory-vault');
      return new MemoryVault();
    }
  : undefined;
