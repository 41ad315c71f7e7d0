// The production build takes environment.production.ts in place of this file.
import { cloudUrl } from './development';

export { development as environment } from './development';

/** Live documents and push messages come from the stand-in. */
export const cloud = {
  documents: async () => {
    const { StandInDocuments } = await import('../app/core/documents/stand-in-documents');
    return new StandInDocuments(cloudUrl);
  },
};
