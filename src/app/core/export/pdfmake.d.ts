/**
 * Declares only the two library calls that `pdf.ts` makes.
 */
declare const pdfMake: {
  createPdf(description: object): { getBlob(): Promise<Blob> };
  addTableLayouts(layouts: Record<string, object>): void;
};
export default pdfMake;
