// The production build takes environment.production.ts in place of this file.
import type { Vault } from '../app/core/device/vault';
import { cloudUrl } from './development';

export { development as environment } from './development';

/** Live documents and push messages come from the stand-in. */
export const cloud = {
  documents: async () => {
    const { StandInDocuments } = await import('../app/core/documents/stand-in-documents');
    return new StandInDocuments(cloudUrl);
  },
  push: async () => {
    const { StandInPush } = await import('../app/core/push/stand-in-push');
    return new StandInPush(cloudUrl);
  },
};

/** Opened at an address with `?phone`, a browser keeps secrets as a phone does. */
export const browserVault = new URLSearchParams(location.search).has('phone')
  ? async (): Promise<Vault> => {
      const { MemoryVault } = await import('../app/core/device/memory-vault');
      return new MemoryVault();
    }
  : undefined;
